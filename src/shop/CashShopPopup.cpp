#include "shop/CashShopPopup.h"

#include <utility>

#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/GoodsSignal.h"
#include "data/model/ServerModel.h"
#include "engine/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "server/OfflineNotice.h"
#include "server/Server.h"
#include "shop/CashInfo.h"
#include "ui/popup/PopupManager.h"

static constexpr double BALLOON_FADE = 0.25;  // seconds

void CashShopPopup::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_cashInfo, BTN_cashInfoBalloon, BTN_close, BTN_withdrawal_right, TXT_cashInfoPaid,
           TXT_cashInfoFree, TXT_app_info);
}

void CashShopPopup::PrevOpen() {
    QorPopup::PrevOpen();
    _isMultiTouch = std::exchange(Input::multiTouch, false);  // two fingers could buy two things at once
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { ShowCoins(); });
}

void CashShopPopup::Release() {
    if (_isMultiTouch) Input::multiTouch = *std::exchange(_isMultiTouch, std::nullopt);
}

// The balloon

bool CashShopPopup::SetCashInfoByCountry() {
    const bool hasInfo = CashInfo::IsRequired();
    BTN_cashInfo->gameObject->SetActive(hasInfo);
    BTN_cashInfoBalloon->gameObject->SetActive(false);
    return hasInfo;
}

void CashShopPopup::SetCashInfoVisible(bool isVisible) {
    autoHideCashInfo.Stop();
    if (isVisible) autoHideCashInfo.Start(*this, Co_ShowCashInfo());
    else if (BTN_cashInfoBalloon->gameObject->IsActive()) HideCashInfo();
}

Routine CashShopPopup::Co_ShowCashInfo() {
    constexpr double READING_TIME = 2.5;
    if (!NetworkHelper::IsOnline()) {
        OfflineNotice::Tell({});
        co_return;
    }
    WaitForSignal answered;
    Server::Instance().userAttr(answered, false);
    co_await answered.Wait();
    WriteCashInfo();

    const auto balloon = BTN_cashInfoBalloon->GetComponent<CanvasGroup>();
    balloon->gameObject->SetActive(true);
    Tween::Kill(*balloon);
    Tween::Fade(*balloon, 1, BALLOON_FADE).Ease(EEase::LINEAR);
    co_await Seconds(READING_TIME);
    HideCashInfo();
}

void CashShopPopup::HideCashInfo() {
    const auto balloon = BTN_cashInfoBalloon->GetComponent<CanvasGroup>();
    Tween::Kill(*balloon);
    Tween::Fade(*balloon, 0, BALLOON_FADE).Ease(EEase::LINEAR).OnComplete([balloon] {
        balloon->gameObject->SetActive(false);
    });
}
