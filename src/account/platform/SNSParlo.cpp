#include "account/platform/SNSParlo.h"

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "account/platform/ParloUser.h"
#include "app/AppManager.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerLog.h"
#include "ui/popup/SimplePopup.h"

std::function<void(const SNSParlo::Result&)> SNSParlo::Answering(void (SNSParlo::*operation)(const Result&)) {
    return [provider = weak_from_this(), operation](const Result& result) {
        if (const auto alive = provider.lock()) (*alive.*operation)(result);
    };
}

void SNSParlo::RaiseError(const Result& result, SNS::ESignIn signIn) {
    OnError.Raise({.code = result.return_code, .message = result.GetCodeMsg(), .signIn = signIn});
}

// The start

void SNSParlo::Initialize() {
    if (_isInitialize) return;
    friends.clear();
    recommendedInvitableFriends.clear();
    friendsByServiceUserId.Clear();
    StartApiTimer();
    QorParloSDK::Initialize(Answering(&SNSParlo::OnInitializeResponse), QorParloSDK::InitializeType::normal);
}

void SNSParlo::OnInitializeResponse(const Result& result) {
    if (const double time = StopApiTimer(); time > PARLO_API_EXCEED_SEC) SendServerLog("ParloInitialize", time);
    if (!result.IsSuccess()) return RaiseError(result);
    _isInitialize = true;
    if (Statics::Instance().IsExaminModeParloSdk())
        QorParloSDK::AddHeartBeatListener(Answering(&SNSParlo::OnHeartBeat));
}

// The platform has signed a restricted account out.
void SNSParlo::OnHeartBeat(const Result& result) {
    if (result.GetApi() != ParloSDK::ParloAPI::LOGOUT || !result.IsSuccess()) return;
    QorVXP::SetIS_RESTRICTION_PARLO_USER(true);
    status = SNS::EStatus::LOGOUT;
    QorVXP::singleton().IS_SUCCESS_PARLO_SDK = false;
    SimplePopup::Alert(ProjectExtensions::Locale("E_USER_BANNED"), [] { AppManager::GoToTitle(false); });
}

// Signing in

std::function<void(const SNSParlo::Result&)> SNSParlo::AnsweringSignIn(SNS::ESignIn signIn) {
    return [provider = weak_from_this(), signIn](const Result& result) {
        if (const auto alive = provider.lock()) alive->OnSignInAnswered(result, signIn);
    };
}

void SNSParlo::Login() { QorParloSDK::LoginWithUI(AnsweringSignIn(SNS::ESignIn::OF_START)); }
void SNSParlo::LoginAsGuest() { LoginByModuleType(ParloSDK::LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST); }

void SNSParlo::LoginByModuleType(ParloSDK::LoginModuleType parloLoginType) {
    const bool isGuest = parloLoginType == ParloSDK::LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST;
    QorParloSDK::Login(AnsweringSignIn(isGuest ? SNS::ESignIn::OF_START : SNS::ESignIn::CHOSEN), parloLoginType);
}

void SNSParlo::OnSignInAnswered(const Result& result, SNS::ESignIn signIn) {
    const auto* login = result.As<QorParlo::Model::ResultLogin>();
    const auto* page = result.As<QorParlo::Model::ResultLaunchUI>();
    if (!login && !page) return Logout();

    const double time = StopApiTimer();
    Log::Info(Text::Format("OnLoginResponse {0} {1}", result.return_code, result.GetCodeMsg()));
    const bool isOfGuest =
        login && login->login_info && login->login_info->GetAccountType() == QorParlo::Model::AccountType::guest;
    if (isOfGuest && time > PARLO_API_EXCEED_SEC) SendServerLog("ParloGuestLogin", time);

    if (!result.IsSuccess()) OnLoginFailure(result, signIn);
    else if (login) OnLoginSuccess(login->login_info, result.return_code == ParloSDK::ALREADY_LOGIN, signIn);
    else if (page->register_info && page->register_info->member_no > 0)
        OnLoginSuccess(page->register_info, false, signIn);
}

void SNSParlo::OnLoginSuccess(const std::optional<LoginInfo>& login_info, bool isAlreadyLogin, SNS::ESignIn signIn) {
    status = SNS::EStatus::LOGIN;
    if (!isAlreadyLogin) SetParloUser(login_info);
    OnLogin.Raise({.signIn = signIn});
}

void SNSParlo::SetParloUser(const std::optional<LoginInfo>& login_info) {
    if (!login_info) return;
    QorParloSDK::SetAccountType(login_info->GetAccountType());
    const auto user = std::make_shared<ParloUser>();
    user->Set(*login_info);
    me = user;

    const bool isFacebook = login_info->GetAccountType() == QorParlo::Model::AccountType::facebook;
    const std::string facebookId = isFacebook ? user->id : "";
    if (facebookId != QorVXP::FACEBOOK_ID()) QorVXP::singleton().ClearFacebookInfo();
    WhoPlays who = WhoPlays::Now();
    who.account = login_info->GetAccountType();
    who.facebookId = facebookId;
    who.facebookName = isFacebook ? login_info->nickname : "";
    who.facebookPicture = isFacebook ? login_info->profile_img_url : "";
    who.Store();
}

void SNSParlo::OnLoginFailure(const Result& result, SNS::ESignIn signIn) {
    switch (result.return_code) {
        case ParloSDK::FAIL:
        case ParloSDK::MISSING_PARAMETER:
        case ParloSDK::LOGIN_CANCELED: return RaiseError(result, signIn);
        case ParloSDK::NOT_INITIALIZED: Initialize(); [[fallthrough]];
        case ParloSDK::NOT_AUTO_LOGIN: return OnLogout.Raise({.signIn = signIn});
        default:
            if (!OnError.IsEmpty()) return RaiseError(result, signIn);
            Log::Error(Text::Format(
                "SNSParlo::OnLoginResponse()-> result.return_code : {0}, result.GetCodeMsg() : {1}, OnError is null",
                result.return_code, result.GetCodeMsg()));
    }
}

// Signing out

void SNSParlo::Logout() { QorParloSDK::Logout(Answering(&SNSParlo::OnLogoutResponse)); }
void SNSParlo::Unregister() { QorParloSDK::Unregister(Answering(&SNSParlo::OnUnregisterResponse)); }

void SNSParlo::OnLogoutResponse(const Result& result) {
    if (!result.IsSuccess()) return RaiseError(result);
    status = SNS::EStatus::LOGOUT;
    OnLogout.Raise({});
}

void SNSParlo::OnUnregisterResponse(const Result& result) {
    if (result.IsSuccess()) Clear();
    OnLogoutResponse(result);
}

void SNSParlo::Clear() {
    me = nullptr;
    friends.clear();
    recommendedInvitableFriends.clear();
    friendsByServiceUserId.Clear();
}

// What the platform lacks

void SNSParlo::Connect() { Log::Error("QOR_PARLO:CONNECT IS NOT IMPLEMENTED"); }

void SNSParlo::SendInviteMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) {
    Log::Error("QOR_PARLO:SendInviteMessage IS NOT IMPLEMENTED");
    if (callback) callback(true, 0, "");
}

void SNSParlo::SendGameMessage(SentCallback callback, const SNS::User*, const std::string&, const Parameters&) {
    Log::Error("QOR_PARLO:SendGameMessage IS NOT IMPLEMENTED");
    if (callback) callback(true, 0, "");
}

// Slow answers

void SNSParlo::StartApiTimer() { _parloApiTimeSec = Time::real; }
double SNSParlo::StopApiTimer() { return Time::real - std::exchange(_parloApiTimeSec, {}).value_or(Time::real); }

void SNSParlo::SendServerLog(const char* apiName, double time) {
    const Json data = Json::Object().Set("parloApiName", apiName).Set("time", Text::Format("{0:0}", time));
    ServerLog::SendLog(EServerMethod::LOGS_WARNING, "PARLO_TIME", data, true);
}
