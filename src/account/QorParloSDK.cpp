/*
 * Passes the game's requests to the platform's SDK and brings the answers back to their callbacks.
 * Methods pack their arguments as JSON; Request drops them while the platform isn't ready, and
 * Invoke sends them and registers the callback under the key that the SDK returns. Answers arrive
 * at the one listener that singleton() sets up. Initialize goes round the check, since it has to
 * come before the platform is ready. The nickname is kept on the device for each member number.
 */
#include "account/QorParloSDK.h"

#include <algorithm>

#include "account/WhoPlays.h"
#include "account/platform/SNSParlo.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserProfile.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/values/Text.h"
#include "storage/Stored.h"

using ParloSDK::ParloAPI;

QorParloSDK& QorParloSDK::singleton() {
    static Ref<QorParloSDK> wrapper;  // ends with its object
    if (wrapper) return *wrapper;
    const auto object = GameObject::Create("ParloSDKListenerObject");
    object->KeepAcrossScenes();
    wrapper = object->AddComponent<QorParloSDK>();
    // Asks singleton() at each answer instead of holding the object, so answers reach the present
    // one if it has been made anew. wrapper must be set by now, or that call would create another.
    ParloSDK::SetListener([](const MaybeText& answer) { singleton()._parloSDKListener.OnParloSDKListener(answer); });
    return *wrapper;
}

// Apart from the component, so it outlives the game object.
QorParloSDK::State& QorParloSDK::Known() { return Single<State>(); }

void QorParloSDK::Invoke(ParloAPI api, const std::string& parameters, CALLBACK onResult) {
    // Fetching the listener first makes sure that it is set before the request goes out; the
    // callback is registered after, as its key comes from invoke.
    QorParlo::SDKListener& listener = singleton()._parloSDKListener;
    listener.RegistCallback(api, ParloSDK::invoke(api, parameters), std::move(onResult));
}

bool QorParloSDK::MayRequest(ParloAPI api) {
    if (SNSParlo::IsReady()) return true;
    Log::Warning(Text::Format("QorParloSDK: {0} is dropped, the platform is not initialised", api));
    return false;
}

void QorParloSDK::Request(ParloAPI api, const Json& parameters, CALLBACK onResult) {
    // A dropped request never calls onResult. One without parameters sends an empty text, not an
    // empty JSON object.
    if (MayRequest(api)) Invoke(api, parameters ? parameters.WriteCompact() : "", std::move(onResult));
}

void QorParloSDK::Initialize(CALLBACK onResult, InitializeType initType, const std::string& apiUrl,
                             const std::string& clientId, const std::string& clientSecret) {
    // Kept in Known(); the request itself carries just the start type.
    Known().apiUrl = apiUrl;
    Known().clientId = clientId;
    Known().clientSecret = clientSecret;
    const Json parameters = Json::Object().Set("start_type", initType == InitializeType::guest ? "guest" : "normal");
    Invoke(ParloAPI::INITIALIZE, parameters.WriteCompact(), std::move(onResult));
}

void QorParloSDK::AddHeartBeatListener(CALLBACK onResult) {
    // Sends nothing: it listens for answers of LOGIN under a fixed key, beside those of the logins
    // themselves.
    singleton()._parloSDKListener.RegistCallback(ParloAPI::LOGIN, QorParlo::SDKListener::PARLO_HEART_BEAT_REQ_KEY,
                                                 std::move(onResult));
}

void QorParloSDK::GetConfig(CALLBACK onResult) { Request(ParloAPI::CONFIGINFO, {}, std::move(onResult)); }

// The account

void QorParloSDK::RequestLogin(const Json& parameters, CALLBACK onResult) {
    // Current() is used only when the platform is ready; otherwise no timer starts and Request
    // drops the login.
    if (SNSParlo::IsReady()) SNSParlo::Current()->StartApiTimer();
    Request(ParloAPI::LOGIN, parameters, std::move(onResult));
}

void QorParloSDK::Login(CALLBACK onResult, ParloSDK::LoginModuleType type) {
    const auto profile = ServerModel::Instance().user_profile;
    const int age = profile ? ExtensionMethod::IntValue(profile->age) : 0;
    const Json parameters = Json::Object().Set("account_type", int(type)).Set("age", age);
    // Guest logins tell WhoPlays nothing. Neither does a login that would be dropped: its answer
    // never comes, so CHOOSES would stay without an end.
    if (type == ParloSDK::LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST || !SNSParlo::IsReady())
        return RequestLogin(parameters, std::move(onResult));

    WhoPlays::Hear(WhoPlays::EAnswer::CHOOSES);
    // WhoPlays hears the outcome before the caller does, so onResult finds it up to date.
    RequestLogin(parameters, [onResult = std::move(onResult)](const QorParlo::Model::Result& result) {
        WhoPlays::OnPlatformAnswered();
        if (!result.IsSuccess()) WhoPlays::Hear(WhoPlays::EAnswer::NO_ACCOUNT);
        if (onResult) onResult(result);
    });
}

// Sends no account type or age and, unlike Login, tells WhoPlays nothing.
void QorParloSDK::LoginWithUI(CALLBACK onResult) { RequestLogin({}, std::move(onResult)); }

void QorParloSDK::AutoLoginWithCheck(CALLBACK onResult) {
    Request(ParloAPI::AUTOLOGIN_WITH_CHECK, {}, std::move(onResult));
}

void QorParloSDK::AutoGuestLogin(CALLBACK onResult) { Request(ParloAPI::AUTO_GUEST_LOGIN, {}, std::move(onResult)); }

void QorParloSDK::Logout(CALLBACK onResult) {
    // Checked before the nickname is cleared, so a dropped logout leaves it alone. It is cleared
    // before the request because its key holds the member number, which must still be that of the
    // account being left.
    if (!MayRequest(ParloAPI::LOGOUT)) return;
    SetNICKNAME_NO(0);
    SetNICKNAME("");
    Request(ParloAPI::LOGOUT, {}, std::move(onResult));
}

void QorParloSDK::Unregister(CALLBACK onResult) { Request(ParloAPI::UNREGISTER, {}, std::move(onResult)); }

void QorParloSDK::SetCharacter(CALLBACK onResult, std::int64_t character_no, const std::string& character_name) {
    Json parameters = Json::Object().Set("character_no", character_no).Set("character_name", character_name);
    Request(ParloAPI::SETCHARACTER, parameters.Set("world_id", "").Set("api_call_yn", "Y"), std::move(onResult));
}

void QorParloSDK::SetPushInfo(CALLBACK onResult, bool isEnable) {
    Request(ParloAPI::SETPUSHINFO, Json::Object().Set("is_active", isEnable), std::move(onResult));
}

void QorParloSDK::GetPushInfo(CALLBACK onResult) { Request(ParloAPI::GETPUSHINFO, {}, std::move(onResult)); }

// {0} is the member number: member 42 has "PARLO_NICKNAME_NO42" and "PARLO_NICKNAME42". After a
// change of account the same methods read another entry.
static constexpr DeviceValue<std::int64_t> NUMBER{"PARLO_NICKNAME_NO{0}"};  // of each account
static constexpr DeviceValue<std::string> NAME{"PARLO_NICKNAME{0}"};

std::int64_t QorParloSDK::NICKNAME_NO() { return NUMBER.Of(MEMBER_NO()).Get(); }

void QorParloSDK::SetNICKNAME_NO(std::int64_t number) { NUMBER.Of(MEMBER_NO()).Set(number); }

std::string QorParloSDK::NICKNAME() { return NAME.Of(MEMBER_NO()).Get(); }
void QorParloSDK::SetNICKNAME(const std::string& name) { NAME.Of(MEMBER_NO()).Set(name); }

// The platform's services

void QorParloSDK::LaunchUI(CALLBACK onResult, ParloSDK::ParloLaunchUI type, bool hideOtherGame,
                           LaunchUIType launch_type) {
    // Request checks too, but without this a dropped SETTING call would go on to Current() below.
    if (!MayRequest(ParloAPI::LAUNCHUI)) return;
    const bool isOverlay = launch_type == LaunchUIType::launch_overlay_type;
    Json parameters = Json::Object().Set("ui_num", int(type)).Set("hide_other_game", hideOtherGame);
    parameters.Set("launch_type", isOverlay ? "launch_overlay_type" : "launch_activity_type");
    Request(ParloAPI::LAUNCHUI, parameters, std::move(onResult));

    if (type != ParloSDK::ParloLaunchUI::SETTING) return;
    // For SETTING a second callback listens under a key of its own and hands answers to SNSParlo
    // as login responses, beside onResult.
    singleton()._parloSDKListener.RegistCallback(ParloAPI::LAUNCHUI, QorParlo::SDKListener::PARLO_SETTING_REQ_KEY,
                                                 SNSParlo::Current()->Answering(&SNSParlo::OnLoginResponse));
}

void QorParloSDK::Purchase(CALLBACK onResult, const std::string& market_item_id) {
    Request(ParloAPI::PURCHASE, Json::Object().Set("item_id", market_item_id), std::move(onResult));
}

void QorParloSDK::GetMarketItemList(CALLBACK onResult) {
    Request(ParloAPI::GETMARKETITEMLIST, {}, std::move(onResult));
}

void QorParloSDK::CouponRequest(CALLBACK onResult, const std::string& coupon_id, std::int64_t nickname_no) {
    Request(ParloAPI::COUPON_REQUEST, Json::Object().Set("coupon_id", coupon_id).Set("nickname_no", nickname_no),
            std::move(onResult));
}

void QorParloSDK::SendAnalysis(CALLBACK onResult, int funnel_code, int return_code) {
    Request(ParloAPI::ANALYSIS, Json::Object().Set("funnel_code", funnel_code).Set("return_code", return_code),
            std::move(onResult));
}

// Friends and sharing

void QorParloSDK::Facebook_GetFriendList(CALLBACK onResult, const std::string& fields, const MaybeText& nextPath,
                                         int limit) {
    Log::Info("QorVXP::Facebook_GetFriendList()->");
    Json parameters = Json::Object().Set("fields", fields);
    // The limit goes out as text and is cut to a page: anything above MOST_FRIENDS_A_PAGE becomes
    // that number.
    parameters.Set("limit", Text::From(std::min(limit, MOST_FRIENDS_A_PAGE)));
    if (nextPath) parameters.Set("nextpath", *nextPath);
    Request(ParloAPI::FACEBOOK_FRIEND_LIST, parameters, std::move(onResult));
}

void QorParloSDK::Facebook_LoginWithoutParloLogin(CALLBACK onResult) {
    // No call of its own: it asks for a single friend, and onResult gets that answer.
    Facebook_GetFriendList(std::move(onResult), "id,picture,name", std::nullopt, 1);
}

void QorParloSDK::Facebook_Invite(CALLBACK onResult, const std::string& applink_key) {
    Request(ParloAPI::FACEBOOK_INVITE, Json::Object().Set("facebook_applink_key", applink_key), std::move(onResult));
}

void QorParloSDK::Facebook_GetLoginState(CALLBACK onResult) {
    Request(ParloAPI::FACEBOOK_LOGIN_STATE, {}, std::move(onResult));
}

void QorParloSDK::ShareWidhFacebook(CALLBACK onResult, ShareType share_type, const MaybeText& content_url,
                                    const MaybeText& image_path, const MaybeText& content_title,
                                    const MaybeText& content_description, const MaybeText& image_url) {
    const bool isImage = share_type == ShareType::image;
    Json parameters = Json::Object().Set("sns_type", "facebook").Set("share_type", isImage ? "image" : "url");
    const auto add = [&](const char* key, const MaybeText& value, bool isRequired) {
        // A required value that is absent goes out as null, an optional one is left out: a url
        // share given neither content_url nor image_path sends the first as null and omits the
        // second.
        if (value || isRequired) parameters.Set(key, value ? Json(*value) : Json());
    };
    add("content_url", content_url, !isImage);
    add("image_path", image_path, isImage);
    add("content_title", content_title, false);
    add("content_description", content_description, false);
    add("image_url", image_url, false);
    Request(ParloAPI::SNS_SHARE, parameters, std::move(onResult));
}

void QorParloSDK::ShareWidthGoogle(CALLBACK onResult, const std::string& content_url) {
    Json parameters = Json::Object().Set("sns_type", "google").Set("share_type", "url");
    Request(ParloAPI::SNS_SHARE, parameters.Set("content_url", content_url), std::move(onResult));
}
