#include "account/settings/SettingNoticeCell.h"

#include "app/PopupNotice.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "data/statics/messages/Notice.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"

COMPONENT(SettingNoticeCell);

void SettingNoticeCell::Describe(Fields& field) { FIELDS(field, IMG_icon, OBJ_link, BTN_base, TXT_title, TXT_content); }

void SettingNoticeCell::Reset(int key) {
    noticeInfo = Statics::Instance().notice.Get(key);
    if (!noticeInfo) return Log::Error("The table notice has no row " + Text::From(key));
    const auto lines = [](const std::string& textKey) {
        return Text::Replace(ProjectExtensions::Locale(textKey), "\\n", "\n");
    };
    TXT_title->SetText(lines(noticeInfo->title));
    TXT_content->SetText(lines(noticeInfo->content));
    OBJ_link->SetActive(LeadsSomewhere());
    const std::string& icon = noticeInfo->image_icon;
    ExtensionMethod::SetUrlPicture(IMG_icon, ExtensionMethod::IsNullOrEmpty(icon) ? "" : icon);
}

void SettingNoticeCell::OnButtonEvent(Button& button) {
    if (BTN_base == &button && LeadsSomewhere()) PopupNotice::FollowLink(*noticeInfo);
}

bool SettingNoticeCell::LeadsSomewhere() const {
    if (!noticeInfo || ExtensionMethod::IsNullOrEmpty(noticeInfo->bt_link)) return false;
    return noticeInfo->btn_sub == "BT_UPDATE" || noticeInfo->HasLink();
}
