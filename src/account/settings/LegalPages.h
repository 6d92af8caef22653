#pragma once

#include "data/statics/LanguageV3.h"

// The pages on which the player reads what they agree to, in their language.
namespace LegalPages {

ServerStatics::LanguageV3 Addresses();  // all empty, and an error in the log, while no language has a row

// In the web view, on top of everything.
void OpenTermsOfService();
void OpenPrivacyPolicy();
void OpenWithdrawalRight();  // of whoever has paid; beneath the popups that open later

}  // namespace LegalPages
