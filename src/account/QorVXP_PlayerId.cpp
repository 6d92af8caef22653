// Whose town an account leads to. QorVXP hands every answer to WhoPlays::Hear, and sends the one request that follows.

#include <algorithm>
#include <array>

#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "account/platform/SNSParlo.h"
#include "account/settings/PopupPolicyAgree.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserProfile.h"
#include "data/model/records/account/ServerPlatformInfo.h"
#include "data/model/records/account/VxpPlatform.h"
#include "engine/Log.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/UnseenAnswer.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

using ESignInMessage = QorVXP::MessageEvent::EMessageType;
using EAnswer = WhoPlays::EAnswer;
using ELink = WhoPlays::ELink;

using ProjectExtensions::Locale;

void QorVXP::Hear(EAnswer answer) {
    const WhoPlays::Step step = WhoPlays::Hear(answer);
    Log::Info(Text::Format("QorVXP::Hear()-> {0} {1}", step.link, answer));
    const std::string notice = *step.notice ? Locale(step.notice) : "";
    switch (step.request) {
        using enum WhoPlays::ERequest;
        case NONE:
            if (!notice.empty()) SimplePopup::Alert(notice, [this] { AnswerWhoLinks(true); });
            break;
        case ASK_WHOSE: AskWhose(); break;
        case ASK_PLAYER: AskToLink(); break;
        case ASK_TO_MOVE: ShowLinkedPopupDiffPID(); break;
        case LINK: Link(); break;
        case LIST_ACCOUNTS: ListAccounts(); break;
        case LINK_GUEST: LinkGuest(); break;
        case MOVE: StartRoutine(Co_Move(step.link == ELink::CHOSEN)); break;
        case LEAVE: LeaveAccount(); break;
        case LEAVE_TO_TITLE: StartRoutine(Co_Restart(notice, true)); break;
        case BEGIN_ANEW: StartRoutine(Co_Restart(notice, false)); break;
    }
}

// The game server

static std::string NameOfPlatform(QorVXP::AccountType account) {
    const QorVXP::Platform platform = QorVXP::PlatformOf(account);
    if (platform != QorVXP::Platform::NONE) return std::string(NameOf(platform));
    Log::Error(Text::Format("QorVXP::OnParloLoginSuccess()-> Unexpected accountyType : {0}", account));
    return "";
}

// While the player waits for it, they can't touch anything else.
static std::function<void(bool)> Awaited(std::function<void(bool)> onAnswered) {
    if (WhoPlays::Now().link != ELink::CHOSEN) return onAnswered;
    return SimpleLoading::ShowUntil(std::move(onAnswered));
}

void QorVXP::AskWhose() {
    const WhoPlays who = WhoPlays::Now();
    const auto onAnswered = [this, member = who.member, question = ++_question](bool isSuccess) {
        auto& players = ServerModel::Instance().server_platform_info_set;  // the list of friends uses it too
        const auto info = players.Get(member);
        players.Remove(member);
        IsParloAsyncLogin = false;
        if (question == _question) OnWhose(isSuccess, info ? info->server_pid : "");
    };
    IsParloAsyncLogin = true;
    ServerModel::Instance().server_platform_info_set.Remove(who.member);
    Server::Instance().vxp_server_pid(Awaited(onAnswered), NameOfPlatform(who.account), {who.member}, false);
}

void QorVXP::OnWhose(bool isSuccess, const std::string& player) {
    if (!isSuccess && _isAskedAgain) return AnswerWhoLinks(false);
    if (!isSuccess) return Hear(EAnswer::FAILED);
    _accountsPlayer = player;
    if (player.empty()) return Hear(EAnswer::FREE);
    if (player != SERVER_PID()) return Hear(EAnswer::ANOTHERS);
    if (WhoPlays::Now().link == ELink::SETTLED) ConfirmLinkedAccount();
    Hear(EAnswer::THEIRS);
}

// The two names of the device's guest
static constexpr std::array GUESTS{QorVXP::Platform::QOR_GUEST, QorVXP::Platform::PARLO};

// An account that is nobody's joins the town. Its guest links go, since a guest on this device will be somebody else.
void QorVXP::Link() {
    const WhoPlays who = WhoPlays::Now();
    const std::string platform = NameOfPlatform(who.account);
    Server& server = Server::Instance();
    Json calls = Json::Array();
    const auto add = [&](const std::string& account) {
        calls.Add(server.vxp_platform({}, platform, account, VX_COUNTRY_ISO(), who.player, true));
    };
    add(who.member);
    if (IsFacebookConnected()) add(who.facebookId);  // by which friends find them
    for (const Platform guest : GUESTS) calls.Add(server.vxp_platform_list({}, who.player, NameOf(guest), true));
    const auto onAnswered = [this, question = ++_question](bool isSuccess) {
        if (question != _question) return;
        const auto info = ServerModel::Instance().server_platform_info;
        _accountsPlayer = info ? info->server_pid : "";
        if (!isSuccess) return Hear(ServerFailure::IsAnswerLost() ? EAnswer::LOST : EAnswer::FAILED);
        if (_accountsPlayer != SERVER_PID()) return Hear(EAnswer::ANOTHERS);  // another device was faster
        ConfirmLinkedAccount();
        // A team that they join now sees their picture. As long as there is no profile, the title has yet to send it.
        const auto profile = ServerModel::Instance().user_profile;
        if (profile && !ExtensionMethod::IsNullOrEmpty(profile->img_visible))
            UpdateProfile(ExtensionMethod::IntValue(profile->img_visible), false);
        Hear(EAnswer::LINKED);
    };
    server.batch(Awaited(onAnswered), calls);
}

// Not a batch, since that would take along what was played, and the player may be on another device.
void QorVXP::FreeGuest(std::function<void(bool)> callback) {
    const auto isFree = std::make_shared<bool>(true);
    for (const Platform guest : GUESTS)
        Server::Instance().vxp_platform_list(
            [isFree, isLast = guest == GUESTS.back(), callback](bool isSuccess) {
                *isFree &= isSuccess;
                if (isLast && callback) callback(*isFree);
            },
            SERVER_PID(), NameOf(guest), false);
}

// A device that the server knows is told the player's accounts. It names none, since a town with accounts has no guest.
void QorVXP::NamePlayer(std::function<void(bool)> callback) {
    const auto onListed = [callback = std::move(callback)](bool isSuccess) {
        if (!isSuccess || !ServerModel::Instance().vxp_platform_list.empty()) return callback(isSuccess);
        const WhoPlays who = WhoPlays::Now();
        const auto [type, member] =
            who.link == ELink::SETTLED ? std::pair(who.account, who.member) : std::pair(who.ownAccount, who.ownMember);
        const auto [platform, account] = type == AccountType::guest
                                             ? std::pair(std::string(NameOf(Platform::QOR_GUEST)), QOR_GUEST_ID())
                                             : std::pair(NameOfPlatform(type), member);
        Server::Instance().vxp_platform(UnseenAnswer{callback}, platform, account, VX_COUNTRY_ISO(), SERVER_PID(),
                                        false);
    };
    Server::Instance().vxp_platform_list(UnseenAnswer{onListed}, SERVER_PID(), "", false);
}

static bool HasLink(std::string_view platform) {
    return std::ranges::any_of(ServerModel::Instance().vxp_platform_list,
                               [&](const auto& link) { return link && link->platform == platform; });
}

// A town has either accounts or the device's own guest. The list that the title has asked for may have been lost.
void QorVXP::ListAccounts() {
    IsParloAsyncLogin = true;
    const auto onListed = [this](bool isSuccess) {
        IsParloAsyncLogin = false;
        if (isSuccess && !WhoPlays::HasAccount()) Hear(EAnswer::UNLINKED);
    };
    Server::Instance().vxp_platform_list(onListed, SERVER_PID(), "", false);
}

void QorVXP::LinkGuest() {
    IsParloAsyncLogin = true;
    Server& server = Server::Instance();
    const WhoPlays who = WhoPlays::Now();
    const std::string& guest = who.link == ELink::SETTLED ? who.member : who.ownMember;  // they may be choosing
    if (!HasLink(NameOf(Platform::QOR_GUEST)))
        server.vxp_platform({}, std::string(NameOf(Platform::QOR_GUEST)), QOR_GUEST_ID(), VX_COUNTRY_ISO(),
                            SERVER_PID(), false);
    server.vxp_platform([this](bool) { IsParloAsyncLogin = false; }, std::string(NameOf(Platform::PARLO)), guest,
                        VX_COUNTRY_ISO(), SERVER_PID(), false);
}

void QorVXP::ConfirmLinkedAccount() {
    Log::Info(Text::Format("QorVXP::OnResponseVxpPlatform()->ACCOUNT_TYPE : {0}", ACCOUNT_TYPE()));
    const auto isLinked = [](Platform guest) { return HasLink(NameOf(guest)); };
    if (std::ranges::any_of(GUESTS, isLinked)) FreeGuest({});  // games before 2027 have left some
    if (ACCOUNT_TYPE() != AccountType::facebook) return;
    FacebookLog("GetFacebookFriendsList/0-3", "fb_id " + FACEBOOK_ID());
    GetFacebookFriendsList({}, std::nullopt);
}

// The player

// Without an answer the question stays open, and the next start asks it again.
void QorVXP::AskPolicy(std::function<void(bool)> onAnswered) {
    Publish(ESignInMessage::PAUSE_PROCESSING);
    PopupManager::Instance().Show<PopupPolicyAgree>(
        nullptr,
        [onAnswered = std::move(onAnswered)](const Parameters& answer) {
            Publish(ESignInMessage::RESUME_PROCESSING);
            if (!answer.Has(PopupPolicyAgree::EParam::B_AGREE)) return Publish(ESignInMessage::GO_TO_TITLE);
            onAnswered(answer.Get<bool>(PopupPolicyAgree::EParam::B_AGREE));
        },
        [](QorPopup& popup) { popup.SetViewCamera(nullptr); });  // it may lie above the loading layer
}

void QorVXP::AskToLink() {
    if (POLICY_STATUS() == EPolicy::AGREED) return Hear(EAnswer::AGREES);
    SetPOLICY_STATUS(EPolicy::SHOWED);
    AskPolicy([this](bool isAgreed) {
        if (!isAgreed) return GuestLoginByPolicyDeny();
        SetPOLICY_STATUS(EPolicy::AGREED);
        Hear(EAnswer::AGREES);
    });
}

// The account is another player's. The device becomes theirs only when they have agreed and read the notice.
void QorVXP::ShowLinkedPopupDiffPID() {
    Log::Info(Text::Format("QorVXP::ShowLinkAccountPopup()->QorVXP.ACCOUNT_TYPE : {0}", ACCOUNT_TYPE()));
    MessageBroker::Publish(MessageEvent{ESignInMessage::ACCOUNT_LINKED, {{MessageEvent::EParamType::LINKING, true}}});
    SetPolicy(_accountsPlayer, EPolicy::SHOWED);
    AskPolicy([this](bool isAgreed) {
        SetPolicy(_accountsPlayer, isAgreed ? EPolicy::AGREED : EPolicy::NONE);
        if (!isAgreed) return GuestLoginByPolicyDeny();
        SetPOLICY_STATUS(EPolicy::AGREED);
        Hear(EAnswer::MOVES);
    });
}

// What the player has played here goes to the server first: their game may go on elsewhere. Then the account is named
// there, since only a device that has done so may take a player.
Routine QorVXP::Co_Move(bool isChosen) {
    const WhoPlays who = WhoPlays::Now();
    const std::string player = _accountsPlayer;
    SimpleLoading::Hold waiting;
    if (isChosen) {
        Publish(ESignInMessage::PAUSE_PROCESSING);
        waiting = SimpleLoading::Show();
    }
    if (isChosen && OfflineValidationDataManager::Instance().GetOfflineVaildateData()) {
        const WaitForAnswer isUploaded;
        UploadOfflineLog(isUploaded.Receiver());
        co_await isUploaded.Wait();
        if (!isUploaded.IsYes()) co_return GuestLoginByPolicyDeny();
    }
    const WaitForAnswer isNamed;
    Server::Instance().vxp_platform(isNamed.Receiver(), NameOfPlatform(who.account), who.member, VX_COUNTRY_ISO(),
                                    player, false);
    co_await isNamed.Wait();
    waiting.Release();
    if (!isNamed.IsYes()) co_return Hear(ServerFailure::IsAnswerLost() ? EAnswer::LOST : EAnswer::FAILED);

    if (isChosen) {
        std::string notice = Locale(WhoPlays::HasAccount() ? "ACCOUNT_LINKED_BESIDE_ANOTHER" : "ACCOUNT_LINKED");
        if (QorBuildSettings::IsDev()) notice += "\nNO " + SERVER_PID() + "\nYES " + player;
        WaitForSignal isRead;
        SimplePopup::Alert(notice, isRead, Locale("POPUP_TITLE_COMMON_NOTICE"));
        co_await isRead.Wait();
    } else {
        if (WhoPlays::Now().link != ELink::SETTLED) co_return;  // they are choosing another; the next start asks again
        // In the middle of the game nobody leads back to the title, and what is played there is the old player's.
        if (!MessageBroker::HasReceivers<MessageEvent>()) co_return SetNextSERVER_PID(player);
    }
    WhoPlays::BecomePlayer(player);
    Publish(ESignInMessage::GO_TO_TITLE);
}

void QorVXP::LinkAndShowPolicy(std::function<void(bool)> onResponse) {
    _callbackLinked = std::move(onResponse);
    _isAskedAgain = false;
    Hear(EAnswer::ACCOUNT);
}

void QorVXP::AskAgain(std::function<void(bool)> onResponse) {
    _callbackLinked = std::move(onResponse);
    _isAskedAgain = true;
    if (WhoPlays::Now().link == ELink::CHOSEN) return Hear(EAnswer::ACCOUNT);
    if (POLICY_STATUS() != EPolicy::SHOWED) return AnswerWhoLinks(true);
    AskPolicy([this](bool isAgreed) {  // about an account that was linked before 2027
        if (!isAgreed) return GuestLoginByPolicyDeny();
        SetPOLICY_STATUS(EPolicy::AGREED);
        AnswerWhoLinks(true);
    });
}

void QorVXP::AnswerWhoLinks(bool isLinked) {
    if (const auto callback = std::exchange(_callbackLinked, nullptr)) callback(isLinked);
}

void QorVXP::GuestLoginByPolicyDeny() {
    SetPOLICY_STATUS(EPolicy::NONE);
    Hear(EAnswer::REFUSES);
}

void QorVXP::SetLeavesLateAccount(bool leaves) {
    if (!SNS::Instance()) return;
    SNS::Instance()->OnLogin.Remove(*this, &QorVXP::OnLateSignIn);
    if (leaves) SNS::Instance()->OnLogin.Add(*this, &QorVXP::OnLateSignIn);
}

void QorVXP::OnLateSignIn(const SNS::Response& response) {
    if (response.signIn != SNS::ESignIn::CHOSEN) return;
    SetLeavesLateAccount(false);
    if (ACCOUNT_TYPE() != AccountType::guest) LeaveAccount();
}

namespace {

// Hears how the provider answers a sign-out.
struct SignOutWitness : Object {
    bool hasAnswer = false, isSignedOut = false;

    void OnLogout(const SNS::Response& response) {
        if (response.signIn == SNS::ESignIn::NONE) hasAnswer = isSignedOut = true;
    }
    void OnError(const SNS::Response&) { hasAnswer = true; }
};

}  // namespace

Routine QorVXP::Co_BecomeGuest() {
    ClearFacebookInfo();
    WhoPlays::LeaveAccount();
    SignOutWitness witness;
    const bool canSignOut = SNSParlo::IsReady();
    if (canSignOut) {
        DetachLoginHandlers();
        SNS::Instance()->OnLogout.Add(witness, &SignOutWitness::OnLogout);
        SNS::Instance()->OnError.Add(witness, &SignOutWitness::OnError);
        SNS::Instance()->Logout();
    }
    if (canSignOut) co_await Co_WaitForPlatform([&witness] { return witness.hasAnswer; });

    if (!witness.isSignedOut)
        co_return Log::Warning("QorVXP::GuestLoginByPolicyDeny()-> the platform has not signed the player out");
    WhoPlays::OnAccountLeft();
    if (WhoPlays::IsChoosing() || !PARLO_MEMBER_NO().empty()) co_return;  // it would take the place of their account
    ParloAsyncLogin({});
    ParloAsyncSetCharacter();
}

// The title starts over while the new sign-in is under way.
Routine QorVXP::Co_Restart(std::string message, bool asGuest) {
    _callbackLinked = nullptr;
    WaitForSignal isRead;
    if (message.empty()) {
        isRead.Signal();
    } else {
        Publish(ESignInMessage::PAUSE_PROCESSING);
        SimplePopup::Alert(message, isRead);
    }
    if (asGuest) co_await Co_BecomeGuest();
    co_await isRead.Wait();
    Publish(ESignInMessage::GO_TO_TITLE);
}
