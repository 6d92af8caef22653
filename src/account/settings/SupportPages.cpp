#include "account/settings/SupportPages.h"

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/settings/LegalPages.h"
#include "app/PopupWebView.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "device/VellicorNativeExtension.h"
#include "engine/Log.h"
#include "engine/network/Http.h"
#include "engine/platform/Device.h"
#include "locale/ProjectExtensions.h"
#include "server/RequestForm.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

// The customer service

// 1: the European edition has a customer service
static constexpr Setting CUSTOMER_SERVICE_EU{"vellicor_customer_service_enabled_eu", 0};
// 1: the other editions have a customer service
static constexpr Setting CUSTOMER_SERVICE_GB{"vellicor_customer_service_enabled_gb", 0};

bool SupportPages::HasCustomerService() {
    return (QorPaymentSettings::IsEuropeanEdition() ? CUSTOMER_SERVICE_EU() : CUSTOMER_SERVICE_GB()) >= 1;
}

// For a script's text between single quotes.
static std::string EscapeForScript(std::string_view text) {
    std::u16string escaped;
    for (const char16_t unit : Text::ToUnits(text)) {
        const bool isPlain = unit >= ' ' && unit <= '~' && std::u16string_view(u"'\"\\<>").find(unit) == size_t(-1);
        escaped += isPlain ? std::u16string(1, unit) : Text::ToUnits(Text::Format("\\u{0:X4}", int(unit)));
    }
    return Text::FromUnits(escaped);
}

void SupportPages::OpenCustomerService() {
    const ServerStatics::LanguageV3 row = LegalPages::Addresses();
    const bool eu = QorPaymentSettings::IsEuropeanEdition();
    const std::string address = eu ? row.customer_service_url_eu : row.customer_service_url;
    if (PopupWebView::IsNotSupportedOS()) {
        Device::OpenAddress(address);
        return;
    }

    const auto fill = [](const std::string& field, const std::string& value) {
        return Text::Format("    document.getElementById('{0}').value = '{1}';\n", EscapeForScript(field),
                            EscapeForScript(value));
    };
    std::string script = "function applyParam(){\n";
    script += fill(eu ? row.cs_dom_id_for_pid_eu : row.cs_dom_id_for_pid, QorVXP::SERVER_PID());
    script += fill(eu ? row.cs_dom_id_for_device_model_eu : row.cs_dom_id_for_device_model, Device::Model());
    script += fill(eu ? row.cs_dom_id_for_device_client_version_eu : row.cs_dom_id_for_device_client_version,
                   QORCommon::CLIENT_VERSION_FOR_DISPLAY());
    using enum PopupWebView::EParam;
    PopupManager::Instance().Show<PopupWebView>(
        {{S_URL, address}, {S_JAVASCRIPT, script + "}"}, {S_JAVASCRIPT_FUNCTION, "applyParam()"}});
}

// The platform's help

static void OpenParloInquiry() {
    if (!Statics::Instance().IsEnabledParloSdk()) return;
    QorParloSDK::LaunchUI([](const auto&) {}, ParloSDK::ParloLaunchUI::INQUIRY, true,
                          QorParloSDK::LaunchUIType::launch_activity_type);
}

void SupportPages::OpenHelp() {
    constexpr const char* PERMISSION = "android.permission.WRITE_EXTERNAL_STORAGE";
    VellicorNativeExtension& device = VellicorNativeExtension::Instance();
    const EPermissionGrantType state = device.CheckPermission(PERMISSION);
    if (state == EPermissionGrantType::ALREADY_GRANTED) return OpenParloInquiry();
    if (state == EPermissionGrantType::NONE) return;

    const auto onAnswered = [](int status, const Json&) {
        if (status == int(EPermissionResponseType::GRANTED)) OpenParloInquiry();
        if (status != int(EPermissionResponseType::DENIED)) return;
        SimplePopup::Alert_WithExit(ProjectExtensions::Locale("PERMISSION_DENIED_GUIDE_APP_DETAIL"),
                                    [] { VellicorNativeExtension::Instance().showAppDetail(); }, {});
    };
    device.RequestPermission(PERMISSION, onAnswered, [](int status, const std::string& error) {
        Log::Info(
            Text::Format("qorvxp::PopupSetting::RequestPermission()->inStatus : {0}, error : {1}", status, error));
    });
}

// The privacy request

std::string SupportPages::PrivacyRequestAddress() {
    std::string plain = Text::Format("dummy={0}&user_id={1}", DateTime::UtcNow().Ticks(),
                                     Http::Escape(ServerModel::Instance().user_id()));
    if (const SNS::User* me = SNS::me()) {
        if (!me->nickname.empty()) plain += "&nickname=" + Http::Escape(me->nickname);
        if (!me->thumbnail.empty()) plain += "&thumbnail=" + Http::Escape(me->thumbnail);
    }
    const auto [data, key, check] = RequestForm::Scramble(plain);
    return Text::Format("{0}?_data={1}&_t={2}&_c={3}", LegalPages::Addresses().gdpr, data, key, check);
}
