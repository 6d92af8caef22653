/*
 * Keeps the chosen fonts in one shared map under lower-case names, and lets each changer put them
 * on the labels below it, in Awake and again at each CHANGE_FONTS message. Fonts have to be set
 * before ChangeAllFonts, since labels look them up when the message arrives.
 */
#include "locale/FontChanger.h"

#include "engine/Single.h"
#include "engine/files/Bundle.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Text.h"

COMPONENT(FontChanger);

namespace {

struct ChosenFonts {
    OrderedMap<std::string, Ref<Font>> byKey;
    Owned<Bundle> bundle;
};

OrderedMap<std::string, Ref<Font>>& FontSet() { return Single<ChosenFonts>().byKey; }
Owned<Bundle>& FontAssetBundle() { return Single<ChosenFonts>().bundle; }

}  // namespace

void FontChanger::SetFont(std::string_view key, Ref<Font> font) { FontSet().Set(Text::ToLower(key), font); }

Ref<Font> FontChanger::GetFont(std::string_view key) {
    const Ref<Font>* font = FontSet().Find(Text::ToLower(key));
    return font ? *font : nullptr;
}

void FontChanger::ChangeAllFonts() { MessageBroker::Publish(std::string(CHANGE_FONTS)); }

void FontChanger::SetFontAssetBundle(Owned<Bundle> bundle) {
    // Closes the former bundle but spares what was loaded from it, as labels may still show those
    // fonts.
    UnloadFontAssetBundle(false);
    FontAssetBundle() = std::move(bundle);
}

void FontChanger::UnloadFontAssetBundle(bool unloadsLoadedObjects) {
    // The holder is emptied before the bundle closes, so a second call finds nothing to do.
    if (const auto bundle = std::exchange(FontAssetBundle(), nullptr)) bundle->Close(unloadsLoadedObjects);
}

void FontChanger::Awake() {
    MessageBroker::Subscribe<std::string>(*this, [this](const std::string& message) {
        if (message == CHANGE_FONTS) ChangeFonts();
    });
    ChangeFonts();
}

void FontChanger::ChangeFonts() {
    // A label without a font counts as "Contents"; one whose font name has no entry keeps its
    // font. The name is read from the present font, so a replacement has to bear a known name to
    // be changed again later.
    for (const auto& label : gameObject->GetComponentsInChildren<Label>(true))
        if (const auto font = GetFont(label->font ? label->font->name : "Contents")) label->font = font;
}
