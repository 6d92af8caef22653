#include "locale/LanguageSelectItem.h"

#include "core/GameConfig.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/PopupSelectLanguage.h"

[[maybe_unused]] static const bool isLanguageSelectItemKnown =
    ComponentClasses::Add<LanguageSelectItem>("LanguageSelectItem");

std::string LanguageSelectItem::GetLanguage() const {
    return GameConfig::GetUserLanguageString(language, extraLanguage);
}

void LanguageSelectItem::OnTouchItem() { popupSelectLanguage->OnTouchItem(GetLanguage()); }

void LanguageSelectItem::Describe(Fields& field) {
    field("imgSelected", imgSelected);
    field("language", language);
    field("extraLanguage", extraLanguage);
    field("popupSelectLanguage", popupSelectLanguage);
}
