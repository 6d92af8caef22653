#include "ui/rewards/PopupAllClear.h"

#include "core/platform/QORCommon.h"
#include "device/AppReview.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupAllClear);

void PopupAllClear::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("BTN_yes", _btnYes);
    field("BTN_later", _btnLater);
    field("BTN_confirm", _btnConfirm);
    field("TXT_desc", _textDesc);
}

void PopupAllClear::PrevOpen() {
    QorPopup::PrevOpen();
    const std::string latest = QORCommon::LatestMarketVersion();
    const bool hasUpdate = !latest.empty() && QORCommon::CompareVersion(latest) < 0;
    _textDesc->SetText(ProjectExtensions::Locale(hasUpdate ? "POPUP_ALL_CLEAR_UPDATE_DESC" : "POPUP_ALL_CLEAR_DESC"));
    _btnYes->gameObject->SetActive(hasUpdate);
    _btnLater->gameObject->SetActive(hasUpdate);
    _btnConfirm->gameObject->SetActive(!hasUpdate);
}

void PopupAllClear::OnButtonEvent(Button& button) {
    if (_btnYes == &button) AppReview::OpenMarket();
    else Close();
}
