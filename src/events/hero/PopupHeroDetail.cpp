#include "events/hero/PopupHeroDetail.h"

#include "app/PopupWebView.h"
#include "core/ExtensionMethod.h"
#include "core/NetworkHelper.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/hero/Hero.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"

using EventHelper::Hero;
using ProjectExtensions::Locale;

COMPONENT(PopupHeroDetail);

void PopupHeroDetail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_check, BTN_close, BTN_confirm, BTN_check_agree, BTN_see_detail, TXT_title, TXT_confirm,
           TXT_content1, TXT_content2, TXT_see_detail);
}

std::string PopupHeroDetail::PageAddress() {
    const std::string address = ExtensionMethod::Get(Statics::Instance().systems, ESystem::HERO_BLOG_URL, "");
    return ExtensionMethod::IsNullOrEmpty(address) ? "" : address;
}

void PopupHeroDetail::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("POPUP_HERO_DETAIL_TITLE"));
    TXT_content1->SetText(Locale("POPUP_HERO_DETAIL_CONTENT1"));
    TXT_content2->SetText(Locale("POPUP_HERO_DETAIL_CONTENT2"));
    TXT_confirm->SetText(Locale("BT_OK"));
    TXT_see_detail->SetText(Locale("EVENT_DETAIL_URL"));
    BTN_see_detail->gameObject->SetActive(!PageAddress().empty());
    _myName.Show(IMG_check);
}

void PopupHeroDetail::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    if (BTN_check_agree == &button) {
        const auto races = Hero::It().Get(false, false);
        if (!races.empty() || !NetworkHelper::IsOnline())
            _myName.Change(Hero::It(), races.empty() ? 0 : races.front()->subevent_id);
    } else if (BTN_see_detail == &button) {
        if (const std::string address = PageAddress(); !address.empty()) PopupWebView::OpenPopup(address, false, {});
    } else {
        Close();
    }
}
