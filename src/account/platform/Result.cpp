/*
 * Turns the SDK's JSON answers into typed results and gives their codes a meaning. Read picks the
 * class by "api_id" and then fills it through its Describe. IsSuccess and GetCodeMsg look the
 * return code up in the table that the class supplies with Codes, so one number can mean different
 * things for different calls. A new kind of answer needs its case in NewResultOf, its fields in
 * Describe and its table in Codes.
 */
#include "account/platform/Result.h"

#include "account/QorParloSDK.h"
#include "core/logging/Secrets.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

namespace QorParlo::Model {

// A call without a case of its own gets a plain Result, which has the common fields only and no
// table of codes.
static std::unique_ptr<Result> NewResultOf(ParloSDK::ParloAPI api) {
    using enum ParloSDK::ParloAPI;
    switch (api) {
        case INITIALIZE: return std::make_unique<ResultInitialize>();
        case LOGIN:
        case AUTO_GUEST_LOGIN: return std::make_unique<ResultLogin>();
        case LOGOUT: return std::make_unique<ResultLogout>();
        case UNREGISTER: return std::make_unique<ResultUnregister>();
        case LAUNCHUI: return std::make_unique<ResultLaunchUI>();
        case PURCHASE: return std::make_unique<ResultPurchase>();
        case CONFIGINFO: return std::make_unique<ResultConfigInfo>();
        case SETCHARACTER: return std::make_unique<ResultCharacter>();
        case GETPUSHINFO:
        case SETPUSHINFO: return std::make_unique<ResultPushInfo>();
        case GETMARKETITEMLIST: return std::make_unique<ResultMarketItemList>();
        case SNS_SHARE: return std::make_unique<ResultShare>();
        case FACEBOOK_FRIEND_LIST: return std::make_unique<ResultFacebookFriendList>();
        case FACEBOOK_INVITE: return std::make_unique<ResultFacebookInvite>();
        case FACEBOOK_LOGIN_STATE: return std::make_unique<ResultFacebookLoginState>();
        case COUPON_REQUEST: return std::make_unique<ResultCoupon>();
        default: return std::make_unique<Result>();
    }
}

std::unique_ptr<Result> Result::Read(const Json& answer) {
    // The kind must be settled before the fields are read, since the object's own Describe decides
    // which fields there are.
    auto result = NewResultOf(ParloSDK::ParloAPI(answer["api_id"].AsInt()));
    FromJson(answer, *result);
    return result;
}

bool Result::IsSuccess() const {
    // A code in the table counts as the table says, so a login with 39008 succeeds although it
    // isn't 0. A code missing from a table is a failure. Only a kind without any table falls back
    // to comparing with 0.
    const auto codes = Codes();
    for (const Code& known : codes)
        if (known.code == return_code) return known.isSuccess;
    return codes.empty() && return_code == 0;
}

std::string Result::GetCodeMsg() const {
    const auto codes = Codes();
    for (const Code& known : codes)
        if (known.code == return_code) return known.text;
    // Without a table even the code 0 gives this first text. With one, an unlisted code such as 5
    // gives "UNKNOWN_ERROR - CODE:5". The platform's own return_message is not used here.
    return codes.empty() ? "NOT_DEFIEND" : "UNKNOWN_ERROR - CODE:" + Text::From(return_code);
}

std::string Result::ToString() const {
    return Text::Format("{0}\n- MEMBER_NO : {1}\n- GAME_ID : {2}", ToLogText(ToJson(*this)), QorParloSDK::MEMBER_NO(),
                        QorParloSDK::GAME_ID());
}

std::string ToLogText(const Json& record) {
    // Masked while it is still compact JSON, before the line breaks change its form. Commas and
    // braces inside values are broken up as well, so the outcome is for reading and not for
    // parsing.
    const std::string text = Text::Replace(Secrets::Mask(record.WriteCompact()), ",", ",\n");
    return Text::Replace(Text::Replace(text, "{", "\n{\n"), "}", "}\n");
}

ResultMarketItemList::MarketType ResultMarketItemList::ItemInfo::GetMarketType() const {
    int number = 0;
    // The market may be given by name or by number, and the position in this list is the number,
    // so the order must match MarketType. "2" fails against 0 and 1 and then gives
    // APPLE_APP_STORE; "7" matches none and ends as UNKNOWN.
    for (const char* known : {"UNKNOWN", "GOOGLE_PLAY", "APPLE_APP_STORE", "AMAZON_APP_STORE", "N_STORE"}) {
        if (market_id == known || Text::ParseInt(market_id) == number) return MarketType(number);
        ++number;
    }
    return MarketType::UNKNOWN;
}

// What the codes mean

std::vector<Result::Code> ResultInitialize::Codes() const {
    // Being initialized already counts as success, since the wanted state is reached.
    return {SUCCESS,
            {11001, "NOT_EXIST_REQUIRED_PARAMETER"},
            {39001, "NETWORK_CONNECT_ERROR"},
            {39007, "ALREADY_INITIALIZED", true},
            {39999, "ONLINE_SETTING_ERROR"}};
}

// The fields come from ResultInitialize, but not the table: 39007 is unknown here.
std::vector<Result::Code> ResultConfigInfo::Codes() const { return {SUCCESS, {39005, "NOT_LOGINED"}}; }

std::vector<Result::Code> ResultLogin::Codes() const {
    // Here 39005 means that the SDK is not initialized, while for ResultConfigInfo it means that
    // nobody is logged in.
    return {SUCCESS,
            {39003, "LOGIN_CANCELED"},
            {39004, "MAINTENANCE_ERROR"},
            {39005, "NOT_INITIALIZED"},
            {39008, "ALREADY_LOGIN", true},
            {39009, "BLOCKED"},
            {39015, "NOT_AUTO_LOGIN"}};
}

std::vector<Result::Code> ResultLaunchUI::Codes() const {
    return {SUCCESS,
            {39001, "NETWORK_CONNECT_ERROR"},
            {39007, "ALREADY_INITIALIZED", true},
            {39999, "ONLINE_SETTING_ERROR"}};
}

// Logging out with nobody logged in is a success; the same code is a failure when unregistering.
std::vector<Result::Code> ResultLogout::Codes() const { return {SUCCESS, {39006, "NOT_LOGINED", true}}; }

std::vector<Result::Code> ResultUnregister::Codes() const { return {SUCCESS, {39006, "NOT_LOGINED"}}; }

std::vector<Result::Code> ResultCharacter::Codes() const { return {SUCCESS, {39006, "NOT_LOGINED"}}; }

std::vector<Result::Code> ResultPushInfo::Codes() const { return {SUCCESS, {38001, "IOS_NOT_ENABLED_DEVICE"}}; }

std::vector<Result::Code> ResultPurchase::Codes() const {
    // A purchase has its own code for a player who cancels, 31105, where sharing and inviting use
    // 39003.
    return {SUCCESS,
            {3, "NOT_AVAILABLE_GOOGLEPLAY"},
            {20000, "BILLING_INIT_ERROR"},
            {20086, "ALREADY_OWNED"},
            {20087, "SUBSCRIPTION_CANCELED"},
            {31002, "VAILIDATE_FAIL_PURCHASE"},
            {31101, "REMOTE_INIT_FAIL"},
            {31102, "WRONG_RESPONSE"},
            {31103, "CONSUME_FAIL"},
            {31104, "INTENT_ERROR"},
            {31105, "USER_CANCELED"},
            {31106, "UNKNOWN_RESPONSE_ERROR"},
            {31107, "TOKEN_NOT_EXIST"},
            {31109, "VAILIDATE_FAIL_INAPP_BILLING_KEY"},
            {31110, "VAILIDATE_FAIL_ORDER_ID"},
            {31111, "VAILIDATE_FAIL_MARKET_ITEM_ID"},
            {31112, "NOT_EXISTS_MARKET_ITEM_PRICE"}};
}

std::vector<Result::Code> ResultCoupon::Codes() const {
    // SUCCESS is missing on purpose of the table: a coupon succeeds with 50000, and the code 0
    // counts as a failure.
    std::vector<Code> codes = {
        {-1, "REQUIRE_COUPON_URL_CONSOLE"}, {39002, "NULL_PARAMETER"}, {50000, "SUCCESS", true},
        {50014, "INCORRECT_COUPON_INFO"},   {50016, "UNKNOWN_USER"},   {50017, "NOT_SUPPORTED_GAME"}};
    // These eleven codes are known failures without a text, so GetCodeMsg gives an empty string
    // for them and not "UNKNOWN_ERROR".
    for (int code = 50003; code <= 50013; ++code) codes.push_back({code, ""});
    return codes;
}

std::vector<Result::Code> ResultShare::Codes() const {
    return {SUCCESS,
            {38002, "FACEBOOK_APP_REQUIRED"},
            {39001, "NETWORK_CONNECT_ERROR"},
            {39002, "NOT_EXIST_REQUIRED_PARAMETER"},
            {39003, "USER_CANCELED"}};
}

std::vector<Result::Code> ResultFacebookInvite::Codes() const {
    // ResultFacebookFriendList inherits this table.
    return {SUCCESS, {-1, "FAIL"}, {39003, "USER_CANCELED"}, {39006, "NOT_LOGINED"}};
}

std::vector<Result::Code> ResultFacebookLoginState::Codes() const { return {SUCCESS, {-1, "FAIL"}}; }

// Their fields

void Result::Describe(Fields& field) { FIELDS(field, return_code, return_message, api_id, request_id); }

void ResultInitialize::ConfigInfo::Describe(Fields& field) { FIELDS(field, key); }

void ResultInitialize::Describe(Fields& field) {
    // Reads the return code and the other common fields, on which IsSuccess depends. The same
    // holds for each override below.
    Result::Describe(field);
    FIELDS(field, config_info, parlo_game_id);
}

void LoginInfo::Describe(Fields& field) {
    // The account type is read as a plain number; GetAccountType turns it into the enum.
    FIELDS(field, member_no, member_id, profile_img_url, nickname, account_type, p_member_no, game_access_token);
}

void ResultLogin::Describe(Fields& field) {
    Result::Describe(field);
    FIELDS(field, login_info);
}

void ResultLaunchUI::Describe(Fields& field) {
    Result::Describe(field);
    FIELDS(field, ui_num, register_info);
}

void ResultCharacter::Describe(Fields& field) {
    Result::Describe(field);
    FIELDS(field, character_name, character_no);
}

void ResultPushInfo::Describe(Fields& field) {
    Result::Describe(field);
    FIELDS(field, is_active);
}

void ResultPurchase::Describe(Fields& field) {
    Result::Describe(field);
    FIELDS(field, order_id, payload);
}

void ResultMarketItemList::ItemInfo::Describe(Fields& field) {
    FIELDS(field, price_tier, amount, item_id, price, name, market_id, currency, game_id);
}

void ResultMarketItemList::Context::Describe(Fields& field) { FIELDS(field, item_info); }

void ResultMarketItemList::Describe(Fields& field) {
    Result::Describe(field);
    FIELDS(field, context);
}

void FacebookFriend::FacebookPictureData::Describe(Fields& field) { FIELDS(field, is_silhouette, url); }

void FacebookFriend::FacebookPicture::Describe(Fields& field) { FIELDS(field, data); }

void FacebookFriend::Describe(Fields& field) { FIELDS(field, id, name, picture); }

void ResultFacebookFriendList::Describe(Fields& field) {
    // The base class ResultFacebookInvite adds no fields of its own, so the common ones are all
    // there is to read first.
    Result::Describe(field);
    FIELDS(field, friendList, nextpath);
}

void ResultFacebookLoginState::Describe(Fields& field) {
    Result::Describe(field);
    FIELDS(field, isLogin, accessToken);
}

}  // namespace QorParlo::Model
