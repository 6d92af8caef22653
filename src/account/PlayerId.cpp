// What QorVXP does when the game server has said which player an account belongs to.

#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "account/platform/SNSParlo.h"
#include "account/settings/PopupPolicyAgree.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/account/ServerPlatformInfo.h"
#include "engine/Log.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

using ESignInMessage = QorVXP::MessageEvent::EMessageType;

// Compares the player stored on the device with the one the server answered. No stored player: the
// answer is taken over. The same: the account is confirmed. Another: an answer of OF_START is
// settled in the first block, any other leads to the popup. A failed or empty answer stores
// nothing and is passed on as false.
void QorVXP::OnResponseVxpPlatform(bool isSuccess, EAnnounced announced, const std::string& platformId) {
    const auto info = ServerModel::Instance().server_platform_info;
    const std::string stored = SERVER_PID(), answered = info ? info->server_pid : "";
    const bool isAnswered = isSuccess && !ExtensionMethod::IsNullOrEmpty(answered);
    const bool isOfStart = announced == EAnnounced::OF_START;
    if (isOfStart) IsParloAsyncLogin = false;
    if (isAnswered)
        Log::Info(Text::Format("OnResponseVxpPlatform()-> serverPid1 : {0}, serverPid2 : {1}", stored, answered));

    if (isOfStart && PARLO_MEMBER_NO() != platformId) return;  // they have taken another account since
    if (isAnswered && isOfStart && !ExtensionMethod::IsNullOrEmpty(stored) && stored != answered) {
        // A guest's account is the device's, on which somebody else may have played before.
        if (ACCOUNT_TYPE() == AccountType::guest && !WhoPlays::isNew) return WhoPlays::Settle(platformId);
        if (WhoPlays::IsChoosing()) return;  // the next start asks again
        // In the middle of the game nobody leads back to the title, and what is played there is the old player's.
        if (!MessageBroker::HasReceivers<MessageEvent>()) return SetNextSERVER_PID(answered);
        WhoPlays::BecomePlayer(answered);
        return Publish(ESignInMessage::GO_TO_TITLE);
    }

    // Taken out of the member before the branches, so it runs at most once. With another player it
    // isn't run at all: the popup takes over.
    const CALLBACK onLinked = announced == EAnnounced::TO_LINK ? std::exchange(_callbackLinked, nullptr) : nullptr;
    if (!isAnswered) {
        if (onLinked) onLinked(false, false);
    } else if (ExtensionMethod::IsNullOrEmpty(stored)) {
        SetServerPidFromServer(answered);
        WhoPlays::isNew = info->new_user;
    } else if (stored == answered) {
        ConfirmLinkedAccount(platformId);
        if (onLinked) onLinked(true, false);
    } else {
        MessageBroker::Publish(
            MessageEvent{ESignInMessage::ACCOUNT_LINKED, {{MessageEvent::EParamType::LINKING, true}}});
        ShowLinkedPopupDiffPID(answered);
    }
    // _callback is copied before the call, so the function that runs may replace it.
    if (announced == EAnnounced::TO_LINK) AnswerFacebookLogin(isAnswered);
    else if (const CALLBACK callback = _callback) callback(isAnswered, isAnswered && info->new_user);
}

void QorVXP::SetServerPidFromServer(const std::string& serverPid) {
    // An empty number never replaces the stored one.
    if (!ExtensionMethod::IsNullOrEmpty(serverPid)) return SetSERVER_PID(serverPid);
    Log::Error("QorVXP::SetServerPidFromServer()-> SERVER_PID : " + SERVER_PID() +
               ", serviderPid from Server is empty");
}

// A player with a real account loses their guest links: a guest on this device will be somebody else.
void QorVXP::ConfirmLinkedAccount(const std::string& member) {
    Log::Info(Text::Format("QorVXP::OnResponseVxpPlatform()->ACCOUNT_TYPE : {0}", ACCOUNT_TYPE()));
    WhoPlays::Settle(member);
    if (ACCOUNT_TYPE() == AccountType::guest) return;
    Server& server = Server::Instance();
    // The empty callbacks mean that nothing here waits for these answers.
    server.vxp_platform_list({}, SERVER_PID(), "QOR_GUEST", false);
    server.vxp_platform_list({}, SERVER_PID(), "PARLO", false);

    if (ACCOUNT_TYPE() != AccountType::facebook) return;
    server.vxp_platform({}, "FACEBOOK", FACEBOOK_ID(), VX_COUNTRY_ISO(), SERVER_PID(), false);
    FacebookLog("GetFacebookFriendsList/0-3", "fb_id " + FACEBOOK_ID());
    GetFacebookFriendsList({}, std::nullopt);
}

void QorVXP::AskPolicy(std::function<void(bool)> onAnswered) {
    Publish(ESignInMessage::PAUSE_PROCESSING);
    PopupManager::Instance().Show<PopupPolicyAgree>(
        nullptr,
        [onAnswered = std::move(onAnswered)](const Parameters& answer) {
            // Processing resumes before onAnswered runs. What follows may pause it again, as
            // Co_BecomePlayer does, and a later resume would undo that.
            Publish(ESignInMessage::RESUME_PROCESSING);
            onAnswered(answer.Get<bool>(PopupPolicyAgree::EParam::B_AGREE));
        },
        [](QorPopup& popup) { popup.SetViewCamera(nullptr); });  // whoever links an account waits behind the layer
}

namespace {

// What the player has played here goes to the server first: their game may go on elsewhere.
Routine Co_BecomePlayer(std::string player, std::string notice) {
    MessageBroker::Publish(QorVXP::MessageEvent{ESignInMessage::PAUSE_PROCESSING});
    if (OfflineValidationDataManager::Instance().GetOfflineVaildateData()) {
        const WaitForAnswer isUploaded;
        UploadOfflineLog(isUploaded.Receiver());
        co_await isUploaded.Wait();
        // If the upload fails, the device doesn't become the other player's but goes back to a
        // guest, before the notice appears.
        if (!isUploaded.IsYes()) co_return QorVXP::singleton().GuestLoginByPolicyDeny();
    }

    // The change of player waits until the notice is closed, and the title comes last so that it
    // starts with the new player.
    WaitForSignal isRead;
    SimplePopup::Alert(
        notice, [isRead]() mutable { isRead.Signal(); }, ProjectExtensions::Locale("POPUP_TITLE_COMMON_NOTICE"));
    co_await isRead.Wait();
    WhoPlays::BecomePlayer(player);
    MessageBroker::Publish(QorVXP::MessageEvent{ESignInMessage::GO_TO_TITLE});
}

}  // namespace

// The account is another player's. The device becomes theirs only when they have agreed and read the notice.
void QorVXP::ShowLinkedPopupDiffPID(const std::string& otherPid) {
    using ProjectExtensions::Locale;
    Log::Info(Text::Format("QorVXP::ShowLinkAccountPopup()->QorVXP.ACCOUNT_TYPE : {0}", ACCOUNT_TYPE()));
    // A guest gets no popup here, so the stored player stays.
    if (ACCOUNT_TYPE() == AccountType::guest) return;
    std::string notice = Locale(WhoPlays::HasAccount() ? "ACCOUNT_LINKED_BESIDE_ANOTHER" : "ACCOUNT_LINKED");
    // Development builds add both numbers: NO is the stored player, YES the other.
    if (QorBuildSettings::IsDev()) notice += "\nNO " + SERVER_PID() + "\nYES " + otherPid;

    SetPolicy(otherPid, EPolicy::SHOWED);
    AskPolicy([otherPid, notice](bool isAgreed) {
        if (!isAgreed) {
            // Refusal takes back the mark under the other player's number; GuestLoginByPolicyDeny
            // takes back the general status.
            SetPolicy(otherPid, EPolicy::NONE);
            return singleton().GuestLoginByPolicyDeny();
        }
        SetPOLICY_STATUS(EPolicy::AGREED);
        SetPolicy(otherPid, EPolicy::AGREED);
        singleton().StartRoutine(Co_BecomePlayer(otherPid, notice));
    });
}

void QorVXP::LinkAndShowPolicy(const std::string& platform, const std::string& platformId,
                               std::function<void(bool)> onResponse) {
    // The handler is set before the account is announced, so a quick answer finds it. onResponse
    // hears the result first; after that, success leads to the policy, and failure to a guest and
    // the title with a network notice.
    SetOnResponseLinkedAccount([onResponse = std::move(onResponse)](bool isSuccess, bool) {
        if (onResponse) onResponse(isSuccess);
        Log::Info(Text::Format("QorVXP::SetOnResponseLinkedAccount()->isSuccess : {0}", isSuccess));
        if (isSuccess) return singleton().OnLinked();
        // Nothing in this path resumes processing; it ends in GO_TO_TITLE.
        Publish(ESignInMessage::PAUSE_PROCESSING);
        singleton().StartRoutine(singleton().Co_BecomeGuestAndRestart(ProjectExtensions::Locale("E_NETWORK_ERROR")));
    });
    AnnounceAccount(EAnnounced::TO_LINK, platform, platformId, SERVER_PID());
}

void QorVXP::OnLinked() {
    const auto congratulate = [] { SimplePopup::Alert(ProjectExtensions::Locale("POPUP_FACEBOOK_CONNECT_SUCCESS")); };
    // Whoever has agreed before isn't asked again. Otherwise the status goes from SHOWED to
    // AGREED, or to NONE by way of GuestLoginByPolicyDeny.
    if (POLICY_STATUS() == EPolicy::AGREED) return congratulate();

    SetPOLICY_STATUS(EPolicy::SHOWED);
    AskPolicy([congratulate](bool isAgreed) {
        if (!isAgreed) return singleton().GuestLoginByPolicyDeny();
        SetPOLICY_STATUS(EPolicy::AGREED);
        congratulate();
    });
}

void QorVXP::GuestLoginByPolicyDeny() {
    SetPOLICY_STATUS(EPolicy::NONE);
    // The empty message means no popup: the restart waits for the sign-out alone.
    StartRoutine(Co_BecomeGuestAndRestart(""));
}

void QorVXP::SetLeavesLateAccount(bool leaves) {
    if (!SNS::Instance()) return;
    // Removing first keeps a second call with true from adding the handler twice.
    SNS::Instance()->OnLogin.Remove(*this, &QorVXP::OnLateSignIn);
    if (leaves) SNS::Instance()->OnLogin.Add(*this, &QorVXP::OnLateSignIn);
}

void QorVXP::OnLateSignIn(const SNS::Response& response) {
    if (response.signIn != SNS::ESignIn::CHOSEN) return;
    // Listens for one chosen sign-in: the handler is taken off before the account is left.
    SetLeavesLateAccount(false);
    if (ACCOUNT_TYPE() != AccountType::guest) LeaveAccount();
}

namespace {

// Hears how the provider answers a sign-out.
struct SignOutWitness : Object {
    // An error sets hasAnswer alone: the wait ends, but the player doesn't count as signed out.
    bool hasAnswer = false, isSignedOut = false;

    void OnLogout(const SNS::Response& response) {
        if (response.signIn == SNS::ESignIn::NONE) hasAnswer = isSignedOut = true;
    }
    void OnError(const SNS::Response&) { hasAnswer = true; }
};

}  // namespace

// Signs the player out, clears what the device knows of the account, and starts a guest sign-in
// once the provider has confirmed.
Routine QorVXP::Co_BecomeGuest() {
    SignOutWitness witness;
    const bool canSignOut = SNSParlo::IsReady();
    if (canSignOut) {
        // The login handlers go before the sign-out, so they don't hear its answer. The witness is
        // added before Logout, so that a quick answer isn't missed.
        DetachLoginHandlers();
        SNS::Instance()->OnLogout.Add(witness, &SignOutWitness::OnLogout);
        SNS::Instance()->OnError.Add(witness, &SignOutWitness::OnError);
        SNS::Instance()->Logout();
    }
    // This doesn't wait for the provider, so the account is left on the device even if the
    // sign-out fails.
    ClearFacebookInfo();
    WhoPlays::LeaveAccount();
    if (canSignOut) co_await Co_WaitForPlatform([&witness] { return witness.hasAnswer; });

    // Also reached when the platform wasn't ready: nothing was asked, so isSignedOut is still
    // false and no guest signs in.
    if (!witness.isSignedOut)
        co_return Log::Warning("QorVXP::GuestLoginByPolicyDeny()-> the platform has not signed the player out");
    WhoPlays::Settle("");
    if (WhoPlays::IsChoosing() || !PARLO_MEMBER_NO().empty()) co_return;  // it would take the place of their account
    ParloAsyncLogin({});
    ParloAsyncSetCharacter();
}

// The title starts over while the new sign-in is under way.
Routine QorVXP::Co_BecomeGuestAndRestart(std::string message) {
    // Notice and sign-out run side by side, and the title starts over when both are done.
    WaitForSignal isRead;
    if (message.empty()) isRead.Signal();
    else SimplePopup::Alert(message, [isRead]() mutable { isRead.Signal(); });
    co_await Co_BecomeGuest();
    co_await isRead.Wait();
    Publish(ESignInMessage::GO_TO_TITLE);
}
