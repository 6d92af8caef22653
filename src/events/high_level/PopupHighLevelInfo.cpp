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
    FIELDS(field, IMG_reward, IMG_check, BTN_close, BTN_check_agree);
}

void PopupHighLevelInfo::PrevOpen() {
    QorPopup::PrevOpen();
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
