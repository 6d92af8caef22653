#include "social/PopupRegisterCoupon.h"

#include "account/QorParloSDK.h"
#include "account/platform/Result.h"
#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupRegisterCoupon);

static void ShowFailure(const char* text) { SimplePopup::Alert(text, {}, "FAILED_TO_REGISTER_COUPON"); }

void PopupRegisterCoupon::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_confirm, BTN_close, IF_couponNum);
}

void PopupRegisterCoupon::PrevOpen() {
    QorPopup::PrevOpen();
    IF_couponNum->onSubmit = [this] { OnClickConfirm(); };
}

void PopupRegisterCoupon::OnInputFieldEnd(InputField& inputField) {
    QorPopup::OnInputFieldEnd(inputField);
    inputText = inputField.GetText();
}

void PopupRegisterCoupon::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    if (BTN_close == &inButton) Exit();
    else if (BTN_confirm == &inButton) OnClickConfirm();
}

void PopupRegisterCoupon::OnClickConfirm() {
    if (ExtensionMethod::IsNullOrEmpty(inputText) || Text::Length(inputText) != int(LENGTH))
        return ShowFailure("E_COUPON_INVALID_NUMBER");
    const std::u16string letters = Text::ToUnits(inputText);
    std::string coupon;
    for (size_t start = 0; start < LENGTH; start += GROUP)
        coupon += (start == 0 ? "" : "-") + Text::FromUnits(letters.substr(start, GROUP));

    // Whoever reads a log must not be able to use the coupon.
    const std::string lastGroup = Text::FromUnits(letters.substr(LENGTH - GROUP));
    Log::Info(Text::Format("[POPUP_REGISTER_COUPON] Coupon number is ****-****-****-{0}", lastGroup));
    const auto onAnswered =
        WhileThere(*this, [this](const QorParlo::Model::Result& result) { OnCouponResponsed(result); });
    _touchesWait = SimpleLoading::Show();
    _wait = StartRoutine(Co_GiveUp());
    QorParloSDK::CouponRequest(onAnswered, coupon, QorParloSDK::NICKNAME_NO());
}

Routine PopupRegisterCoupon::Co_GiveUp() {
    co_await Seconds(LONGEST_WAIT);
    _touchesWait.Release();
    ShowFailure("E_COUPON_NO_ANSWER");
}

void PopupRegisterCoupon::OnCouponResponsed(const QorParlo::Model::Result& result) {
    _wait.Stop();
    _touchesWait.Release();
    if (result.return_code == ParloSDK::SUCCESS) return RefreshPlayer();
    Log::Warning("PopupRegisterCoupon::parloapi_itembox_get()->result.GetCodeMsg : " + result.GetCodeMsg());
    switch (result.return_code) {
        case ParloSDK::COUPON_USED: return ShowFailure("E_COUPON_ERROR_USED");
        case ParloSDK::NETWORK_CONNECT_ERROR: return ShowFailure("E_COUPON_NO_ANSWER");  // it may be redeemed
        case ParloSDK::COUPON_EXPIRED: return ShowFailure("E_COUPON_ERROR_EXPIRED");
        default: ShowFailure("E_COUPON_WRONG_NUMBER");
    }
}

// The coupon is redeemed, whatever becomes of this.
void PopupRegisterCoupon::RefreshPlayer() {
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool) {
        Exit();
        SimplePopup::Alert("POPUP_GLOBAL_COUPON_DESCRIPTION", {}, "POPUP_GLOBAL_COUPON_TITLE");
    }));
    Server::Instance().userAttr(onAnswered, false);
}
