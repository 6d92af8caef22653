/*
 * Declares what the platform's SDK can answer, one class for each kind of result. Read creates the
 * fitting class and returns it as a Result, which owns the common fields and judges success; As
 * leads back to the kind with its own fields. Derived classes differ in two points only, the
 * fields that they describe and the codes that they know.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "account/platform/AccountType.h"
#include "engine/platform/ParloSDK.h"

class Fields;

// The answers of the publishing platform's SDK. A callback gets a Result and asks for the kind that it expects:
//
//   if (const auto* login = result.As<ResultLogin>(); login && login->IsSuccess()) ...
namespace QorParlo::Model {

struct Result {
    int return_code = 0;
    std::string return_message;
    int api_id = 0;
    std::string request_id;

    static std::unique_ptr<Result> Read(const Json& answer);  // of the kind that its "api_id" names
    // Read hands out derived objects as unique_ptr<Result>, so they are destroyed through this
    // base.
    virtual ~Result() = default;

    // What a code means depends on the kind of answer.
    bool IsSuccess() const;
    // The text from the table of Codes, not the return_message that came with the answer.
    std::string GetCodeMsg() const;

    // A bare cast: a number that ParloAPI doesn't name stays as it is.
    ParloSDK::ParloAPI GetApi() const { return ParloSDK::ParloAPI(api_id); }
    // Null for another kind, but a base class fits too: a ResultConfigInfo can also be taken as a
    // ResultInitialize.
    template <class Kind> const Kind* As() const { return dynamic_cast<const Kind*>(this); }
    std::string ToString() const;  // for logs, without its secrets
    virtual void Describe(Fields& field);

protected:
    struct Code {
        int code;
        const char* text;
        // An entry is a failure unless it says otherwise.
        bool isSuccess = false;
    };
    static constexpr Code SUCCESS{0, "SUCCESS", true};
    // An empty table makes 0 the only success and leaves the codes without texts.
    virtual std::vector<Code> Codes() const { return {}; }
};

struct ResultInitialize : Result {
    struct ConfigInfo {
        std::string key;
        void Describe(Fields& field);
    };
    ConfigInfo config_info;
    std::string parlo_game_id;

    void Describe(Fields& field) override;
    std::vector<Code> Codes() const override;
};

// Has the same fields as its base but replaces the table of codes.
struct ResultConfigInfo : ResultInitialize {
    std::vector<Code> Codes() const override;
};

struct LoginInfo {
    std::int64_t member_no = 0;
    std::string member_id;  // of a Facebook account, its id there
    std::string profile_img_url, nickname;
    int account_type = 0;
    std::string p_member_no, game_access_token;

    // The number isn't checked, so a value outside the named kinds can come out and a switch needs
    // a default.
    AccountType GetAccountType() const { return AccountType(account_type); }
    void Describe(Fields& field);
};

struct ResultLogin : Result {
    using AccountType = Model::AccountType;
    using LoginInfo = Model::LoginInfo;
    // Test it before use, even after a success; an answer may come without it.
    std::optional<LoginInfo> login_info;

    void Describe(Fields& field) override;
    std::vector<Code> Codes() const override;
};

struct ResultLaunchUI : Result {
    int ui_num = 0;
    std::optional<LoginInfo> register_info;  // of an account that was made on that page

    void Describe(Fields& field) override;
    std::vector<Code> Codes() const override;
};

struct ResultLogout : Result {
    std::vector<Code> Codes() const override;
};

struct ResultUnregister : Result {
    std::vector<Code> Codes() const override;
};

struct ResultCharacter : Result {
    std::string character_name;
    int character_no = 0;

    void Describe(Fields& field) override;
    std::vector<Code> Codes() const override;
};

struct ResultPushInfo : Result {
    bool is_active = false;

    void Describe(Fields& field) override;
    std::vector<Code> Codes() const override;
};

struct ResultPurchase : Result {
    std::string order_id, payload;

    void Describe(Fields& field) override;
    std::vector<Code> Codes() const override;
};

struct ResultMarketItemList : Result {
    // GetMarketType casts a position in its list of names to this enum, so both must keep the same
    // order.
    enum class MarketType { UNKNOWN, GOOGLE_PLAY, APPLE_APP_STORE, AMAZON_APP_STORE, N_STORE };
    struct ItemInfo {
        int price_tier = 0, amount = 0;
        std::string item_id;
        float price = 0;
        std::string name, market_id, currency, game_id;

        MarketType GetMarketType() const;
        void Describe(Fields& field);
    };
    struct Context {
        std::vector<ItemInfo> item_info;
        void Describe(Fields& field);
    };
    Context context;

    void Describe(Fields& field) override;
    // With this table an unlisted code reads "UNKNOWN_ERROR" with its number; without it,
    // GetCodeMsg would have no text even for 0.
    std::vector<Code> Codes() const override { return {SUCCESS}; }
};

struct ResultCoupon : Result {
    // Lists no code 0, so a default-made ResultCoupon is not a success.
    std::vector<Code> Codes() const override;
};

struct ResultShare : Result {
    std::vector<Code> Codes() const override;
};

struct ResultFacebookInvite : Result {
    std::vector<Code> Codes() const override;
};

struct FacebookFriend {
    struct FacebookPictureData {
        bool is_silhouette = false;
        std::string url;
        void Describe(Fields& field);
    };
    struct FacebookPicture {
        FacebookPictureData data;
        void Describe(Fields& field);
    };
    std::string id, name;
    FacebookPicture picture;

    void Describe(Fields& field);
};

// Takes its codes from the invitation, so a cancelled or logged-out request is told apart in the
// same way.
struct ResultFacebookFriendList : ResultFacebookInvite {
    std::vector<FacebookFriend> friendList;
    std::string nextpath;  // empty on the last page

    void Describe(Fields& field) override;
};

struct ResultFacebookLoginState : Result {
    // Compare the text, as it is no bool. IsSuccess only says that the question was answered, not
    // that somebody is logged in.
    std::string isLogin;  // "Y"
    std::string accessToken;

    void Describe(Fields& field) override;
    std::vector<Code> Codes() const override;
};

// Also used by Response::ToString, so a change here alters the logs of both families of answers.
std::string ToLogText(const Json& record);  // a member a line, without its secrets

}  // namespace QorParlo::Model
