// What QorVXP does for a player who has signed in with Facebook.

#include <algorithm>

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/platform/ParloUser.h"
#include "account/platform/SNSParlo.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/account/VxpPlatform.h"
#include "data/statics/Setting.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

// A Facebook account is linked twice, by its member number and by its Facebook id. With one link the second is added.
void QorVXP::LinkFacebookId(std::function<void()> callback) {
    const auto onListed = [callback = std::move(callback)](bool) {
        int links = 0;
        for (const auto& link : ServerModel::Instance().vxp_platform_list) {
            if (!link) continue;
            Log::Info("QorVXP::LinkFacebookId()->vxpPlatform:" + link->platform);
            if (link->platform == NameOf(Platform::FACEBOOK)) ++links;
        }
        Log::Info(
            Text::Format("QorVXP::LinkFacebookId()->FACEBOOK_ID : {0}, SERVER_PID : {1}", FACEBOOK_ID(), SERVER_PID()));
        const bool isTheirs = WhoPlays::Now().link == WhoPlays::ELink::SETTLED;
        if (links != 1 || FACEBOOK_ID().empty() || !isTheirs) return callback();
        Server::Instance().vxp_platform([callback](bool) { callback(); }, "FACEBOOK", FACEBOOK_ID(), VX_COUNTRY_ISO(),
                                        SERVER_PID(), false);
    };
    Server::Instance().vxp_platform_list(onListed, SERVER_PID(), "", false);
}

void QorVXP::ClearFacebookInfo() {
    FACEBOOK_ACCESS_TOKEN.clear();
    SetIsFacebookConnected(false);
    _facebookFriendsList.Clear();
}

// Signing in

void QorVXP::LoginFacebook(CALLBACK_FACEBOOK callback) {
    Log::Info(Text::Format("QorVXP::LoginFacebook()-> ACCOUNT_TYPE : {0}", ACCOUNT_TYPE()));
    if (ACCOUNT_TYPE() != AccountType::guest)
        return callback(false, ProjectExtensions::Locale("POPUP_FACEBOOK_LOGIN_FAIL_PLEASE_DISCONNECT"));
    _facebook_loginCallback = std::move(callback);
    StartRoutine(Co_LoginFacebookParlo());
}

Routine QorVXP::Co_LoginFacebookParlo() {
    if (!SNSParlo::IsReady()) co_return AnswerFacebookLogin(false);  // it would drop the request
    const auto waiting = SimpleLoading::Show();
    AnalyticsManager::SendEvent(AnalyticsManager::EventType::parlo_facebook_login_try);
    const auto isSignedIn = std::make_shared<std::optional<bool>>();
    const auto onAnswered = [isSignedIn](const QorParlo::Model::Result& result) {
        if (!isSignedIn->has_value()) *isSignedIn = singleton().OnFacebookLogin(result);
        else if (result.IsSuccess()) singleton().LeaveAccount();  // nobody waits for it any more
    };
    QorParloSDK::Login(onAnswered, ParloSDK::LoginModuleType::PARLO_LOGIN_MODULE_TYPE_FACEBOOK);

    // The time stands still while the player is on the platform's screen.
    const Ref<QorPopup> asking = PopupManager::Instance().topPopup();
    for (double waited = 0; !isSignedIn->has_value() && waited < PLATFORM_WAIT_SECONDS;) {
        co_await NextFrame();
        if (PopupManager::Instance().topPopup() == asking) waited += Time::delta;
    }
    if (isSignedIn->value_or(false) == false) {
        *isSignedIn = false;
        co_return AnswerFacebookLogin(false);
    }

    // The account can be linked without these two.
    co_await Co_WaitForPlatform(
        [this] { return IS_FINISHED_PARLO_SET_CHARACTER && IS_FINISHED_REFRESH_FACEBOOK_INFO; });
    if (!IsFacebookConnected()) {
        co_await Co_BecomeGuest();
        co_return AnswerFacebookLogin(false);
    }
    waiting.Release();
    LinkAndShowPolicy([this](bool isLinked) { AnswerFacebookLogin(isLinked); });
}

bool QorVXP::OnFacebookLogin(const QorParlo::Model::Result& result) {
    SNSParlo* provider = SNSParlo::Current();
    if (!provider || !result.IsSuccess()) return false;
    provider->status = SNS::EStatus::LOGIN;
    if (const auto* login = result.As<QorParlo::Model::ResultLogin>(); login && login->login_info) {
        SetFACEBOOK_ID(login->login_info->member_id);
        provider->SetParloUser(login->login_info);
    }
    OnCharacterSet.Add(*this, &QorVXP::OnOnCharacterSet);
    ParloAsyncSetCharacter();
    AnalyticsManager::SendEvent(AnalyticsManager::EventType::parlo_facebook_login_success);
    return true;
}

void QorVXP::AnswerFacebookLogin(bool isSuccess) {
    if (const auto callback = std::exchange(_facebook_loginCallback, nullptr)) callback(isSuccess, "");
}

// Their profile

ServerDatas::Batch QorVXP::UpdateProfile(int isVisible, bool isBatch) {
    const bool isLinked = IsFacebookConnected();
    const std::string name = ProjectExtensions::Encrypt(isLinked ? FACEBOOK_NAME() : "");
    const std::string picture = ProjectExtensions::Encrypt(isLinked ? THUMBNAIL_URL().value_or("") : "");
    return Server::Instance().userProfile_update({}, name, picture, "", isVisible, 0, "", 0, isBatch);
}

void QorVXP::CheckFacebookLogin(CALLBACK_FACEBOOK callback) {
    QorParloSDK::Facebook_GetLoginState([callback = std::move(callback)](const QorParlo::Model::Result& result) {
        const auto* state = result.IsSuccess() ? result.As<QorParlo::Model::ResultFacebookLoginState>() : nullptr;
        if (state) singleton().FACEBOOK_ACCESS_TOKEN = state->accessToken;
        if (callback) callback(state && state->isLogin == "Y", "");
        FacebookLog("GetFacebookFriendsList/0-0",
                    state ? "IsSuccess true, loginState.isLogin " + state->isLogin : "IsSuccess false");
    });
}

Routine QorVXP::Co_RefreshFacebookInfo() {
    static constexpr const char* STEP = "QorVXP::Co_RefreshFacebookInfo";
    IS_FINISHED_REFRESH_FACEBOOK_INFO = false;
    WaitForSignal checked, named;
    FacebookLog(STEP, "CheckFacebookLogin");
    CheckFacebookLogin(checked);
    co_await checked.Wait(PLATFORM_WAIT_SECONDS);

    FacebookLog(STEP, "GetFacebookId");
    GetFacebookId(named);
    co_await named.Wait();

    FacebookLog(STEP, "Done");
    MessageBroker::Publish(Message{EMessageType::AFTER_REFRESHING_FACEBOOK_INFO});
    IS_FINISHED_REFRESH_FACEBOOK_INFO = true;

    const auto isFacebook = [](const auto& link) { return link && link->platform == NameOf(Platform::FACEBOOK); };
    if (std::ranges::none_of(ServerModel::Instance().vxp_platform_list, isFacebook)) co_return;
    FacebookLog("GetFacebookFriendsList/0-2", "fb_id " + FACEBOOK_ID());
    GetFacebookFriendsList({}, std::nullopt);
}

// Who tells a player's id at Facebook; without it nobody is asked
static constexpr Setting FACEBOOK_GRAPH_URL{"facebook_graph_url", ""};

// The token leaves the device only when the game server names a graph to ask.
void QorVXP::GetFacebookId(CALLBACK_WWW callback) {
    const std::string graph = FACEBOOK_GRAPH_URL();
    const std::string url = graph + "/me?access_token=" + Http::Escape(FACEBOOK_ACCESS_TOKEN);
    if (Http::IsSecure(graph)) StartRoutine(Co_FacebookGraph(std::move(callback), url));
    else if (callback) callback(false, "there is no social graph");
}

// The address holds the token: it goes into no log.
Routine QorVXP::Co_FacebookGraph(CALLBACK_WWW callback, std::string url) {
    HttpRequest request(url);
    request.SetTimeLimit(PLATFORM_WAIT_SECONDS);
    request.Send();
    while (!request.IsDone()) co_await NextFrame();

    VellicorVXP::ResponseFacebookMe me;
    if (request.IsSuccess()) FromJson(Json::Parse(request.Text()), me);
    if (!me.id.empty()) {
        SetFACEBOOK_ID(me.id);
        SetFACEBOOK_NAME(me.name);
        const SNSParlo* provider = SNSParlo::Current();
        if (auto* user = provider ? dynamic_cast<ParloUser*>(provider->me.get()) : nullptr)
            user->SetFacebookInfo(me.name);
    }
    if (callback) callback(!me.id.empty(), request.IsSuccess() ? request.Text() : request.Error());
}
