#include "events/royale/PopupDiradAdizuzDetail.h"

#include "app/PopupWebView.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/royale/DiradAdizuz.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"

using ProjectExtensions::Locale;

COMPONENT(PopupDiradAdizuzDetail);

void PopupDiradAdizuzDetail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_check, BTN_close, BTN_confirm, BTN_check_agree, BTN_see_detail, TXT_title, TXT_detail1,
           TXT_detail2, TXT_check_agree, TXT_see_detail, TXT_confirm);
}

std::string PopupDiradAdizuzDetail::PageAddress() {
    const std::string address = ExtensionMethod::Get(Statics::Instance().systems, ESystem::ROYALE_BLOG_URL, "");
    return ExtensionMethod::IsNullOrEmpty(address) ? "" : address;
}

void PopupDiradAdizuzDetail::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("LAZER_ROYALE_DETAIL_TITLE"));
    TXT_detail1->SetText(Locale("LAZER_ROYALE_DETAIL_1"));
    TXT_detail2->SetText(Locale("LAZER_ROYALE_DETAIL_2"));
    TXT_check_agree->SetText(Locale("EVENT_PROFILE_CHECK"));
    TXT_confirm->SetText(Locale("BT_OK"));
    const std::string page = Locale("EVENT_DETAIL_URL");
    TXT_see_detail->SetText(page);
    BTN_see_detail->gameObject->SetActive(!page.empty() && !PageAddress().empty());
    _myName.Show(IMG_check);
}

void PopupDiradAdizuzDetail::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    if (BTN_check_agree == &button)
        _myName.Change(EventHelper::DiradAdizuz::It(), ServerModel::Instance().royaleSeason);
    else if (BTN_see_detail == &button) PopupWebView::OpenPopup(PageAddress(), false, {});
    else Close();
}
