#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "account/SNS.h"
#include "account/WhoPlays.h"
#include "account/platform/AccountType.h"
#include "core/QORBehaviour.h"
#include "core/listeners/Handlers.h"
#include "engine/values/EnumNames.h"

namespace QorParlo::Model {
struct FacebookFriend;
struct Result;
}  // namespace QorParlo::Model
namespace ServerDatas {
struct Batch;
}

// Knows who the player is. Their identity is in the device's preferences and is read from there each time; how far the
// sign-in has come is in the one instance, which outlasts the return to the title.
//
// The title calls Init, LinkFacebookId, CheckParloGuestExist, ParloInitialize, ParloAsyncLogin and
// ParloAsyncSetCharacter, in this order. The first three always answer. The publishing platform may never do so; the
// game goes on without it.
class QorVXP : public QORBehaviour {
public:
    enum class Platform { NONE, QOR_GUEST, FACEBOOK, PARLO, PARLO_GOOGLE, PARLO_EMAIL };  // sent by name
    enum class EPolicy { NONE, SHOWED, AGREED };
    using AccountType = QorParlo::Model::AccountType;

    using CALLBACK = std::function<void(bool isSuccess, bool isNew)>;  // isNew: the server has just made the player
    using CALLBACK_FACEBOOK = std::function<void(bool isSuccess, const std::string& errorMessage)>;
    using FacebookFriends = OrderedMap<std::string, std::shared_ptr<QorParlo::Model::FacebookFriend>>;  // by their id
    using CALLBACK_FACEBOOK_CONNECT = std::function<void(bool isSuccess, const FacebookFriends& friends)>;
    using CALLBACK_WWW = std::function<void(bool isSuccess, const std::string& result)>;

    // Published through MessageBroker.
    struct MessageEvent {
        enum class EMessageType {
            ACCOUNT_LINKED,     // the account belongs to another player; with LINKING true
            GO_TO_TITLE,        // the game has to start over
            PAUSE_PROCESSING,   // a popup has to be answered first
            RESUME_PROCESSING,  // it was
        };
        enum class EParamType { LINKING };
        EMessageType MessageType;
        Parameters Param = {};
    };
    enum class EMessageType { AFTER_REFRESHING_FACEBOOK_INFO };
    struct Message {
        EMessageType MessageType;
    };

    static QorVXP& singleton();

    // Signing in (QorVXP_SignIn.cpp). Init sees that there is a SERVER_PID, and answers at once when one is stored.
    void Init(CALLBACK callback);
    void CheckParloGuestExist(std::function<void(bool isExist)> callback);  // whether a member number is known
    static void ParloInitialize();
    // Calls back as soon as the request is sent; with false only when the provider is not the platform's.
    void ParloAsyncLogin(std::function<void(bool isSent)> callback);
    static void LoginSNS();

    // Whose town an account leads to (QorVXP_PlayerId.cpp). Asking links nothing: the account that the platform has
    // signed in joins the player's town, or takes the player to its own, when they have agreed. The callback hears that
    // it is linked. On every other way the title begins anew.
    void LinkAndShowPolicy(std::function<void(bool isSuccess)> onResponse);
    // Asks what the last run has left open. The callback hears when the start can go on.
    void AskAgain(std::function<void(bool isSuccess)> onResponse);
    void GuestLoginByPolicyDeny();  // always ends in GO_TO_TITLE
    // The player goes on unchanged, and signs in as a guest: an account that the platform has signed in without linking
    // it would bring its own player at the next start.
    void LeaveAccount() { StartRoutine(Co_BecomeGuest()); }
    // Names an account of the player to the game server, if it doesn't know this device: it may have lost its id. The
    // callback hears when that is tried.
    static void NamePlayer(std::function<void(bool isSuccess)> callback);
    // The next guest on this device begins anew, and doesn't come into the player's town.
    static void FreeGuest(std::function<void(bool isSuccess)> callback);
    void SetLeavesLateAccount(bool leaves);  // for a sign-in that is answered when nobody waits for it any more

    // The platform wants a character for each account (QorVXP_PlatformCharacter.cpp).
    void ParloAsyncSetCharacter();  // waits for the sign-in
    Handlers<> OnCharacterSet;      // the platform has answered, with success or not
    void OnOnCharacterSet();        // a handler for it that ends a wait behind SimpleLoading
    void ParloInitRetry();          // signs in and registers once more, behind SimpleLoading
    static void GetAndSetCharacter(CALLBACK_FACEBOOK callback, std::int64_t member_no);
    static void AddCharacter(CALLBACK_FACEBOOK callback, std::int64_t member_no);
    static void SetCharacter(CALLBACK_FACEBOOK callback);

    // Facebook (QorVXP_FacebookLink.cpp).
    static void LinkFacebookId(std::function<void()> callback);
    void ClearFacebookInfo();
    // For a guest only. It answers when the account is linked; the message is empty unless they have another account.
    void LoginFacebook(CALLBACK_FACEBOOK callback);
    static void CheckFacebookLogin(CALLBACK_FACEBOOK callback);  // also renews FACEBOOK_ACCESS_TOKEN
    Routine Co_RefreshFacebookInfo();                            // the token, the id and the name; then the friends
    void GetFacebookId(CALLBACK_WWW callback);                   // asks the social graph who has signed in
    // Tells the game server the name and picture that others see, which are empty without an account.
    static ServerDatas::Batch UpdateProfile(int isVisible, bool isBatch);

    // Their friends there (QorVXP_FacebookFriends.cpp). Those who play become their friends at the game server too. The
    // callback is kept, and hears of every later list until another takes its place.
    void GetFacebookFriendsList(CALLBACK_FACEBOOK_CONNECT callback, const std::optional<std::string>& nextPath);
    const FacebookFriends& CachedFacebookFriendList();
    static std::string GetFacebookCachePath(const std::string& inPid);
    static void FacebookLog(const std::string& step, const std::string& content);  // to the game server
    static void ShareInvite();
    static void FacebookInvite();
    static void SendFacebookRequest(const std::string& msg);

    // QorVXP_PlayerServices.cpp
    void Logout();  // the next Init announces the guest
    static void UpdateUserAge(std::function<void(bool isSuccess)> callback, int age);

    // The accounts. Each is "" until it is known.
    static std::string SERVER_PID();  // the game server's number for the player
    static void SetSERVER_PID(std::string_view id);
    static void SetNextSERVER_PID(std::string_view id);  // for the next start; SetSERVER_PID forgets it
    static std::string QOR_GUEST_ID();
    static void SetQOR_GUEST_ID(std::string_view id);
    static std::string GenerateQorGuestID();  // always the same for one device and store
    static std::string PARLO_MEMBER_NO();
    static void SetPARLO_MEMBER_NO(std::string_view number);
    static AccountType ACCOUNT_TYPE();
    static void SetACCOUNT_TYPE(AccountType type);
    static Platform PlatformOf(AccountType type);

    static std::string FACEBOOK_ID();
    static void SetFACEBOOK_ID(std::string_view id);
    static std::string FACEBOOK_NAME();  // cut to ten characters and "..."
    static void SetFACEBOOK_NAME(std::string_view name);
    static bool IsFacebookConnected();
    static void SetIsFacebookConnected(bool isConnected);  // only false does something: it forgets the account
    static std::optional<std::string> THUMBNAIL_URL();     // the player's picture
    static void SetFACEBOOK_PICTURE(std::string_view address);

    // The device's own game service.
    void LoginSocialPlatform(std::function<void()> callback);  // no callback for a player who is signed in already
    static bool IS_GAMECETER_SIGN_IN();
    static void SetIS_GAMECETER_SIGN_IN(bool isAccepted);
    static bool IsGameCenterConnected();  // accepted, and signed in now

    // Kept for each SERVER_PID.
    static EPolicy POLICY_STATUS();
    static void SetPOLICY_STATUS(EPolicy policy) { SetPolicy(SERVER_PID(), policy); }
    static void SetPolicy(const std::string& serverPid, EPolicy policy);
    static bool IS_RESTRICTION_PARLO_USER();
    static void SetIS_RESTRICTION_PARLO_USER(bool isRestricted);

    // Where the player is.
    static std::string VX_COUNTRY_ISO();  // "US"
    static void SetVX_COUNTRY_ISO(std::string_view country);
    static std::string CDN_COUNTRY_ISO();  // chooses the content network and the time limits
    static void SetCDN_COUNTRY_ISO(std::string_view country);
    static int GLOBAL_TIME_OFFSET();  // hours from UTC
    static void SetGLOBAL_TIME_OFFSET(int hours);
    static std::string OS_LANGUAGE();                     // "KO"
    static void SetOS_LANGUAGE(std::string_view locale);  // "ko_KR" or "ko-KR"
    static std::string CDN_URL();  // where downloads come from; a server given at the start has its own
    static void SetCDN_URL(std::string_view address);

    std::string FACEBOOK_ACCESS_TOKEN;  // never stored
    bool IS_SUCCESS_PARLO_SDK = false;
    bool IS_FINISHED_PARLO_SET_CHARACTER = false;
    bool IS_FINISHED_REFRESH_FACEBOOK_INFO = false;
    bool IsParloAsyncLogin = false;  // from ParloAsyncLogin until the game server has answered it

private:
    static constexpr int LONGEST_NAME = 10;
    static constexpr float PLATFORM_WAIT_SECONDS = 15;  // the longest that a player waits for the platform
    static constexpr float GAME_SERVICE_WAIT_SECONDS = 4;
    static constexpr int FRIENDS_A_PAGE = 100;

    static void Publish(MessageEvent::EMessageType type);
    static Routine Co_WaitForPlatform(std::function<bool()> hasAnswered);

    void OnResponseVxpPlatform(bool isSuccess);
    Routine Co_ParloAcyncLogin(std::function<void(bool)> callback);
    void OnParloLoginSuccess(const SNS::Response& response);
    void OnErrorLoginSns(const SNS::Response& response);
    void DetachLoginHandlers();

    void Hear(WhoPlays::EAnswer answer);  // and ask on
    void AskWhose();
    void OnWhose(bool isSuccess, const std::string& player);
    void Link();
    void ListAccounts();
    void LinkGuest();
    void ConfirmLinkedAccount();
    void AskPolicy(std::function<void(bool isAgreed)> onAnswered);
    void AskToLink();
    void ShowLinkedPopupDiffPID();
    Routine Co_Move(bool isChosen);
    void AnswerWhoLinks(bool isLinked);
    Routine Co_BecomeGuest();
    Routine Co_Restart(std::string message, bool asGuest);  // the player reads the message first, if there is one
    void OnLateSignIn(const SNS::Response& response);

    Routine Co_ParloAsyncSetCharacter();
    void OnParloSetCharaterSuccess(bool isSuccess);
    Routine Co_WatchRetry();

    Routine Co_LoginFacebookParlo();
    bool OnFacebookLogin(const QorParlo::Model::Result& result);
    void AnswerFacebookLogin(bool isSuccess);
    static Routine Co_FacebookGraph(CALLBACK_WWW callback, std::string url);

    void OnFriendPage(const QorParlo::Model::Result& result);
    bool LoadFromLocalFacebookFriendList();  // whatever its age; false when it is missing or empty
    void SaveToLocalFacebookFriendList() const;
    void OnGetFriendListEnd(bool isSuccess);
    void UpdateFriendList();
    void AnswerWithFriends(bool isSuccess) const;
    void LogFriendCount(const char* step) const;

    CALLBACK _callback;
    std::function<void(bool)> _callbackLinked;
    std::string _accountsPlayer;  // to whom the account belongs, by the last answer; "" for nobody
    int _question = 0;            // the game server's answer counts only for the last one
    bool _isAskedAgain = false;   // the title asks
    CALLBACK_FACEBOOK _facebook_loginCallback;
    CALLBACK_FACEBOOK_CONNECT _callback_ConnectFacebook;
    bool isActivateSocial = false;
    RoutineHandle _login, _registration;                     // a new one takes the place of one that still waits
    FacebookFriends _facebookFriendsList, _arrivingFriends;  // the new list takes the old one's place when it is whole
};

constexpr EnumNames NamesOf(QorVXP::Platform) { return MembersOf<QorVXP::Platform>(); }
