/*
 * Registers the settings, policy, sign-in, language and age popups as exhibits of the map room.
 * Exhibits that need preparation get an opener, a plain function that brings the popup up through
 * Visitor or the game's own entry point; the rest name only their type. The openers build on one
 * another: the news and the account questions start from ShowSettings, and the sibling case goes
 * through the guardian form, which itself starts from the plain age question. Registration is the
 * initialiser of a constant, so nothing has to call into this code.
 */
#include "account/agegate/AgeGateManager.h"
#include "account/agegate/AgeGate_MainView.h"
#include "account/agegate/GuardiansPage.h"
#include "account/agegate/PopupAgeGate.h"
#include "account/settings/PopupCreator.h"
#include "account/settings/PopupPolicyAgree.h"
#include "account/settings/PopupPolicyAgree2.h"
#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "account/settings/PopupSetting.h"
#include "gallery/Exhibit.h"
#include "locale/PopupSelectLanguage.h"
#include "tools/PretendGameServices.h"
#include "tools/PretendSignIn.h"
#include "ui/popup/PopupSimple.h"

namespace {

void ShowSettings() {
    PretendSignIn::Install();  // without a platform they lack some buttons
    Visitor::Show<PopupSetting>();
}

// The toggle event needs an open popup, so this waits for it; when AwaitPopup comes back with null
// the event is left out.
void ShowNews() {
    ShowSettings();
    if (const auto settings = Cast<PopupSetting>(Visitor::AwaitPopup(typeid(PopupSetting))))
        settings->OnTopToggleEvent("news");
}

// Press waits until the button can be reached, so no pause is needed after opening. The exhibits
// that use this are listed under PopupSimple, because they show the question that the button
// brings up and not the settings beneath it.
void AskInSettings(const char* button) {
    ShowSettings();
    Visitor::Press(button);
}

void ChooseAccount() { Visitor::Show<PretendSignIn>({{PretendSignIn::EParam::KIND, "SETTING_FACEBOOK"}}); }

void AskForAge() {
    PopupAgeGate::CheckProcess(PopupAgeGate::EReason::ADVERT, [](bool) {});
}

void AskForGuardian() {
    // Set before the question opens, so that the whole check runs under this regulation.
    AgeGateManager::Instance().SetRegulation(AgeGateManager::ERegulation::KR);
    AskForAge();
    // Write makes no promise to wait for its field as Press does for its button, so the form gets
    // half a second to appear.
    Visitor::Wait(0.5);
    // Counted from today so that the child stays a child in whatever year this runs. In 2030 it
    // writes 2020, which makes the child 9 until 17 May and 10 from then on.
    Visitor::Write("IV_INP_Year", std::to_string(DateTime::UtcNow().Year() - 10));
    Visitor::Write("IV_INP_Month", "5");
    Visitor::Write("IV_INP_Day", "17");
    Visitor::Press("IV_BTN_Ok");
}

// Grown up, but hardly older than the child.
void ConfirmAsASibling() {
    const auto page = std::make_shared<GuardiansPage>();
    // Has to be in place before the form is confirmed, since the web view that follows is to find
    // this page and not a real one.
    WebView::SetNativeView(page);
    AskForGuardian();
    Visitor::Press("CFV_BTN_Ok");
    // Returns from the function when no web view has taken up the page, as there would be nothing
    // to send an answer to.
    ASSERT_TRUE(page->view);
    // Exactly 22 years old today. On 9 March 2030 the text ends in 20080309, about twelve years
    // before the birth of the child that AskForGuardian enters.
    page->Send("//identityVerification?status=1&birthDay=" + DateTime::UtcNow().AddYears(-22).ToText("yyyyMMdd"));
    WebView::SetNativeView(nullptr);
}

const bool hasAccount =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupSetting>(ShowSettings),
                                 Exhibit::Popup<PopupSetting>("news", ShowNews),
                                 Exhibit::Popup<PopupSimple>("leave_account", [] { AskInSettings("BTN_Logout"); }),
                                 Exhibit::Popup<PopupSimple>("delete_account", [] { AskInSettings("BTN_Unregister"); }),
                                 Exhibit::Popup<PopupCreator>().After(3),
                                 Exhibit::Popup<PopupPolicyAgree>(),
                                 Exhibit::Popup<PopupPolicyAgree2>(),
                                 Exhibit::Popup<PopupPolicyAgreeBeforePayment>(),
                                 Exhibit::Popup<PretendSignIn>(ChooseAccount),
                                 Exhibit::Popup<PretendGameServices>(),
                                 Exhibit::Popup<PopupSelectLanguage>(),
                                 Exhibit::Panel<AgeGate_MainView>("", AskForAge),
                                 Exhibit::Panel<AgeGate_MainView>("guardian", AskForGuardian),
                                 Exhibit::Panel<AgeGate_MainView>("sibling", ConfirmAsASibling),
                             });

}  // namespace
