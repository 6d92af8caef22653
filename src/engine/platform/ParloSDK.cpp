/*
 * Plays a publisher's platform: a numbered request with JSON parameters goes in, and a JSON answer
 * comes back to the listener in a later frame. invoke tries an outcome set by a test first, then
 * the coupon desk, then SignIn for the login requests and UsualAnswer for the rest. Their results
 * go through Reply, which adds the common members and either holds the answer or passes it to
 * Tell. The current account lives in Platform and also in a file, so that a later run can sign in
 * with it. INITIALIZE must come before a sign-in.
 */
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
constexpr int NO_STORE = 3, NO_FACEBOOK_APP = 38002;

struct Account {
    LoginModuleType module;
    std::string name;  // of a guest, the device's id

    bool IsGuest() const { return module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST; }
    bool IsFacebook() const { return module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_FACEBOOK; }

    // The game tells its server only those member numbers that fit 32 bits.
    int Number(std::string_view purpose) const {
        constexpr unsigned SMALLEST = 100'000'000, COUNT = 2'000'000'000;
        // The remainder is taken before the sum, so results run from 100,000,000 to 2,099,999,999,
        // below the int limit of 2,147,483,647. A checksum of 4,294,967,295 leaves 294,967,295 and
        // gives 394,967,295.
        return int(SMALLEST + Crypto::Crc32(Text::Format("{0} {1} {2}", purpose, module, name)) % COUNT);
    }
};

struct Platform {
    std::function<void(const std::optional<std::string>&)> listener;
    std::function<void(LoginModuleType, Chosen)> chooser;
    std::function<void(ParloLaunchUI)> pageViewer;
    std::function<std::vector<Person>(const std::string&)> people;
    std::function<void(const std::string&, std::function<void(int)>)> couponDesk;
    OrderedMap<int, Json> outcomes;                  // by request; none stays silent
    // An entry, even an empty list, means that answers to this request are held back.
    OrderedMap<int, std::vector<std::string>> late;  // answers that wait, by request
    OrderedMap<int, std::string> lastParameters;
    int requests = 0;

    bool isInitialized = false;
    // The account of this run. SetSignedIn changes it together with the file, which outlasts the
    // run.
    std::optional<Account> signedIn;
    bool wantsPushes = true;
};

Platform& ThePlatform() { return Single<Platform>(); }

// A file of its own, since the game deletes all preferences when it starts over.
std::string RememberedPath() { return Files::SaveFolder() + "/platform_account"; }

std::optional<Account> Remembered() {
    const Json stored = Json::Parse(Files::Read(RememberedPath()).value_or(""));
    // This covers both a missing file and the object without members that SetSignedIn writes at
    // sign-out.
    if (!stored.Has("name")) return std::nullopt;
    return Account{LoginModuleType(stored["module"].AsInt()), stored["name"].AsText()};
}

void SetSignedIn(const std::optional<Account>& account) {
    ThePlatform().signedIn = account;
    Json stored = Json::Object();
    // Without an account the object stays empty, and writing it is what makes Remembered forget
    // the old one.
    if (account) stored.Set("module", int(account->module)).Set("name", account->name);
    if (!Files::Write(RememberedPath(), stored.WriteCompact()))
        Log::Error("The platform's account can't be written to " + RememberedPath());
}

Json Code(int returnCode) { return Json::Object().Set("return_code", returnCode); }
std::string NewToken() { return "pretend-token-" + Crypto::ToHex(Crypto::RandomBytes(12)); }

void Reply(ParloAPI api, const std::string& requestId, const Json& members) {
    Json answer = Code(SUCCESS).Set("return_message", "").Set("api_id", int(api)).Set("request_id", requestId);
    // Set after the defaults, so a "return_code" among the members replaces SUCCESS. Members
    // without one count as a success.
    for (const auto [key, value] : members.Members()) answer.Set(key, value);
    auto& late = ThePlatform().late;
    // The answer is complete by now and its work is done; only the telling waits, until
    // AnswerAsUsual.
    if (late.Has(int(api))) late[int(api)].push_back(answer.WriteCompact());
    else Tell(answer.WriteCompact());
}

std::vector<Person> PeopleAround(const Account& account) {
    const auto& people = ThePlatform().people;
    // Only Facebook accounts have people around them, and only when a source is set. Callers must
    // expect an empty list.
    return people && account.IsFacebook() ? people(account.name) : std::vector<Person>();
}

Json FriendsOf(const Account& account) {
    Json friends = Json::Array();
    const std::vector<Person> people = PeopleAround(account);
    // The first person is the account's own, whose picture Welcome uses, so friends start at 1. An
    // empty list skips the loop.
    for (size_t i = 1; i < people.size(); ++i) {
        const Json picture =
            Json::Object().Set("is_silhouette", people[i].picture.empty()).Set("url", people[i].picture);
        friends.Add(Json::Object()
                        .Set("id", people[i].id)
                        .Set("name", people[i].name)
                        .Set("picture", Json::Object().Set("data", picture)));
    }
    return friends;
}

// Completes every successful sign-in: it stores the account first, replacing any earlier one, and
// then builds the answer that describes it.
Json Welcome(const Account& account) {
    SetSignedIn(account);
    const bool isKnownKind =
        account.IsGuest() || account.IsFacebook() || account.module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GOOGLE;
    Json info = Json::Object();
    info.Set("member_no", account.Number("member")).Set("member_id", Text::From(account.Number("id")));
    info.Set("nickname", account.IsGuest() ? "" : account.name);
    if (const auto people = PeopleAround(account); !people.empty()) info.Set("profile_img_url", people[0].picture);
    // Guest, Facebook and Google accounts report their own kind; any other is reported as the
    // platform's own.
    info.Set("account_type", int(isKnownKind ? account.module : LoginModuleType::PARLO_LOGIN_MODULE_TYPE_PARLO));
    return Code(SUCCESS).Set("login_info", info.Set("game_access_token", NewToken()));
}

// Without a module it is the platform's own sign-in screen, which lets a remembered account through.
void SignIn(std::optional<LoginModuleType> module, const std::function<void(const Json&)>& reply) {
    Platform& platform = ThePlatform();
    if (!platform.isInitialized) return reply(Code(NOT_INITIALIZED));
    // Asking for another module goes on: a signed-in guest who asks for Facebook reaches the
    // chooser, and Welcome then replaces the guest.
    if (platform.signedIn && (!module || module == platform.signedIn->module)) return reply(Code(ALREADY_LOGIN));
    // Reached without a module only when nobody is signed in, so this restores the account of an
    // earlier run without asking.
    if (const auto remembered = Remembered(); remembered && !module) return reply(Welcome(*remembered));
    // A guest needs no chooser. The device's id serves as the name, so the same device gets the
    // same guest again.
    if (module == LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GUEST) return reply(Welcome({*module, Device::UniqueId()}));
    if (!platform.chooser) return reply(Code(LOGIN_CANCELED));

    const LoginModuleType asked = module.value_or(LoginModuleType::PARLO_LOGIN_MODULE_TYPE_PARLO);
    // The chooser may answer after this function has returned, so the callback holds its own
    // copies. Until a name comes, the earlier account stays signed in, and a cancelled choice
    // leaves it so.
    platform.chooser(asked, [asked, reply](std::optional<std::string> name) {
        reply(name ? Welcome({asked, *name}) : Code(LOGIN_CANCELED));
    });
}

Json SignOut() {
    const bool wasSignedIn = ThePlatform().signedIn.has_value();
    // Done even when nobody is signed in: the answer is then NOT_LOGINED, but a remembered account
    // is still forgotten.
    SetSignedIn(std::nullopt);
    return Code(wasSignedIn ? SUCCESS : NOT_LOGINED);
}

// Of a platform without a store.
Json UsualAnswer(ParloAPI api, const Json& parameters) {
    Platform& platform = ThePlatform();
    const bool hasFacebook = platform.signedIn && platform.signedIn->IsFacebook();
    switch (api) {
        case ParloAPI::INITIALIZE:
            // The first request gets SUCCESS and later ones ALREADY_INITIALIZED. Only SignIn
            // depends on this flag; the other requests work without it.
            return Code(std::exchange(platform.isInitialized, true) ? ALREADY_INITIALIZED : SUCCESS)
                .Set("parlo_game_id", PRETEND_GAME_ID);
        case ParloAPI::CONFIGINFO: return Code(SUCCESS).Set("parlo_game_id", PRETEND_GAME_ID);
        // Looks at the file rather than at signedIn, so it can succeed before anyone has signed in
        // during this run.
        case ParloAPI::AUTOLOGIN_WITH_CHECK: return Code(Remembered() ? SUCCESS : NOT_AUTO_LOGIN);
        case ParloAPI::LOGOUT:
        case ParloAPI::UNREGISTER: return SignOut();
        case ParloAPI::SETCHARACTER:
            if (!platform.signedIn) return Code(NOT_LOGINED);
            return Code(SUCCESS)
                .Set("character_no", parameters["character_no"])
                .Set("character_name", parameters["character_name"]);
        // Falls through so that the answer carries the value just stored.
        case ParloAPI::SETPUSHINFO: platform.wantsPushes = parameters["is_active"].AsBool(); [[fallthrough]];
        case ParloAPI::GETPUSHINFO: return Code(SUCCESS).Set("is_active", platform.wantsPushes);
        case ParloAPI::LAUNCHUI:
            if (platform.pageViewer) {
                // The viewer is called inside invoke, before the caller has the request's id; the
                // answer follows in a later frame.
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
            if (!hasFacebook) return Code(NOT_LOGINED);
            return Code(SUCCESS).Set("friendList", FriendsOf(*platform.signedIn)).Set("nextpath", "");
        case ParloAPI::FACEBOOK_INVITE:
            if (!hasFacebook) return Code(NOT_LOGINED);
            if (!platform.pageViewer) return Code(FAIL);
            platform.pageViewer(ParloLaunchUI::INVITATION);
            return Code(SUCCESS);
        case ParloAPI::SNS_SHARE: return Code(NO_FACEBOOK_APP);
        case ParloAPI::PURCHASE: return Code(NO_STORE);
        // Reached only without a coupon desk, since invoke sends the request there when one is
        // set.
        case ParloAPI::COUPON_REQUEST: return Code(COUPON_UNKNOWN);
        case ParloAPI::GETMARKETITEMLIST:
        case ParloAPI::ANALYSIS: return Code(SUCCESS);
        default: return Code(FAIL);
    }
}

}  // namespace

std::string invoke(ParloAPI api, const std::string& parameters) {
    Platform& platform = ThePlatform();
    // The first request is "rq1". Every answer is posted, so the caller has this id before the
    // listener sees it.
    const std::string requestId = "rq" + Text::From(++platform.requests);
    const auto reply = [api, requestId](const Json& members) { Reply(api, requestId, members); };
    const Json given = Json::Parse(parameters);
    // Recorded before the outcome is looked up, so LastParameters also knows requests that are
    // refused or stay silent.
    platform.lastParameters.Set(int(api), parameters);

    // A set outcome replaces the work too: if INITIALIZE is answered this way from the start,
    // isInitialized stays false and sign-ins get NOT_INITIALIZED.
    if (platform.outcomes.Has(int(api))) {
        if (const Json members = platform.outcomes.Get(int(api))) reply(members);
    } else if (api == ParloAPI::COUPON_REQUEST && platform.couponDesk) {
        // The desk gets a callback with its own copy of the request's id, so it may answer at once
        // or much later.
        platform.couponDesk(given["coupon_id"].AsText(), [reply](int returnCode) { reply(Code(returnCode)); });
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
bool HasAccounts() { return bool(ThePlatform().chooser); }
bool HasPages() { return bool(ThePlatform().pageViewer); }

void SetPeople(std::function<std::vector<Person>(const std::string&)> people) {
    ThePlatform().people = std::move(people);
}

std::string FacebookIdOf(const std::string& name) {
    // The same number that Welcome gives as "member_id", so a list of people can name a Facebook
    // account by the id it will have when it signs in.
    return Text::From(Account{LoginModuleType::PARLO_LOGIN_MODULE_TYPE_FACEBOOK, name}.Number("id"));
}

void SetCouponDesk(std::function<void(const std::string&, std::function<void(int)>)> desk) {
    ThePlatform().couponDesk = std::move(desk);
}

void Refuse(ParloAPI api, int returnCode) { AnswerWith(api, Code(returnCode)); }
// Stores a Json without content, which invoke takes as no answer at all.
void StaySilent(ParloAPI api) { AnswerWith(api, Json()); }
void AnswerWith(ParloAPI api, const Json& members) { ThePlatform().outcomes.Set(int(api), members); }
void AnswerLate(ParloAPI api) { ThePlatform().late.Set(int(api), {}); }

void AnswerAsUsual(ParloAPI api) {
    ThePlatform().outcomes.Remove(int(api));
    // Held answers go out in the order they were made. Tell only posts, so no listener can change
    // the list during the loop.
    for (const std::string& answer : ThePlatform().late.Get(int(api))) Tell(answer);
    ThePlatform().late.Remove(int(api));
}

void Tell(std::optional<std::string> answer) {
    MainThread::Post([answer = std::move(answer)] {
        // The listener is looked up at delivery: one set after the request still gets the answer,
        // and without one the answer is dropped.
        if (ThePlatform().listener) ThePlatform().listener(answer);
    });
}

std::optional<std::string> LastParameters(ParloAPI api) {
    const auto& all = ThePlatform().lastParameters;
    return all.Has(int(api)) ? std::optional(all.Get(int(api))) : std::nullopt;
}

}  // namespace ParloSDK
