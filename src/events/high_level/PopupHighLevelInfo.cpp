#include "events/high_level/PopupHighLevelInfo.h"

#include "assets/UrlImageLoader.h"
#include "core/ExtensionMethod.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "events/high_level/HighLevel.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"

COMPONENT(PopupHighLevelInfo);

void PopupHighLevelInfo::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_reward, IMG_check, BTN_close, BTN_check_agree, TXT_title, TXT_noti1, TXT_noti2, TXT_noti3,
           TXT_title_left, TXT_right_rule, TXT_bt_agree, TXT_title_right);
}

void PopupHighLevelInfo::PrevOpen() {
    QorPopup::PrevOpen();
    const std::pair<Ref<Label>, const char*> texts[] = {
        {TXT_title, "POPUP_HIGH_LEVEL_INFO_TITLE"},
        {TXT_title_left, "POPUP_HIGH_LEVEL_INFO_TITLE_LEFT"},
        {TXT_title_right, "POPUP_HIGH_LEVEL_INFO_TITLE_RIGHT"},
        {TXT_noti1, "POPUP_HIGH_LEVEL_INFO_NOTI_1"},
        {TXT_noti2, "POPUP_HIGH_LEVEL_INFO_NOTI_2"},
        {TXT_noti3, "POPUP_HIGH_LEVEL_INFO_NOTI_3"},
        {TXT_right_rule, "POPUP_HIGH_LEVEL_INFO_RULE"},
        {TXT_bt_agree, "POPUP_HIGH_LEVEL_DONT_SHOW_MY_NICKNAME"},
    };
    for (const auto& [label, key] : texts) label->SetText(ProjectExtensions::Locale(key));
    _myName.Show(IMG_check, NameTick::ESays::HIDE_MY_NAME);

    // The rules can be read, and left, while the picture is on its way.
    IMG_reward->gameObject->SetActive(false);
    const std::string address = GetParam<std::string>(IMG_URL);
    if (ExtensionMethod::IsNullOrEmpty(address)) return;
    const auto onLoaded = [self = Ref(this)](const std::string& url, Ref<Texture> picture) {
        if (!picture) return;
        if (!self) return UrlImageLoader::Instance().ReturnToPool(url);
        self->_holdsPicture = true;
        self->StartRoutine(self->Co_ShowImage(picture));
    };
    UrlImageLoader::Instance().GetImage(address, gameObject, onLoaded);
}

Routine PopupHighLevelInfo::Co_ShowImage(Ref<Texture> picture) {
    co_await Until([this] { return !IsAnimating(); });
    _picture = Sprite::Create(picture, {0, 0, float(picture->Width()), float(picture->Height())}, {0.5f, 0.5f});
    IMG_reward->sprite = _picture;
    IMG_reward->gameObject->SetActive(true);
}

void PopupHighLevelInfo::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    if (BTN_check_agree == &button) _myName.Change(EventHelper::HighLevel::It());
    if (BTN_close == &button) Close();
}

void PopupHighLevelInfo::OnDestroy() {
    QorPopup::OnDestroy();
    if (_picture) Resources::Unload(_picture);
    if (_holdsPicture && UrlImageLoader::hasInstance())
        UrlImageLoader::Instance().ReturnToPool(GetParam<std::string>(IMG_URL));
}
