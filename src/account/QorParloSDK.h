#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "account/platform/Response.h"
#include "account/platform/SDKListener.h"
#include "core/QORBehaviour.h"

// The game's one way to Parlo, the publishing platform: its SDK, its server, and what both have told.
//
// An answer comes in a later frame, or never. Only Initialize and AddHeartBeatListener work before the platform's
// provider (SNSParlo) is initialised; any other request to the SDK is dropped then, and its callback is never called.
class QorParloSDK : public QORBehaviour {
public:
    using CALLBACK = QorParlo::SDKListener::Callback;
    using CALLBACK_REST = std::function<void(bool isSuccess, const QorParlo::Model::Response& response)>;
    using MaybeText = std::optional<std::string>;

    enum class InitializeType { normal, guest };
    enum class LaunchUIType { launch_activity_type, launch_overlay_type };
    enum class ShareType { url, image };

    static QorParloSDK& singleton();
    QorParlo::SDKListener _parloSDKListener;

    // The address and the credentials are for the calls to the platform's server.
    static void Initialize(CALLBACK onResult, InitializeType initType, const std::string& apiUrl = "",
                           const std::string& clientId = "", const std::string& clientSecret = "");
    static void AddHeartBeatListener(CALLBACK onResult);  // hears once that the platform has signed the player out
    static void GetConfig(CALLBACK onResult);

    // The account.
    static void Login(CALLBACK onResult, ParloSDK::LoginModuleType type);
    static void LoginWithUI(CALLBACK onResult);
    static void AutoLoginWithCheck(CALLBACK onResult);
    static void AutoGuestLogin(CALLBACK onResult);
    static void Logout(CALLBACK onResult);  // forgets the member's character
    static void Unregister(CALLBACK onResult);
    static void SetCharacter(CALLBACK onResult, std::int64_t character_no, const std::string& character_name);
    static void SetPushInfo(CALLBACK onResult, bool isEnable);
    static void GetPushInfo(CALLBACK onResult);

    // The platform's services.
    static void LaunchUI(CALLBACK onResult, ParloSDK::ParloLaunchUI type, bool hideOtherGame, LaunchUIType launch_type);
    static void Purchase(CALLBACK onResult, const std::string& market_item_id);
    static void GetMarketItemList(CALLBACK onResult);
    static void CouponRequest(CALLBACK onResult, const std::string& coupon_id, std::int64_t nickname_no);
    static void SendAnalysis(CALLBACK onResult, int funnel_code, int return_code);

    // Friends and sharing.
    static void Facebook_GetFriendList(CALLBACK onResult, const std::string& fields, const MaybeText& nextPath,
                                       int limit);
    static void Facebook_LoginWithoutParloLogin(CALLBACK onResult);
    static void Facebook_Invite(CALLBACK onResult, const std::string& applink_key);
    static void Facebook_GetLoginState(CALLBACK onResult);
    static void ShareWidhFacebook(CALLBACK onResult, ShareType share_type, const MaybeText& content_url,
                                  const MaybeText& image_path, const MaybeText& content_title,
                                  const MaybeText& content_description, const MaybeText& image_url);
    static void ShareWidthGoogle(CALLBACK onResult, const std::string& content_url);

    // The platform's server (platform/ParloServerCalls.cpp). Without a callback nothing of the answer is stored.
    static void GetServerAccessToken_REST(CALLBACK_REST onResult);
    static void GetCharacter_REST(CALLBACK_REST onResult);  // makes one when the account has none
    static void AddCharacter(CALLBACK_REST onResult);
    static void GetFriendList_REST(CALLBACK_REST onResult);  // the first page
    static void GetRecommendedList_REST(CALLBACK_REST onResult);

    // What the platform has told in this run; a sign-out leaves it.
    static std::int64_t MEMBER_NO() { return Known().memberNo; }  // 0 for none
    static void SetMEMBER_NO(std::int64_t number) { Known().memberNo = number; }
    static std::string GAME_ID() { return Known().gameId; }
    static void SetGAME_ID(const std::string& id) { Known().gameId = id; }
    static QorParlo::Model::AccountType accountType() { return Known().accountType; }
    static void SetAccountType(QorParlo::Model::AccountType type) { Known().accountType = type; }
    static std::string SERVER_ACCESS_TOKEN() { return Known().serverAccessToken; }

    // The member's character, kept in the preferences for each MEMBER_NO.
    static std::int64_t NICKNAME_NO();  // 0 for none
    static void SetNICKNAME_NO(std::int64_t number);
    static std::string NICKNAME();
    static void SetNICKNAME(const std::string& name);

protected:
    void Update() override { _parloSDKListener.DispatchEvent(); }

private:
    static constexpr int MOST_FRIENDS_A_PAGE = 100;

    struct State {
        std::string apiUrl, clientId, clientSecret, serverAccessToken, gameId;
        std::int64_t memberNo = 0;
        QorParlo::Model::AccountType accountType = QorParlo::Model::AccountType::guest;
    };
    static State& Known();

    static void Invoke(ParloSDK::ParloAPI api, const std::string& parameters, CALLBACK onResult);
    static bool MayRequest(ParloSDK::ParloAPI api);
    static void Request(ParloSDK::ParloAPI api, const Json& parameters, CALLBACK onResult);
    static void RequestLogin(const Json& parameters, CALLBACK onResult);

    // A body makes it a POST. onRead gets an answer that could be read, and calls onResult itself.
    template <class Answer>
    static void AskServer(const std::string& path, const Json& body, CALLBACK_REST onResult,
                          std::function<void(const Answer&)> onRead);
};
