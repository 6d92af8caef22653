/*
 * Looks for the player's language in its list once, in Awake, and gives the label that entry's
 * font size, position and size; without an entry the label stays as designed.
 */
#include "locale/TextLanguageSupporter.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(TextLanguageSupporter);

void TextLanguageSupporter::Describe(Fields& field) { FIELDS(field, _languages); }

void TextLanguageSupporter::LanguageInfo::Describe(Fields& field) { FIELDS(field, language, position, size, fontSize); }

void TextLanguageSupporter::Awake() {
    const auto info = std::ranges::find(_languages, GameConfig::GetUserLanguageString(), &LanguageInfo::language);
    const auto label = GetComponent<Label>();
    if (info == _languages.end() || !label) return;
    // Both are set, so the designed largest size doesn't remain beside the new font size.
    label->fontSize = label->largestSize = float(info->fontSize);
    label->GetRect().SetAnchoredPosition(info->position);
    label->GetRect().SetSizeDelta(info->size);
}
