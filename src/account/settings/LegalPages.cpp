#include "account/settings/LegalPages.h"

#include "app/PopupWebView.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/Log.h"
#include "locale/LanguageV3Extension.h"

ServerStatics::LanguageV3 LegalPages::Addresses() {
    const std::string language = GameConfig::GetUserLanguageString();
    if (const auto row = LanguageV3Extension::Get(Statics::Instance().language_v3, language)) return *row;
    Log::Error("The table language_v3 has no row for " + language);
    return {};
}

void LegalPages::OpenTermsOfService() { PopupWebView::OpenPopup(Addresses().terms_of_service, true, {}); }
void LegalPages::OpenPrivacyPolicy() { PopupWebView::OpenPopup(Addresses().privacy_policy, true, {}); }

void LegalPages::OpenWithdrawalRight() {
    const std::string page = ExtensionMethod::Get(Statics::Instance().systems, ESystem::WITHDRAWAL_RIGHT_URL, "");
    if (page.empty()) return Log::Error("The table systems has no withdrawal_right_url");
    PopupWebView::OpenPopup(page, false, {});
}
