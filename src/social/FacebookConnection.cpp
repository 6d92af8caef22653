#include "social/FacebookConnection.h"

#include "account/QorVXP.h"
#include "account/agegate/PopupAgeGate.h"
#include "core/ExtensionMethod.h"
#include "ui/popup/SimplePopup.h"

void FacebookConnection::Connect(std::function<void()> onConnected) {
    const auto onAnswered = [onConnected](bool isConnected, const std::string& error) {
        if (isConnected) return onConnected();
        SimplePopup::Alert(ExtensionMethod::IsNullOrEmpty(error) ? "POPUP_FACEBOOK_CONNECT_FAIL" : error);
    };
    PopupAgeGate::CheckProcess(PopupAgeGate::EReason::ACCOUNT, [onAnswered](bool mayGoOn) {
        if (mayGoOn) QorVXP::singleton().LoginFacebook(onAnswered);
    });
}
