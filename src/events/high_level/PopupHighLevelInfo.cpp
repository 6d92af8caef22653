#include "events/high_level/PopupHighLevelInfo.h"

#include "assets/UrlImage.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "events/high_level/HighLevel.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupHighLevelInfo, "Event/HighLevel", PopupAttribute::NO_BARS);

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
    ExtensionMethod::SetUrlPicture(IMG_reward, GetParam<std::string>(IMG_URL));
}

void PopupHighLevelInfo::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    if (BTN_check_agree == &button) _myName.Change(EventHelper::HighLevel::It());
    if (BTN_close == &button) Close();
}
