#include "engine/platform/ParloSDK.h"

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Single.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Text.h"

namespace ParloSDK {

namespace {

constexpr const char* PRETEND_GAME_ID = "SWEET_KITCHEN";
constexpr int NO_STORE = 3, NO_FACEBOOK_APP = 38002, UNKNOWN_COUPON = 50014;

struct Account {
    LoginModuleType module;
    std::string name;  // of a guest, the device's id

    bool IsGuest() const { return module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST; }
    bool IsFacebook() const { return module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_FACEBOOK; }

    // The game tells its server only those member numbers that fit 32 bits.
    int Number(std::string_view purpose) const {
        constexpr unsigned SMALLEST = 100'000'000, COUNT = 2'000'000'000;
        return int(SMALLEST + Crypto::Crc32(Text::Format("{0} {1} {2}", purpose, module, name)) % COUNT);
    }
};

struct Platform {
    std::function<void(const std::optional<std::string>&)> listener;
    std::function<void(LoginModuleType, Chosen)> chooser;
    std::function<void(ParloLaunchUI)> pageViewer;
    OrderedMap<int, Json> outcomes;  // by request; none stays silent
    OrderedMap<int, std::string> lastParameters;
    int requests = 0;

    bool isInitialized = false;
    std::optional<Account> signedIn;
    bool wantsPushes = true;
};

Platform& ThePlatform() { return Single<Platform>(); }

// A file of its own, since the game deletes all preferences when it starts over.
std::string RememberedPath() { return Files::SaveFolder() + "/platform_account"; }

std::optional<Account> Remembered() {
    const Json stored = Json::Parse(Files::Read(RememberedPath()).value_or(""));
    if (!stored.Has("name")) return std::nullopt;
    return Account{LoginModuleType(stored["module"].AsInt()), stored["name"].AsText()};
}

void SetSignedIn(const std::optional<Account>& account) {
    ThePlatform().signedIn = account;
    Json stored = Json::Object();
    if (account) stored.Set("module", int(account->module)).Set("name", account->name);
    if (!Files::Write(RememberedPath(), stored.WriteCompact()))
        Log::Error("The platform's account can't be written to " + RememberedPath());
}

Json Code(int returnCode) { return Json::Object().Set("return_code", returnCode); }
std::string NewToken() { return "pretend-token-" + Crypto::ToHex(Crypto::RandomBytes(12)); }

void Reply(ParloAPI api, const std::string& requestId, const Json& members) {
    Json answer = Code(SUCCESS).Set("return_message", "").Set("api_id", int(api)).Set("request_id", requestId);
    for (const auto [key, value] : members.Members()) answer.Set(key, value);
    Tell(answer.WriteCompact());
}

Json Welcome(const Account& account) {
    SetSignedIn(account);
    const bool isKnownKind =
        account.IsGuest() || account.IsFacebook() || account.module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GOOGLE;
    Json info = Json::Object();
    info.Set("member_no", account.Number("member")).Set("member_id", Text::From(account.Number("id")));
    info.Set("nickname", account.IsGuest() ? "" : account.name);
    info.Set("account_type", int(isKnownKind ? account.module : LoginModuleType::PARLO_LOGIN_MODULE_TYPE_PARLO));
    return Code(SUCCESS).Set("login_info", info.Set("game_access_token", NewToken()));
}

// Without a module it is the platform's own sign-in screen, which lets a remembered account through.
void SignIn(std::optional<LoginModuleType> module, const std::function<void(const Json&)>& reply) {
    Platform& platform = ThePlatform();
    if (!platform.isInitialized) return reply(Code(NOT_INITIALIZED));
    if (platform.signedIn && (!module || module == platform.signedIn->module)) return reply(Code(ALREADY_LOGIN));
    if (const auto remembered = Remembered(); remembered && !module) return reply(Welcome(*remembered));
    if (module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST) return reply(Welcome({*module, Device::UniqueId()}));
    if (!platform.chooser) return reply(Code(LOGIN_CANCELED));

    const LoginModuleType asked = module.value_or(LoginModuleType::PARLO_LOGIN_MODULE_TYPE_PARLO);
    platform.chooser(asked, [asked, reply](std::optional<std::string> name) {
        reply(name ? Welcome({asked, *name}) : Code(LOGIN_CANCELED));
    });
}

Json SignOut() {
    const bool wasSignedIn = ThePlatform().signedIn.has_value();
    SetSignedIn(std::nullopt);
    return Code(wasSignedIn ? SUCCESS : NOT_LOGINED);
}

// Of a platform without pages, store, coupons or friends.
Json UsualAnswer(ParloAPI api, const Json& parameters) {
    Platform& platform = ThePlatform();
    const bool hasFacebook = platform.signedIn && platform.signedIn->IsFacebook();
    switch (api) {
        case ParloAPI::INITIALIZE:
            return Code(std::exchange(platform.isInitialized, true) ? ALREADY_INITIALIZED : SUCCESS)
                .Set("parlo_game_id", PRETEND_GAME_ID);
        case ParloAPI::CONFIGINFO: return Code(SUCCESS).Set("parlo_game_id", PRETEND_GAME_ID);
        case ParloAPI::AUTOLOGIN_WITH_CHECK: return Code(Remembered() ? SUCCESS : NOT_AUTO_LOGIN);
        case ParloAPI::LOGOUT:
        case ParloAPI::UNREGISTER: return SignOut();
        case ParloAPI::SETCHARACTER:
            if (!platform.signedIn) return Code(NOT_LOGINED);
            return Code(SUCCESS)
                .Set("character_no", parameters["character_no"])
                .Set("character_name", parameters["character_name"]);
        case ParloAPI::SETPUSHINFO: platform.wantsPushes = parameters["is_active"].AsBool(); [[fallthrough]];
        case ParloAPI::GETPUSHINFO: return Code(SUCCESS).Set("is_active", platform.wantsPushes);
        case ParloAPI::LAUNCHUI:
            if (platform.pageViewer) {
                platform.pageViewer(ParloLaunchUI(parameters["ui_num"].AsInt()));
                return Code(SUCCESS).Set("ui_num", parameters["ui_num"]);
            }
            Log::Warning("The platform's page " + parameters["ui_num"].AsText() + " can't be opened here");
            return Code(NETWORK_CONNECT_ERROR).Set("ui_num", parameters["ui_num"]);
        case ParloAPI::FACEBOOK_LOGIN_STATE:
            return Code(SUCCESS)
                .Set("isLogin", hasFacebook ? "Y" : "N")
                .Set("accessToken", hasFacebook ? NewToken() : "");
        case ParloAPI::FACEBOOK_FRIEND_LIST:
            return hasFacebook ? Code(SUCCESS).Set("friendList", Json::Array()) : Code(NOT_LOGINED);
        case ParloAPI::SNS_SHARE: return Code(NO_FACEBOOK_APP);
        case ParloAPI::PURCHASE: return Code(NO_STORE);
        case ParloAPI::COUPON_REQUEST: return Code(UNKNOWN_COUPON);
        case ParloAPI::GETMARKETITEMLIST:
        case ParloAPI::ANALYSIS: return Code(SUCCESS);
        default: return Code(FAIL);
    }
}

}  // namespace

std::string invoke(ParloAPI api, const std::string& parameters) {
    Platform& platform = ThePlatform();
    const std::string requestId = "rq" + Text::From(++platform.requests);
    const auto reply = [api, requestId](const Json& members) { Reply(api, requestId, members); };
    const Json given = Json::Parse(parameters);
    platform.lastParameters.Set(int(api), parameters);

    if (platform.outcomes.Has(int(api))) {
        if (const Json members = platform.outcomes.Get(int(api))) reply(members);
    } else if (api == ParloAPI::AUTO_GUEST_LOGIN) SignIn(LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST, reply);
    else if (api != ParloAPI::LOGIN) reply(UsualAnswer(api, given));
    else if (given.Has("account_type")) SignIn(LoginModuleType(given["account_type"].AsInt()), reply);
    else SignIn(std::nullopt, reply);
    return requestId;
}

int getAutologinStatus() { return Remembered() ? 1 : 0; }

void SetListener(std::function<void(const std::optional<std::string>&)> listener) {
    ThePlatform().listener = std::move(listener);
}

void SetAccountChooser(std::function<void(LoginModuleType, Chosen)> chooser) {
    ThePlatform().chooser = std::move(chooser);
}

void SetPageViewer(std::function<void(ParloLaunchUI)> viewer) { ThePlatform().pageViewer = std::move(viewer); }

void Refuse(ParloAPI api, int returnCode) { AnswerWith(api, Code(returnCode)); }
void StaySilent(ParloAPI api) { AnswerWith(api, Json()); }
void AnswerWith(ParloAPI api, const Json& members) { ThePlatform().outcomes.Set(int(api), members); }
void AnswerAsUsual(ParloAPI api) { ThePlatform().outcomes.Remove(int(api)); }

void Tell(std::optional<std::string> answer) {
    MainThread::Post([answer = std::move(answer)] {
        if (ThePlatform().listener) ThePlatform().listener(answer);
    });
}

std::optional<std::string> LastParameters(ParloAPI api) {
    const auto& all = ThePlatform().lastParameters;
    return all.Has(int(api)) ? std::optional(all.Get(int(api))) : std::nullopt;
}

}  // namespace ParloSDK
