#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/listeners/Handlers.h"
#include "engine/values/EnumNames.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/Parameters.h"

class Json;

// Holds the one provider through which the player signs in and is known to friends: SNSParlo for the publishing
// platform, StandAlone for play without any.
class SNS {
public:
    enum class EPlatform { STANDALONE, KAKAO, FACEBOOK, LINE, PARLO };
    enum class EStatus { ERROR = -2, UNREGISTERED, LOGOUT, LOGIN };
    enum class EConnectStatus { NONE, SUCCEESS, ALREADY_USED, FAIL };

    // The player or a friend.
    struct User {
        std::string id, playerId, uuid, nickname;
        std::string thumbnail;  // the address of their picture
        bool allowedMessage = false, supportedDevice = false;
        std::string kakaoTalkOS, accessToken, countryISO, carrier;
        int remainingInviteCount = 0, remainingGroupMessageCount = 0;

        virtual ~User() = default;
        std::string GetNickname() const;
        static std::string FitName(const std::string& name);  // without emoji, and cut to ten characters and "..."
        void ImportFromJSON(const Json& data);                // from its member "me"
        void DecrRemainingInviteCount(int count);
    };

    // The start's own sign-in can be answered late, while the player chooses another account.
    enum class ESignIn { NONE, OF_START, CHOSEN };

    // What comes with an event
    struct Response {
        std::optional<int> code = {};  // of an error, with its message
        std::string message = {};
        EConnectStatus connectStatus = EConnectStatus::NONE;
        ESignIn signIn = ESignIn::NONE;  // which one is answered, if any
    };

    // A provider. It answers through its events.
    class IData {
    public:
        using SentCallback = std::function<void(bool isSuccess, int code, const std::string& message)>;

        virtual ~IData() = default;

        Handlers<const Response&> OnLogin, OnConnect, OnLogout, OnError, OnChangedMessageStatus;

        std::shared_ptr<User> me;  // stays after a sign-out
        std::vector<std::shared_ptr<User>> friends, recommendedInvitableFriends;
        OrderedMap<std::string, std::shared_ptr<User>> friendsByServiceUserId;  // by the game server's player id
        EStatus status = EStatus::LOGOUT;
        bool isGuest = false;  // only StandAlone sets it; the platform's guests are told by QorVXP::ACCOUNT_TYPE
        bool isLogin() const { return status == EStatus::LOGIN; }

        virtual void Initialize() = 0;
        virtual void Login() = 0;
        virtual void LoginAsGuest() = 0;
        virtual void Connect() = 0;
        virtual void Logout() = 0;
        virtual void Clear() = 0;
        virtual void Unregister() = 0;
        virtual void SendInviteMessage(SentCallback callback, const User* profile, const std::string& templateId,
                                       const Parameters& arguments) = 0;
        virtual void SendGameMessage(SentCallback callback, const User* profile, const std::string& templateId,
                                     const Parameters& arguments) = 0;
    };

    // STANDALONE always brings a new provider, PARLO only when there is none yet.
    static void SetPlatform(EPlatform platform);
    static EPlatform platform();
    static IData* Instance();  // null until SetPlatform

    // These also answer while there is no provider.
    static const User* me() { return Instance() ? Instance()->me.get() : nullptr; }
    static bool IsLogin() { return me() != nullptr; }
    static bool isGuest() { return !Instance() || Instance()->isGuest; }
};

constexpr EnumNames NamesOf(SNS::EPlatform) { return MembersOf<SNS::EPlatform>(); }
