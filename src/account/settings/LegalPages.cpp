#include "account/settings/LegalPages.h"

#include "app/PopupWebView.h"
#include "core/GameConfig.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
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

static constexpr Setting WITHDRAWAL_RIGHT_URL{"withdrawal_right_url", ""};  // the page about refunds

void LegalPages::OpenWithdrawalRight() {
    const std::string page = WITHDRAWAL_RIGHT_URL();
    if (page.empty()) return Log::Error("The table systems has no withdrawal_right_url");
    PopupWebView::OpenPopup(page, false, {});
}
