/*
 * Turns a touch into the name of its language and hands that to the popup, which moves the mark.
 */
#include "locale/LanguageSelectItem.h"

#include "core/GameConfig.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/PopupSelectLanguage.h"

COMPONENT(LanguageSelectItem);

// Made from both numbers at each call, in the same form as the saved language it is compared with.
std::string LanguageSelectItem::GetLanguage() const {
    return GameConfig::GetUserLanguageString(language, extraLanguage);
}

void LanguageSelectItem::OnTouchItem() { popupSelectLanguage->OnTouchItem(GetLanguage()); }

void LanguageSelectItem::Describe(Fields& field) {
    FIELDS(field, imgSelected, language, extraLanguage, popupSelectLanguage);
}
