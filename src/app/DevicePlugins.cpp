#include "app/DevicePlugins.h"

#include "account/QorVXP.h"
#include "app/AppManager.h"
#include "core/platform/QorPaymentSettings.h"
#include "core/routines/WaitForSignal.h"
#include "device/VellicorNativeExtension.h"
#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "payment/PaymentManager.h"

namespace {

constexpr const char* MAIN_ACTIVITY = "kitchen.sweet.match.MainActivity";
constexpr float LONGEST_SILENCE = 10;  // seconds that the native plugin may owe an answer

void NoteDevice(const Json& device) {
    VellicorNativeExtension::Instance().CancelLocalNotificationAll();
    Log::Info("[VellicorNativeExtension][Initialize]" + device.Write());
    AppManager::it().installReferrer = device["install_referer"].AsText();
    AppManager::it().appParam = device["app_params"].AsText();
    const std::string country = Text::ToUpper(device["country"].AsText());
    QorVXP::SetVX_COUNTRY_ISO(country);
    QorVXP::SetCDN_COUNTRY_ISO(country);
    QorVXP::SetGLOBAL_TIME_OFFSET(device["timeoffset"].AsInt());
}

}  // namespace

Routine DevicePlugins::Co_Start() {
    if (QorPaymentSettings::Market() != QorPaymentSettings::MARKET::MYCARD) PaymentManager::Instance().Init();
    WaitForSignal started;
    VellicorNativeExtension::Instance().Initialize(MAIN_ACTIVITY, [started](int, const Json& answer) {
        NoteDevice(answer);
        started.Signal();
    });
    co_await started.Wait(LONGEST_SILENCE);
}

Routine DevicePlugins::Co_AskLanguage() {
    WaitForSignal told;
    VellicorNativeExtension::Instance().GetLanguage([told](int code, const Json& answer) {
        if (code >= 0) QorVXP::SetOS_LANGUAGE(answer["language"].AsText());
        told.Signal();
    });
    co_await told.Wait(LONGEST_SILENCE);
}
