#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/EnumNames.h"
#include "engine/values/Json.h"

// Stands in for the SDK of Parlo, the publishing platform; nothing leaves the machine. A request gets an id at once,
// and its answer, a JSON text with that id, comes to the listener in a later frame.
//
// A guest's member number is made from the device's id, that of any other account from its kind and name, so it is the
// same on every device. Whoever has signed in is signed in again at the next start, unless they have signed out.
namespace ParloSDK {

enum class ParloAPI {
    INITIALIZE = 0,
    LOGIN = 1,
    LOGOUT = 2,
    UNREGISTER = 3,
    LAUNCHUI = 4,
    PURCHASE = 5,
    CONFIGINFO = 6,
    SETCHARACTER = 7,
    GETPUSHINFO = 8,
    SETPUSHINFO = 9,
    ANALYSIS = 14,
    GETMARKETITEMLIST = 15,
    AUTO_GUEST_LOGIN = 16,
    SNS_SHARE = 20,
    FACEBOOK_FRIEND_LIST = 23,
    FACEBOOK_INVITE = 24,
    FACEBOOK_LOGIN_STATE = 25,
    AUTOLOGIN_WITH_CHECK = 29,
    COUPON_REQUEST = 107,
};

enum class LoginModuleType {
    PARLO_LOGIN_MODULE_TYPE_GUEST = 0,
    PARLO_LOGIN_MODULE_TYPE_PARLO = 1,
    PARLO_LOGIN_MODULE_TYPE_FACEBOOK = 2,
    PARLO_LOGIN_MODULE_TYPE_NAVER = 6,
    PARLO_LOGIN_MODULE_TYPE_GOOGLE = 9,
    PARLO_LOGIN_MODULE_TYPE_EMAIL = 10,
    PARLO_LOGIN_MODULE_TYPE_REFRESH_TOKEN = 11,
    PARLO_LOGIN_MODULE_TYPE_JOIN = 12,
};

// The platform's pages. The invitation of Facebook friends has no number there: it is a request of its own.
enum class ParloLaunchUI { INVITATION = 0, SETTING = 4, INQUIRY = 5, REGISTER = 11, PARLO_COMMUNITY = 200 };

// Values of "return_code".
inline constexpr int SUCCESS = 0;
inline constexpr int FAIL = -1;
inline constexpr int NETWORK_CONNECT_ERROR = 39001;
inline constexpr int MISSING_PARAMETER = 39002;
inline constexpr int LOGIN_CANCELED = 39003;
inline constexpr int MAINTENANCE_ERROR = 39004;
inline constexpr int NOT_INITIALIZED = 39005;
inline constexpr int NOT_LOGINED = 39006;
inline constexpr int ALREADY_INITIALIZED = 39007;
inline constexpr int ALREADY_LOGIN = 39008;
inline constexpr int BLOCKED = 39009;
inline constexpr int NOT_AUTO_LOGIN = 39015;
inline constexpr int COUPON_USED = 50007;
inline constexpr int COUPON_EXPIRED = 50008;
inline constexpr int COUPON_UNKNOWN = 50014;

void SetListener(std::function<void(const std::optional<std::string>& answer)> listener);
std::string invoke(ParloAPI api, const std::string& parameters = "");
int getAutologinStatus();  // 1 when a sign-in needs no word from the player, else 0

// The screen on which the player chooses an account. It answers with the account's name, or with none when they cancel;
// without a chooser they always cancel.
using Chosen = std::function<void(std::optional<std::string> name)>;
void SetAccountChooser(std::function<void(LoginModuleType module, Chosen chosen)> chooser);
// Without a viewer the platform's other pages can't be reached.
void SetPageViewer(std::function<void(ParloLaunchUI page)> viewer);
bool HasAccounts();  // whether there is a chooser
bool HasPages();

// Who is at Facebook, by the name that an account is chosen with: the account itself, then its friends. Without it an
// account has no picture and no friends.
struct Person {
    std::string id, name, picture;  // the picture's address
};
void SetPeople(std::function<std::vector<Person>(const std::string& name)> people);
std::string FacebookIdOf(const std::string& name);  // of an account that can be chosen

// Redeems a coupon, and answers with a "return_code" when it likes. Without it no coupon is known.
void SetCouponDesk(std::function<void(const std::string& coupon, std::function<void(int returnCode)> answer)> desk);

// Other outcomes, for tests and for builds without the platform. Each holds until the next one for that request.
void Refuse(ParloAPI api, int returnCode);
void StaySilent(ParloAPI api);
void AnswerWith(ParloAPI api, const Json& members);  // "api_id" and "request_id" are filled in
void AnswerLate(ParloAPI api);                       // with the next AnswerAsUsual
void AnswerAsUsual(ParloAPI api);
void Tell(std::optional<std::string> answer);             // delivers an unsolicited answer
std::optional<std::string> LastParameters(ParloAPI api);  // none when it was never invoked

constexpr EnumNames NamesOf(ParloAPI) { return MembersBetween<ParloAPI::INITIALIZE, ParloAPI::COUPON_REQUEST>(); }

}  // namespace ParloSDK
