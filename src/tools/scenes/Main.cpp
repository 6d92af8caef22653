/*
 * A test bench for the platform SDK, game services, adverts, analytics and push messages, with a
 * button for each call. Start reads the settings from a JSON file in the save folder, builds the
 * groups of buttons and begins to listen for push messages. A press runs a request, and its answer
 * comes back through a callback that writes to the screen. Actions that depend on settings ask Has
 * first, which names the missing ones. The advert actions also build on each other: a request has
 * to come before a show.
 */
#include "tools/scenes/Main.h"

#include "account/QorParloSDK.h"
#include "core/logging/Secrets.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/GameServices.h"
#include "engine/platform/Notifications.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

COMPONENT(Main);

using ParloSDK::ParloAPI;
using QorParlo::Model::Response;
using QorParlo::Model::Result;

static constexpr const char* SETTINGS_FILE = "sdk_bench.json";

// Has looks settings up by these names, so a renamed field needs the same change in the calls of
// Has.
void Main::Settings::Describe(Fields& field) {
    FIELDS(field, api_url, client_id, client_secret, adx_app_id, adx_video_unit, adx_page_unit, test_devices);
}

void Main::Start() {
    // Without the file the settings keep their defaults and the buttons are still built; Has then
    // tells what is lacking.
    if (const auto text = Files::Read(Files::SaveFolder() + "/" + SETTINGS_FILE))
        FromJson(Json::Parse(*text), _settings);
    CreateGroups();
    ListenToPush();
}

void Main::CreateGroups() {
    // These four helpers turn a call into the action of a button. The parameters are kept as a
    // bare pointer, so pass string literals, which live as long as the program.
    const auto invokes = [this](ParloAPI api, const char* parameters = "") {
        return [this, api, parameters] { Invoke(api, parameters); };
    };
    // Takes a member function without arguments, for actions that need more than one fixed call.
    const auto runs = [this](void (Main::*action)()) { return [this, action] { (this->*action)(); }; };
    // The request runs at the press, and its answer comes through a callback that is bound to this
    // object by WhileThere.
    const auto asks = [this](void (*request)(QorParloSDK::CALLBACK_REST)) {
        return [this, request] {
            request(WhileThere(
                *this, [this](bool isSuccess, const Response& response) { WriteResult_REST(isSuccess, response); }));
        };
    };
    // The details are captured by copy, since the braces at the call make a temporary that is gone
    // before the first press. The event name is a bare pointer and has to outlive the button.
    const auto reports = [this](const char* event, const Analytics::Details& details = {}) {
        return [this, event, details] { Report(event, details); };
    };

    // Each group gets its buttons before it is handed to CreateGroup.
    GroupInfo parlo("Parlo");
    parlo.AddButton("INITIALIZE_NORMAL", runs(&Main::InitializeParlo));
    parlo.AddButton("LOGIN_GUEST", invokes(ParloAPI::LOGIN, R"({"account_type":0})"));
    parlo.AddButton("SET_CHARACTER", runs(&Main::SetCharacter));
    parlo.AddButton("LOGOUT", invokes(ParloAPI::LOGOUT));
    parlo.AddButton("AUTOLOGIN_WITH_CHECK", runs(&Main::AutoLoginWithCheck));
    // The LOGIN buttons share one API and differ in the account_type they send; this one sends no
    // parameters.
    parlo.AddButton("LOGIN_UI", invokes(ParloAPI::LOGIN));
    parlo.AddButton("LOGIN_PARLO", invokes(ParloAPI::LOGIN, R"({"account_type":1})"));
    parlo.AddButton("LOGIN_GOOGLE", invokes(ParloAPI::LOGIN, R"({"account_type":9})"));
    parlo.AddButton("LOGIN_FACEBOOK", invokes(ParloAPI::LOGIN, R"({"account_type":2})"));
    parlo.AddButton("UNREGISTER", invokes(ParloAPI::UNREGISTER));
    CreateGroup(parlo);

    GroupInfo server("REST_API");
    server.AddButton("GET_SERVER_ACCESS_TOKEN", asks(QorParloSDK::GetServerAccessToken_REST));
    server.AddButton("GET_CHARACTER", asks(QorParloSDK::GetCharacter_REST));
    server.AddButton("GET_FRIEND_LIST", asks(QorParloSDK::GetFriendList_REST));
    server.AddButton("GET_RECOMMENDED_LIST", asks(QorParloSDK::GetRecommendedList_REST));
    CreateGroup(server);

    GroupInfo games("GameCenter");
    games.AddButton("Init", runs(&Main::GameCenterInit));
    games.AddButton("Login", runs(&Main::GameCenterLogin));
    CreateGroup(games);

    GroupInfo adverts("ADX");
    adverts.AddButton("INITIALIZE", runs(&Main::InitializeAdx));
    adverts.AddButton("RequestRewardedVideo", runs(&Main::RequestRewardedVideo));
    adverts.AddButton("ShowRewardVideo", runs(&Main::ShowRewardVideo));
    adverts.AddButton("RequestInterstitial", runs(&Main::RequestInterstitial));
    adverts.AddButton("ShowInterstitial", runs(&Main::ShowInterstitial));
    CreateGroup(adverts);

    using namespace Analytics;
    GroupInfo analytics("Analytics");
    analytics.AddButton("Init Analytics", runs(&Main::OnInitFirebaseAnalytics));
    analytics.AddButton("login", reports(EventLogin, {{ParameterSignUpMethod, "GUEST"}}));
    analytics.AddButton("sign_up", reports(EventSignUp, {{ParameterSignUpMethod, "FACEBOOK"}}));
    analytics.AddButton(
        "earn_virtual_currency",
        reports(EventEarnVirtualCurrency, {{ParameterVirtualCurrencyName, "CASH"}, {ParameterValue, "1"}}));
    analytics.AddButton("spend_virtual_currency",
                        reports(EventSpendVirtualCurrency, {{ParameterItemName, "ITEM_1"}, {ParameterValue, "1"}}));
    analytics.AddButton("tutorial_begin", reports(EventTutorialBegin));
    analytics.AddButton("tutorial_complete", reports(EventTutorialComplete));
    // Not made with reports, which would fix the level when the button is built. This one reads it
    // at each press.
    analytics.AddButton("level_up", runs(&Main::ReportLevelUp));
    CreateGroup(analytics);
}

// Tells whether all the named settings are filled in. If not, one line lists every missing name,
// so an action can simply return on false.
bool Main::Has(std::initializer_list<const char*> settings) {
    const Json known = ToJson(_settings);
    std::vector<std::string> missing;
    // A text is missing when empty, a list when it has fewer than three entries: two test_devices
    // are reported, three pass. Callers may thus take the last entry of a list without a check of
    // their own.
    for (const char* setting : settings)
        if (const Json value = known[setting]; value.IsArray() ? value.Count() < 3 : value.View().empty())
            missing.push_back(setting);
    if (!missing.empty())
        WriteOutputText(
            Text::Format("{0}/{1} lacks {2}", Files::SaveFolder(), SETTINGS_FILE, Text::Join(missing, ", ")));
    return missing.empty();
}

// Answers. Their texts have no secrets.

void Main::WriteResult(const Result& result) {
    // Masked once, before the text goes to both the log and the screen.
    const std::string text = Secrets::Mask(result.ToString());
    Log::Info(Text::Format("Main::WriteResult : {0}", text));
    WriteOutputText(text);
}

// The callback that the SDK calls take for their answers; it ends in WriteResult and is bound to
// this object.
std::function<void(const Result&)> Main::ResultWriter() {
    return WhileThere(*this, [this](const Result& result) { WriteResult(result); });
}

// The success flag isn't shown by itself; the masked response is written whether the request
// succeeded or not, and to the screen alone.
void Main::WriteResult_REST(bool, const Response& response) { WriteOutputText(Secrets::Mask(response.ToString())); }

void Main::WriteAndLog(const std::string& text) {
    // The text goes out unchanged. Answers of the SDK belong in WriteResult, which masks them.
    Log::Info(text);
    WriteOutputText(text);
}

// The platform

void Main::Invoke(ParloAPI api, const std::string& parameters) {
    // The call comes first because it returns the id under which the callback is registered. The
    // API and this id together tell which request an answer belongs to.
    const std::string requestId = ParloSDK::invoke(api, parameters);
    QorParloSDK::singleton()._parloSDKListener.RegistCallback(api, requestId, ResultWriter());
}

void Main::InitializeParlo() {
    // All three are checked together, so one press names everything that is lacking.
    if (!Has({"api_url", "client_id", "client_secret"})) return;
    QorParloSDK::Initialize(ResultWriter(), QorParloSDK::InitializeType::normal, _settings.api_url, _settings.client_id,
                            _settings.client_secret);
}

void Main::AutoLoginWithCheck() { QorParloSDK::AutoLoginWithCheck(ResultWriter()); }

void Main::SetCharacter() {
    const std::int64_t number = QorParloSDK::NICKNAME_NO();
    // Number 0 means there is no character to set. The SDK isn't called then, and a made-up result
    // with code -1 and the text "NICKNAME_NO :0" takes the same way to the screen as a real
    // answer.
    if (number == 0) {
        Result missing;
        missing.return_code = -1;
        missing.return_message = "NICKNAME_NO :" + Text::From(number);
        return WriteResult(missing);
    }
    const std::string name = QorParloSDK::NICKNAME();
    Log::Info(
        Text::Format("Main::SetCharacter()->QorParloSDK.NICKNAME : {0}, QorParloSDK.NICKNAME_NO : {1}", name, number));
    Json character = Json::Object().Set("character_no", number).Set("character_name", name);
    // Written as compact JSON, the form in which Invoke passes parameters on.
    Invoke(ParloAPI::SETCHARACTER, character.Set("world_id", "").Set("api_call_yn", "N").WriteCompact());
}

// Game services

void Main::GameCenterInit() {
    GameServices::Activate({.email = true, .serverAuthCode = true, .idToken = true});
    WriteOutputText("GameCenterInit");
}

void Main::GameCenterLogin() {
    WriteOutputText("GameCenterLogin");
    // The answer arrives later, so the line above stands on the screen until then.
    GameServices::SignIn(WhileThere(*this, [this](bool signedIn, const std::string& playerId) {
        WriteAndLog(Text::Format("QorVXP::SetButtonStatus()-> arg1 : {0}, arg2 : {1}", signedIn, playerId));
    }));
}

// Adverts

void Main::InitializeAdx() {
    if (!Has({"adx_app_id"})) return;
    WriteOutputText("Initialize");
    // RequestRewardedVideo and ShowRewardVideo return without a word until this answer has come.
    Adverts::Initialize(WhileThere(*this, [this](bool) { _hasVideos = true; }));
}

void Main::RequestRewardedVideo() {
    // The flag is tested first, so before the initialization not even missing settings are
    // reported.
    if (!_hasVideos || !Has({"adx_video_unit", "test_devices"})) return;
    const Adverts::Request request{.unitId = _settings.adx_video_unit,
                                   .maxContentRating = "T",
                                   .isChildDirected = true,
                                   .testDevices = {_settings.test_devices.back()}};
    const auto onLoaded = WhileThere(*this, [this](bool loaded) {
        if (loaded) WriteOutputText("HandleRewardBasedVideoLoaded event received : " + Adverts::NetworkName());
        else WriteOutputText("HandleRewardBasedVideoFailedToLoad event received with message: no advert");
    });
    // onLoaded writes a line of its own when the advert is there or has failed.
    Adverts::Load(Adverts::EKind::VIDEO, request, onLoaded);
    WriteOutputText("RequestRewardedVideo  " + _settings.adx_video_unit);
}

void Main::ShowRewardVideo() {
    if (!_hasVideos) return;
    // Asked at each press. A video that isn't ready yet gives "loading" and no show, and the
    // button can be pressed again.
    const bool isLoaded = Adverts::IsLoaded(Adverts::EKind::VIDEO);
    WriteOutputText(isLoaded ? "ShowRewardVideo show" : "ShowRewardVideo loading");
    if (!isLoaded) return;
    Adverts::Show(Adverts::EKind::VIDEO, WhileThere(*this, [this](Adverts::EEvent event) { OnVideoEvent(event); }));
}

// The device's adverts give no amount; what they are worth is the game's own matter.
void Main::OnVideoEvent(Adverts::EEvent event) {
    using enum Adverts::EEvent;
    // An event without a case here writes nothing.
    switch (event) {
        case OPENED: return WriteOutputText("HandleRewardBasedVideoOpened event received");
        case STARTED: return WriteOutputText("HandleRewardBasedVideoStarted event received");
        case REWARDED: return WriteOutputText("HandleRewardBasedVideoRewarded event received for 1 reward");
        case LEFT_APPLICATION: return WriteOutputText("HandleRewardBasedVideoLeftApplication event received");
        case CLOSED: return WriteOutputText("HandleRewardBasedVideoClosed event received");
    }
}

void Main::RequestInterstitial() {
    // Unlike the video, a page doesn't wait for _hasVideos.
    if (!Has({"adx_page_unit", "test_devices"})) return;
    // The page of an earlier request is given up before a new one is loaded. The first request has
    // none to discard.
    if (_hasInterstitial) Adverts::Discard(Adverts::EKind::PAGE);
    // Raised at the request, not when the page has loaded, so ShowInterstitial answers "loading"
    // in between.
    _hasInterstitial = true;
    const Adverts::Request request{
        .unitId = _settings.adx_page_unit, .maxContentRating = "", .testDevices = _settings.test_devices};
    const auto onLoaded =
        WhileThere(*this, [this](bool loaded) { WriteInterstitial(loaded ? "OnAdLoaded" : "OnAdFailedToLoad"); });
    Adverts::Load(Adverts::EKind::PAGE, request, onLoaded);
    WriteOutputText("RequestInterstitial  " + _settings.adx_page_unit);
}

void Main::ShowInterstitial() {
    // Before the first request there is nothing to ask about, and the press does nothing.
    if (!_hasInterstitial) return;
    const bool isLoaded = Adverts::IsLoaded(Adverts::EKind::PAGE);
    WriteOutputText(isLoaded ? "ShowInterstitial show" : "ShowInterstitial loading");
    if (!isLoaded) return;
    Adverts::Show(Adverts::EKind::PAGE,
                  WhileThere(*this, [this](Adverts::EEvent event) { OnInterstitialEvent(event); }));
}

void Main::OnInterstitialEvent(Adverts::EEvent event) {
    using enum Adverts::EEvent;
    // STARTED and REWARDED, which OnVideoEvent writes, are passed over for pages.
    if (event == OPENED) WriteInterstitial("OnAdOpening");
    else if (event == LEFT_APPLICATION) WriteInterstitial("OnAdLeavingApplication");
    else if (event == CLOSED) WriteInterstitial("OnAdClosed");
}

void Main::WriteInterstitial(const char* event) {
    // A loaded page gives "interstitial.OnAdLoaded", then the unit and the name of the network.
    WriteOutputText(Text::Format("interstitial.{0} {1} {2}", event, _settings.adx_page_unit, Adverts::NetworkName()));
}

// Analytics and push messages

static bool IsAvailable(Analytics::EStatus status) {
    // Besides answering, this logs any other status as an error, so callers needn't do it.
    if (status == Analytics::EStatus::Available) return true;
    Log::Error(Text::Format("Could not resolve all Firebase dependencies: {0}", status));
    return false;
}

void Main::OnInitFirebaseAnalytics() {
    // Holds a Ref instead of using WhileThere: a bad status is logged even if this object is gone
    // by then, and just the screen needs it.
    Analytics::CheckDependencies([self = Ref(this)](Analytics::EStatus status) {
        IsAvailable(status);
        if (self) self->WriteOutputText(Text::Format("dependencyStatus : {0}", status));
    });
}

void Main::Report(const char* event, const Analytics::Details& details) {
    // Written before the report, so the screen shows the press without waiting for an answer.
    WriteOutputText(event);
    Analytics::Report(event, details);
}

// The level is raised after it is read: at 3 this press reports "3" and the next one "4".
void Main::ReportLevelUp() { Report(Analytics::EventLevelUp, {{Analytics::ParameterLevel, Text::From(level++)}}); }

// Whoever has the token can write to this device, so the log gets only its end.
void Main::ListenToPush() {
    // Static, like TOKEN, so the callback can use both without capturing them.
    static constexpr size_t SHOWN = 4;
    static constexpr const char* TOKEN = "Received Registration Token: {0}";
    // The token is logged even when this object is gone; self is tested for the screen alone.
    const auto onToken = [self = Ref(this)](const std::string& token) {
        // A token of 12 characters is cut at 8 and shows its last four. One of up to 8 would give
        // away half or more, so it is cut at its own end and leaves just "***".
        const size_t hidden = token.size() > 2 * SHOWN ? token.size() - SHOWN : token.size();
        Log::Info(Text::Format(TOKEN, "***" + token.substr(hidden)));
        if (self) self->WriteOutputText(Text::Format(TOKEN, token));
    };
    const auto onMessage = WhileThere(
        *this, [this](const std::string& sender) { WriteOutputText("OnReceived a new message from: " + sender); });
    // Both callbacks are copied into this one, as the check may answer after this method has
    // returned.
    Analytics::CheckDependencies([=](Analytics::EStatus status) {
        Log::Info(Text::Format("QorFcmInit::Prepare()->dependencyStatus:{0}", status));
        // Listening starts when the dependencies are available; otherwise IsAvailable has logged
        // the reason and no callback is registered.
        if (IsAvailable(status)) Notifications::ListenToPush(onToken, onMessage);
    });
}
