#include "account/settings/SettingNoticeCell.h"

#include "app/AppManager.h"
#include "assets/UrlImageLoader.h"
#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "data/statics/messages/Notice.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/Device.h"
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
    SetThumnail(noticeInfo->image_icon);
}

void SettingNoticeCell::SetThumnail(const std::string& url) {
    IMG_icon->gameObject->SetActive(false);
    ReleasePicture();
    _url = url;
    if (ExtensionMethod::IsNullOrEmpty(url)) return;
    const auto onLoaded = [self = Ref(this), url](const std::string&, Ref<Texture> picture) {
        if (self) self->OnPicture(url, picture);
    };
    UrlImageLoader::Instance().GetImage(url, IMG_icon->gameObject, onLoaded, false, 0, false);
}

// The cell may show another notice by now.
void SettingNoticeCell::OnPicture(const std::string& url, Ref<Texture> picture) {
    if (!picture) return;
    if (url != _url || _picture) return UrlImageLoader::Instance().ReturnToPool(url);
    _picture = Sprite::Create(picture, {0, 0, float(picture->Width()), float(picture->Height())}, {0, 0});
    IMG_icon->sprite = _picture;
    IMG_icon->gameObject->SetActive(true);
}

void SettingNoticeCell::ReleasePicture() {
    if (!_picture) return;
    Resources::Unload(std::exchange(_picture, nullptr));
    UrlImageLoader::Instance().ReturnToPool(_url);
}

void SettingNoticeCell::OnButtonEvent(Button& button) {
    if (BTN_base == &button && LeadsSomewhere()) OnLink();
}

bool SettingNoticeCell::LeadsSomewhere() const {
    if (!noticeInfo || ExtensionMethod::IsNullOrEmpty(noticeInfo->bt_link)) return false;
    return noticeInfo->btn_sub == "BT_UPDATE" || noticeInfo->HasLink();
}

void SettingNoticeCell::OnLink() const {
    if (noticeInfo->btn_sub == "BT_UPDATE") return AppManager::GoToMarket();
    if (!Device::OpenAddress(noticeInfo->bt_link))
        Log::Warning("A notice's page can't be opened: " + noticeInfo->bt_link);
}
