#include "app/PopupNotice.h"

#include "app/AppManager.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/WebImageUrl.h"
#include "data/statics/messages/Notice.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/Device.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupNotice);

std::string PopupNotice::AddressOfPicture(const std::string& picture) {
    static constexpr std::string_view GROUP = "WEB_IMAGE:";
    if (!picture.starts_with(GROUP)) return picture;
    const auto row = RowFilter::First(Statics::Instance().web_image_url, [&](const ServerStatics::WebImageUrl& image) {
        return image.group == picture.substr(GROUP.size());
    });
    return row ? row->url() : picture;
}

void PopupNotice::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_notice, IMG_check, BTN_update, BTN_close, BTN_dontToday, TXT_update, OBJ_placeholder);
}

void PopupNotice::PrevOpen() {
    QorPopup::PrevOpen();
    IMG_check->SetEnabled(false);
    IMG_notice->SetEnabled(false);

    const int id = GetParam<int>("event_id");
    _noticeInfo = Statics::Instance().notice.Get(id);
    if (!_noticeInfo) {  // the table can be replaced while earlier notices are read
        Log::Warning("There is no notice " + std::to_string(id));
        return Exit();
    }
    const bool hasButton = !ExtensionMethod::IsNullOrEmpty(_noticeInfo->btn_sub);
    BTN_update->gameObject->SetActive(hasButton);
    if (hasButton) TXT_update->SetText(ProjectExtensions::Locale(_noticeInfo->btn_sub));

    ExtensionMethod::SetUrlPicture(IMG_notice, AddressOfPicture(_noticeInfo->web_img_url),
                                   [placeholder = OBJ_placeholder] { placeholder->SetActive(false); });
}

void PopupNotice::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_update == &button) return FollowLink(*_noticeInfo);
    if (BTN_dontToday == &button) {
        _noticeInfo->RegistDontShowAgain();
        IMG_check->SetEnabled(true);
    }
    Close();
}

void PopupNotice::FollowLink(const ServerStatics::Notice& notice) {
    if (notice.btn_sub == "BT_UPDATE") AppManager::GoToMarket();
    else if (notice.HasLink()) Device::OpenAddress(notice.bt_link);
}
