// How the settings link an account of the publishing platform, and how the player leaves or deletes their own.

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "account/agegate/PopupAgeGate.h"
#include "account/platform/SNSParlo.h"
#include "account/settings/PopupSetting.h"
#include "account/settings/PopupSettingToggleButton.h"
#include "app/AppManager.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForAnswer.h"
#include "device/AnalyticsManager.h"
#include "device/VellicorNativeExtension.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/OfflineNotice.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "stage/items/InGameItemManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

namespace {

struct SignInEvents {
    AnalyticsManager::EventType asked, succeeded;
};

SignInEvents SignInEventsOf(QorVXP::AccountType account) {
    using enum AnalyticsManager::EventType;
    switch (account) {
        case QorVXP::AccountType::parlo: return {parlo_email_login_try, parlo_email_login_success};
        case QorVXP::AccountType::facebook: return {parlo_facebook_login_try, parlo_facebook_login_success};
        case QorVXP::AccountType::google_plus: return {parlo_google_login_try, parlo_google_login_success};
        default: return {parlo_guest_login_try, parlo_guest_login_success};
    }
}

}  // namespace

// Linking an account

void PopupSetting::OnClickAccount(const Switch& account, Module module) {
    if (!IsOnlineOrSaysSo()) return;
    const bool isOpen = WhoPlays::Now().link == WhoPlays::ELink::CHOSEN;
    if (account->IsOn() && isOpen) return QorVXP::singleton().LinkAndShowPolicy({});  // or not?
    if (account->IsOn()) return AskToSignOut();
    const auto onChecked = WhileThere(*this, [this, module](bool mayGoOn) {
        if (mayGoOn) LoginByModule(module);
    });
    PopupAgeGate::CheckProcess(PopupAgeGate::EReason::ACCOUNT, onChecked);
}

void PopupSetting::LoginByModule(Module logintype) {
    if (std::exchange(isClicked, true)) return;
    Invoke(SECONDS_BETWEEN_SIGN_INS, [this] { isClicked = false; });
    Log::Info(Text::Format("PopupSetting::QorVXP.ACCOUNT_TYPE : {0}", QorVXP::ACCOUNT_TYPE()));
    if (!SNSParlo::IsReady()) return OnSignInFailed();  // it would drop the request
    StartRoutine(Co_Login(logintype));
}

// An account that is linked already stays signed in until another one takes its place.
Routine PopupSetting::Co_Login(Module module) {
    QorVXP::singleton().SetLeavesLateAccount(false);
    const auto waiting = SimpleLoading::Show();
    AnalyticsManager::SendEvent(SignInEventsOf(QorVXP::AccountType(module)).asked);  // they share their numbers
    SNSParlo& provider = *SNSParlo::Current();
    provider.OnLogin.Remove(*this, &PopupSetting::OnLogin);
    provider.OnLogin.Add(*this, &PopupSetting::OnLogin);
    provider.LoginByModuleType(module);
    co_await Co_WaitForPlatform();
    if (_platformAnswer == EPlatformAnswer::DONE) co_return;
    // After mere silence the account may still come, and has to be linked then.
    if (_platformAnswer == EPlatformAnswer::FAILED) SNS::Instance()->OnLogin.Remove(*this, &PopupSetting::OnLogin);
    OnSignInFailed();
}

void PopupSetting::OnLogin(const SNS::Response& response) {
    if (response.signIn != SNS::ESignIn::CHOSEN) return;
    SNS::Instance()->OnLogin.Remove(*this, &PopupSetting::OnLogin);
    _platformAnswer = EPlatformAnswer::DONE;
    InGameItemManager::it().ClearEquippedItem();
    QorVXP& hub = QorVXP::singleton();
    hub.ParloAsyncSetCharacter();
    hub.OnCharacterSet.Add(OnCharacterSet);

    const QorVXP::AccountType account = QorVXP::ACCOUNT_TYPE();
    Log::Info(Text::Format("QorVXP::OnLogin()->QorVXP.ACCOUNT_TYPE : {0}", account));
    const QorVXP::Platform platform = QorVXP::PlatformOf(account);
    const bool isKnown = platform != QorVXP::Platform::NONE;
    if (isKnown) AnalyticsManager::SendEvent(SignInEventsOf(account).succeeded);
    AnalyticsManager::SignUp(account);
    SetButtonStatus();
    SetGameInfo();

    if (account == QorVXP::AccountType::guest) {
        return Log::Warning("PopupSetting::OnLogin()->Unexpected AccoutType! guest!");
    }
    const std::string name(isKnown ? NameOf(platform) : "");
    Log::Info("QorVXP::OnLogin()->platform : " + name);
    hub.LinkAndShowPolicy({});
}

void PopupSetting::OnCharacterSet() {
    Log::Info(Text::Format("OnCharacterSet::QorVXP.ACCOUNT_TYPE : {0}", QorVXP::ACCOUNT_TYPE()));
    QorVXP::singleton().OnCharacterSet.Remove(OnCharacterSet);
    if (QorVXP::ACCOUNT_TYPE() == QorVXP::AccountType::guest) SNS::Instance()->Logout();
}

// The time doesn't run while the player is on one of the platform's screens.
Routine PopupSetting::Co_WaitForPlatform() {
    _platformAnswer = EPlatformAnswer::AWAITED;
    for (double waited = 0; _platformAnswer == EPlatformAnswer::AWAITED && waited < PLATFORM_WAIT_SECONDS;) {
        co_await NextFrame();
        if (PopupManager::Instance().topPopup() == this) waited += Time::delta;
    }
    if (_platformAnswer == EPlatformAnswer::AWAITED) _platformAnswer = EPlatformAnswer::SILENCE;
}

void PopupSetting::OnErrorLoginSns(const SNS::Response& response) {
    if (response.signIn == SNS::ESignIn::OF_START) return;
    if (_platformAnswer == EPlatformAnswer::AWAITED) _platformAnswer = EPlatformAnswer::FAILED;
    else OnSignInFailed();
}

void PopupSetting::OnSignInFailed() {
    Log::Info("QorVXP::PopupSetting()->Login Failed");
    SimplePopup::Alert(ProjectExtensions::Locale("POPUP_FACEBOOK_CONNECT_FAIL"));
}

// Leaving it

void PopupSetting::OnTouchLogout() {
    if (IsOnlineOrSaysSo()) AskToSignOut();
}

// A guest comes back to the same town. Whoever has an account begins a new one, and is told how to come back. While it
// is open whether an account has joined the town, the device keeps the town and leaves the account: its guest may be
// nobody's.
void PopupSetting::AskToSignOut() {
    const bool isOpen = WhoPlays::Now().link == WhoPlays::ELink::CHOSEN;
    const auto onYes = WhileThere(*this, [this, isOpen] {
        if (isOpen) QorVXP::singleton().GuestLoginByPolicyDeny();
        else StartRoutine(Co_Logout(ELeaving::TO_TITLE));
    });
    const bool hasAccount = !isOpen && WhoPlays::HasAccount();
    SimplePopup::Confirm(
        {.text = hasAccount ? "SUCCESS_LOGOUT_KAKAO_RESTART_GAME" : "CONFIRM_LOGOUT", .title = "CONFIRM_LOGOUT_TITLE"},
        onYes);
}

void PopupSetting::OnTouchUnregister() {
    if (!IsOnlineOrSaysSo()) return;
    const auto onSecondYes = WhileThere(*this, [this] { Unregister(); });
    const auto onFirstYes = WhileThere(*this, [this, onSecondYes] {
        if (!ExtensionMethod::IsNullOrEmpty(QorVXP::SERVER_PID()))
            return SimplePopup::Confirm({.text = "WARNING_UNREGISTER_FINAL", .title = "UNREGISTER_ACCOUNT"},
                                        onSecondYes);
        Log::Warning("[UNREGISTER] SNS.Instance.me : " + (SNS::me() ? SNS::me()->id : ""));
        Log::Warning("[UNREGISTER] QorVXP.SERVER_PID : " + QorVXP::SERVER_PID());
        StartRoutine(Co_GoToTitle(ELeaving::TO_TITLE));
    });
    SimplePopup::Confirm({.text = "WARNING_UNREGISTER", .title = "UNREGISTER_ACCOUNT"}, onFirstYes);
}

void PopupSetting::Unregister() { StartRoutine(Co_Unregister()); }

// The game server goes first: when it refuses, the player keeps their account at the platform too.
Routine PopupSetting::Co_Unregister() {
    co_await Co_Upload();
    if (!_isUploaded) co_return;
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        if (!isSuccess) return ServerFailure::Alert();
        QorParloSDK::Unregister([](const auto&) {});
        StartRoutine(Co_Logout(ELeaving::FOR_GOOD));
    }));
    Server::Instance().register_un(onAnswered, QorVXP::SERVER_PID(), false);
}

// Until everything is uploaded nothing has changed, and the player can stay in the game.
Routine PopupSetting::Co_Logout(ELeaving leaving) {
    co_await Co_Upload();
    if (!_isUploaded) co_return;
    const auto waiting = SimpleLoading::Show();
    if (WhoPlays::HasAccount()) {  // and the device's next guest is somebody else
        const WaitForAnswer isFree;
        QorVXP::FreeGuest(isFree.Receiver());
        co_await isFree.Wait();
        if (!isFree.IsYes() && leaving == ELeaving::TO_TITLE) co_return OnSignInFailed();
    }
    co_await Co_SignOut();
    // The platform would sign the same account in again at the title. A deleted one has no way back anyway.
    const bool isLinked = QorVXP::ACCOUNT_TYPE() != QorVXP::AccountType::guest;
    if (_platformAnswer != EPlatformAnswer::DONE && isLinked && leaving == ELeaving::TO_TITLE)
        co_return OnSignInFailed();
    co_await Co_GoToTitle(leaving);
}

Routine PopupSetting::Co_SignOut() {
    _platformAnswer = EPlatformAnswer::FAILED;
    if (!SNSParlo::IsReady()) co_return;
    SNS::Instance()->OnLogout.Add(*this, &PopupSetting::OnLogout);
    SNS::Instance()->Logout();
    co_await Co_WaitForPlatform();
    SNS::Instance()->OnLogout.Remove(*this, &PopupSetting::OnLogout);
}

void PopupSetting::OnLogout(const SNS::Response& response) {
    if (response.signIn == SNS::ESignIn::NONE) _platformAnswer = EPlatformAnswer::DONE;
}

// The title deletes the player's files, so all that the server hasn't heard of goes there first, however long it takes:
// unless the player declines to try again. When the server fails at a kept call, the player may go without it. When it
// rejects the offline log, that leads to the title by itself, which ends this popup.
Routine PopupSetting::Co_Upload() {
    _isUploaded = false;
    OfflineValidationDataManager& log = OfflineValidationDataManager::Instance();
    while (log.GetOfflineVaildateData() || (!log.GetKeptCalls().empty() && !_leavesKeptCalls)) {
        const WaitForAnswer goesOn;
        SimpleLoading::Hold waiting;
        if (NetworkHelper::IsOnline()) {
            waiting = SimpleLoading::Show();
            if (log.GetKeptCalls().empty() || _leavesKeptCalls) UploadOfflineLog(goesOn.Receiver());
            else KeptCalls::SendAgain(goesOn.Receiver());  // behind the log
        } else {
            OfflineNotice::Ask({}, goesOn.Receiver());
        }
        co_await goesOn.Wait();
        waiting.Release();
        if (goesOn.IsYes()) continue;
        if (_leavesKeptCalls || !KeptCalls::ArePutOff()) co_return;
        const WaitForAnswer leaves;
        SimplePopup::Ask(
            {.text = "CONFIRM_LOGOUT_WITHOUT_REWARDS"},
            [tell = leaves.Receiver()](SimplePopup::EAnswer answer) { tell(answer == SimplePopup::EAnswer::YES); });
        co_await leaves.Wait();
        if (!leaves.IsYes()) co_return;
        _leavesKeptCalls = true;
    }
    _isUploaded = true;
}

Routine PopupSetting::Co_GoToTitle(ELeaving leaving) {
    co_await Co_Upload();
    if (!_isUploaded) co_return QorVXP::singleton().LeaveAccount();  // the platform has signed it out already
    InGameItemManager::it().ClearEquippedItem();
    const bool hadAccount = WhoPlays::HasAccount();
    QorVXP::singleton().ClearFacebookInfo();
    AppManager::GoToTitle(true);  // the stored identity goes with the preferences
    WhoPlays::SignOut(hadAccount && leaving == ELeaving::TO_TITLE);
    if (leaving == ELeaving::FOR_GOOD) AppManager::Quit();
}

void PopupSetting::CopyUserId() {
    using ProjectExtensions::Locale;
    if (ExtensionMethod::IsNullOrEmpty(QorVXP::SERVER_PID())) return;
    VellicorNativeExtension::Instance().SetTextToSystemClipboard(QorVXP::SERVER_PID());
    SimplePopup::Alert(Locale("POPUP_COPY_USER_ID_CONTENT"), {}, Locale("POPUP_COPY_USER_ID_TITLE"));
}
