// How QorVXP finds out at each start who the player is: at the game server first, then at the publishing platform.

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "account/platform/SNSParlo.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/account/ServerPlatformInfo.h"
#include "data/model/records/account/VxpPlatform.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/popup/SimplePopup.h"

void QorVXP::Publish(MessageEvent::EMessageType type) { MessageBroker::Publish(MessageEvent{type}); }

// Polls once per frame and ends on an answer or at the time limit. It doesn't say which of the two
// it was, so a caller who needs to know has to check again.
Routine QorVXP::Co_WaitForPlatform(std::function<bool()> hasAnswered) {
    const double limit = Time::real + PLATFORM_WAIT_SECONDS;
    while (!hasAnswered() && Time::real < limit) co_await NextFrame();
}

// The game server

void QorVXP::Init(CALLBACK callback) {
    using ExtensionMethod::IsNullOrEmpty;
    // The guest id is made once and then kept, because it is the identity that the request below
    // falls back on.
    if (IsNullOrEmpty(QOR_GUEST_ID())) SetQOR_GUEST_ID(GenerateQorGuestID());
    _callback = callback;
    _callbackLinked = nullptr;  // of a link that the return to the title has ended
    // This has to come before the SERVER_PID check: a player brought in by an account in the
    // middle of the last game takes over here, and Init then ends without asking the server.
    if (const WhoPlays who = WhoPlays::Now(); !who.nextPlayer.empty()) SetSERVER_PID(who.nextPlayer);
    if (!IsNullOrEmpty(SERVER_PID())) {
        if (callback) callback(true, false);
        return;
    }

    // The strongest identity wins: the member number, then Facebook, then the guest id. A device
    // with both a member number and a Facebook connection is therefore looked up as PARLO.
    const auto [platform, platformId] = !IsNullOrEmpty(PARLO_MEMBER_NO())
                                            ? std::pair(Platform::PARLO, PARLO_MEMBER_NO())
                                        : IsFacebookConnected() ? std::pair(Platform::FACEBOOK, FACEBOOK_ID())
                                                                : std::pair(Platform::QOR_GUEST, QOR_GUEST_ID());
    Log::Info(Text::Format("QorVXP::SERVER_PID is null! platform : {0}, platformId : {1}, VX_COUNTRY_ISO : {2}",
                           platform, platformId, VX_COUNTRY_ISO()));
    Server::Instance().vxp_platform([this](bool isSuccess) { OnResponseVxpPlatform(isSuccess); },
                                    std::string(NameOf(platform)), platformId, VX_COUNTRY_ISO(), {}, false);
}

// A successful request counts as an answer only if it also names a player. With an empty
// server_pid the callback gets (false, false), and new_user is read only after info is known to
// exist.
void QorVXP::OnResponseVxpPlatform(bool isSuccess) {
    const auto info = ServerModel::Instance().server_platform_info;
    const bool isAnswered = isSuccess && info && !ExtensionMethod::IsNullOrEmpty(info->server_pid);
    if (isAnswered) SetSERVER_PID(info->server_pid);
    else if (isSuccess) Log::Error("QorVXP::SetServerPidFromServer()-> serviderPid from Server is empty");
    // A copy is called, so a callback that leads back to Init can replace _callback while it is
    // still running.
    if (const CALLBACK callback = _callback) callback(isAnswered, isAnswered && info->new_user);
}

// A stored member number answers at once. Otherwise the server's list of links decides, and a
// number found there is stored, so the next call takes the short way.
void QorVXP::CheckParloGuestExist(std::function<void(bool)> callback) {
    Log::Info("CheckParloGuestExist()->PARLO_MEMBER_NO:" + PARLO_MEMBER_NO());
    if (!PARLO_MEMBER_NO().empty()) return callback(true);

    const auto onListed = [callback = std::move(callback)](bool) {
        std::shared_ptr<ServerDatas::VxpPlatform> latest;
        for (const auto& link : ServerModel::Instance().vxp_platform_list) {
            if (!link) continue;
            Log::Info("PROC_LOAD_PARLODATA()->vxpPlatform:" + link->platform);
            // Names that the enum doesn't know become NONE and are skipped like guest links. The
            // last link that remains wins: for QOR_GUEST, PARLO_GOOGLE, PARLO_EMAIL it is the
            // PARLO_EMAIL one.
            const Platform platform = FindEnum<Platform>(link->platform).value_or(Platform::NONE);
            if (platform != Platform::NONE && platform != Platform::QOR_GUEST) latest = link;
        }
        if (latest) SetPARLO_MEMBER_NO(latest->platform_id);
        callback(latest != nullptr);
    };
    Server::Instance().vxp_platform_list(onListed, SERVER_PID(), "", false);
}

// The publishing platform

void QorVXP::ParloInitialize() {
    // The platform has to be set first, since Instance() is null until then.
    SNS::SetPlatform(SNS::EPlatform::PARLO);
    SNS::Instance()->Initialize();
}

void QorVXP::ParloAsyncLogin(std::function<void(bool)> callback) {
    // Stopping the earlier routine keeps two of them from waiting for the provider and signing in
    // side by side.
    _login.Stop();
    _login = StartRoutine(Co_ParloAcyncLogin(std::move(callback)));
}

// The callback tells whether there was a provider to ask, not whether the player got in. That
// comes later through the handlers, and IsParloAsyncLogin stays true until one of them has dealt
// with it.
Routine QorVXP::Co_ParloAcyncLogin(std::function<void(bool)> callback) {
    IsParloAsyncLogin = true;
    // Having no SNSParlo also ends the wait, otherwise a different provider would keep this
    // routine here forever.
    co_await Until([] { return !SNSParlo::Current() || SNSParlo::IsReady(); });

    SNSParlo* provider = SNSParlo::Current();
    if (provider) {
        LoginSNS();
        DetachLoginHandlers();  // of a sign-in that was never answered
        provider->OnLogin.Add(*this, &QorVXP::OnParloLoginSuccess);
        provider->OnError.Add(*this, &QorVXP::OnErrorLoginSns);
        // A sign-out during the start's sign-in is handled like an error, so the start isn't left
        // waiting.
        provider->OnLogout.Add(*this, &QorVXP::OnErrorLoginSns);
    } else {
        Log::Warning("QorVXP::ParloAsyncLogin()-> the provider is not the platform's");
        IsParloAsyncLogin = false;
    }
    if (callback) callback(provider != nullptr);
}

void QorVXP::LoginSNS() {
    if (!SNS::Instance()) return Log::Error("QorVXP::LoginSNS()-> there is no provider");
    if (ParloSDK::getAutologinStatus() == 1) SNS::Instance()->Login();
    else SNS::Instance()->LoginAsGuest();
}

// The handlers serve one answer of the start's sign-in. Once it is there they are removed, so
// later events of the provider don't run the start's steps again.
void QorVXP::DetachLoginHandlers() {
    SNS::IData* provider = SNS::Instance();
    if (!provider) return;
    SetLeavesLateAccount(false);
    provider->OnLogin.Remove(*this, &QorVXP::OnParloLoginSuccess);
    provider->OnError.Remove(*this, &QorVXP::OnErrorLoginSns);
    provider->OnLogout.Remove(*this, &QorVXP::OnErrorLoginSns);
}

void QorVXP::OnParloLoginSuccess(const SNS::Response& response) {
    if (response.signIn == SNS::ESignIn::CHOSEN) return;  // whoever has asked for it links it
    DetachLoginHandlers();
    if (QorParloSDK::MEMBER_NO() == 0) {  // all devices that announced it would become one player
        IsParloAsyncLogin = false;
        return Log::Error("QorVXP::OnParloLoginSuccess()-> the platform has named no member");
    }
    // The number has to be stored before WhoPlays::Now() reads the record below, because OfStart
    // compares it with the account that the player had before.
    SetPARLO_MEMBER_NO(Text::From(QorParloSDK::MEMBER_NO()));
    Log::Info(Text::Format("QorVXP::OnParloLoginSuccess()-> ACCOUNT_TYPE : {0}, SERVER_PID : {1}", ACCOUNT_TYPE(),
                           SERVER_PID()));
    IsParloAsyncLogin = false;
    Hear(WhoPlays::Now().OfStart());
}

// Only the platform's reviewers are told; everybody else plays on as a guest.
void QorVXP::OnErrorLoginSns(const SNS::Response& response) {
    // Returning before the detach leaves the handlers in place for the start's own answer, which
    // may still come.
    if (response.signIn == SNS::ESignIn::CHOSEN) return;
    IsParloAsyncLogin = false;
    DetachLoginHandlers();
    if (!Statics::Instance().IsExaminModeParloSdk()) return;

    // The code is optional, and an empty one equals neither constant, so an error without a code
    // keeps the network text and is logged as "none".
    const char* key = "E_NETWORK_ERROR";
    if (response.code == ParloSDK::BLOCKED) key = "E_USER_BANNED";
    else if (response.code == ParloSDK::MAINTENANCE_ERROR) key = "E_MAINTENANCE_NO_ARG";
    else Log::Warning("QorVXP::OnErrorLoginSns()-> retcode : " + (response.code ? Text::From(*response.code) : "none"));
    Publish(MessageEvent::EMessageType::PAUSE_PROCESSING);
    // The game stays paused behind the alert, and the way to the title begins only when the alert
    // calls back.
    SimplePopup::Alert(ProjectExtensions::Locale(key), [] { Publish(MessageEvent::EMessageType::GO_TO_TITLE); });
}
