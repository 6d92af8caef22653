/*
 * Checks the platform wrapper from both ends: the parameters it sends and what it makes of the
 * answers. Most tests initialise the provider with Ready, make a request, read the recorded
 * parameters with Sent, and let frames pass until the callbacks made by Hear have written to the
 * shared outcomes string. The REST calls go over HTTP to a scripted peer instead, which has its
 * replies lined up before each call. Answers arrive in later frames, so an outcome that is read
 * too early is still empty.
 */
#include "account/QorParloSDK.h"

#include <gmock/gmock.h>

#include "account/QorVXP.h"
#include "account/platform/SNSParlo.h"
#include "account/platform/StandAlone.h"
#include "server/ScriptedServer.h"

namespace {

using Api = ParloSDK::ParloAPI;
using QorParlo::Model::Result;
using testing::HasSubstr;

class ParloSdkTest : public ScriptedServer {
protected:
    // The frame lets the initialisation finish. A failed ASSERT here leaves only this helper, and
    // the calling test runs on.
    static void Ready() {
        QorVXP::ParloInitialize();
        Frames(1);
        ASSERT_TRUE(SNSParlo::IsReady());
    }
    // Each answer appends its name, code text and a space, so one comparison of outcomes checks
    // order, number and content together.
    QorParloSDK::CALLBACK Hear(const std::string& name) {
        return [this, name](const Result& result) { outcomes += name + ":" + result.GetCodeMsg() + " "; };
    }
    static std::string Sent(Api api) { return ParloSDK::LastParameters(api).value_or("nothing"); }
};

TEST_F(ParloSdkTest, RequestsNeedAnInitialisedProviderAndAreAnsweredLater) {
    QorParloSDK::SetNICKNAME_NO(9);
    QorParloSDK::Logout(Hear("early"));
    // Without a provider the logout sends nothing and leaves the nickname number at 9.
    EXPECT_EQ(Sent(Api::LOGOUT), "nothing");
    EXPECT_EQ(QorParloSDK::NICKNAME_NO(), 9);

    Ready();
    QorParloSDK::Logout(Hear("late"));
    // The number is cleared at once, while the callback has to wait for later frames.
    EXPECT_EQ(QorParloSDK::NICKNAME_NO(), 0);
    EXPECT_EQ(outcomes, "");
    Frames(3);
    EXPECT_EQ(outcomes, "late:NOT_LOGINED ");
}

TEST_F(ParloSdkTest, ParametersHaveThePlatformsForm) {
    Ready();
    QorParloSDK::Login({}, ParloSDK::LoginModuleType::PARLO_LOGIN_MODULE_TYPE_GOOGLE);
    EXPECT_EQ(Sent(Api::LOGIN), R"({"account_type":9,"age":0})");
    QorParloSDK::Facebook_GetFriendList({}, "id", {}, 250);
    // A limit of 250 is cut to 100 and sent as text, and the argument that was left out does not
    // appear at all.
    EXPECT_EQ(Sent(Api::FACEBOOK_FRIEND_LIST), R"({"fields":"id","limit":"100"})");
    QorParloSDK::CouponRequest({}, "A", 5'000'000'000);
    // The number is larger than 32 bits can hold, so a narrower type on the way would change it.
    EXPECT_EQ(Sent(Api::COUPON_REQUEST), R"({"coupon_id":"A","nickname_no":5000000000})");
    QorParloSDK::ShareWidhFacebook({}, QorParloSDK::ShareType::url, {}, {}, "T", {}, {});
    // A url share sends its missing address as null, whereas an image share below sends only the
    // path.
    EXPECT_EQ(Sent(Api::SNS_SHARE),
              R"({"sns_type":"facebook","share_type":"url","content_url":null,"content_title":"T"})");
    QorParloSDK::ShareWidhFacebook({}, QorParloSDK::ShareType::image, {}, "p", {}, {}, {});
    EXPECT_EQ(Sent(Api::SNS_SHARE), R"({"sns_type":"facebook","share_type":"image","image_path":"p"})");
}

TEST_F(ParloSdkTest, ACodeMeansWhatItsKindOfAnswerSays) {
    // The same number changes its meaning with the api: 39006 is a success for LOGOUT and a
    // failure for UNREGISTER. Coupons count 50000 as success and 0 as an unknown error.
    const std::tuple<Api, int, bool, std::string> cases[] = {
        {Api::INITIALIZE, 39007, true, "ALREADY_INITIALIZED"},
        {Api::CONFIGINFO, 39005, false, "NOT_LOGINED"},
        {Api::AUTO_GUEST_LOGIN, 39005, false, "NOT_INITIALIZED"},
        {Api::LOGOUT, 39006, true, "NOT_LOGINED"},
        {Api::UNREGISTER, 39006, false, "NOT_LOGINED"},
        {Api::COUPON_REQUEST, 0, false, "UNKNOWN_ERROR - CODE:0"},
        {Api::COUPON_REQUEST, 50000, true, "SUCCESS"},
        {Api::COUPON_REQUEST, 50003, false, ""},
        {Api::AUTOLOGIN_WITH_CHECK, 0, true, "NOT_DEFIEND"},
    };
    for (const auto& [api, code, isSuccess, text] : cases) {
        const auto result = Result::Read(Json::Object().Set("api_id", int(api)).Set("return_code", code));
        EXPECT_EQ(std::pair(result->IsSuccess(), result->GetCodeMsg()), std::pair(isSuccess, text)) << NameOf(api);
    }
}

TEST_F(ParloSdkTest, AnswersThatNobodyAskedFor) {
    Ready();
    QorParloSDK::AddHeartBeatListener(Hear("first"));
    QorParloSDK::AddHeartBeatListener(Hear("second"));
    for (const char* answer : {R"({"api_id": 2})", R"({"api_id": 2})", "<html>"}) ParloSDK::Tell(answer);
    ParloSDK::Tell(std::nullopt);
    Frames(2);
    // Of two listeners and two heartbeats one call is left: the first listener keeps its place and
    // is told once.
    EXPECT_EQ(outcomes, "first:SUCCESS ");
    ExpectLog(ELog::ERROR, "PARSING_ERROR");
    ExpectLog(ELog::ERROR, "RESULT_STRING_IS_NULL");

    const Log::Recorder log;
    // These are eleven seconds of game time (44 times 0.25) in which the heartbeat must log
    // nothing more.
    Frames(44, 0.25);
    EXPECT_EQ(log.Text(), "");
    QorParloSDK::AddHeartBeatListener(Hear("too late"));

    // An account that is made on the settings page signs the player in.
    QorParloSDK::LaunchUI({}, ParloSDK::ParloLaunchUI::SETTING, true, QorParloSDK::LaunchUIType::launch_activity_type);
    // This answer names a member too, but its ui_num is 4 and nobody gets signed in. The next one,
    // with ui_num 11, signs in member 7.
    ParloSDK::Tell(R"({"api_id": 4, "ui_num": 4, "request_id": "x", "register_info": {"member_no": 6}})");
    Frames(2);
    EXPECT_FALSE(SNS::IsLogin());
    ParloSDK::Tell(R"({"api_id": 4, "ui_num": 11, "register_info": {"member_no": 7, "account_type": 1}})");
    Frames(2);
    ASSERT_TRUE(SNS::IsLogin());
    EXPECT_EQ(SNS::me()->id, "7");
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::parlo);
    EXPECT_EQ(outcomes, "first:SUCCESS ");
}

TEST_F(ParloSdkTest, ThePlatformsServer) {
    const Log::Recorder log;
    QorParloSDK::Initialize({}, QorParloSDK::InitializeType::normal, peer.Address(""), "id", "hush-secret");
    Frames(1);
    QorParloSDK::SetMEMBER_NO(12);
    // Lines up the replies, makes the call and waits for its callback. The leading sign keeps the
    // outcome from being empty even when the message is, because an empty outcome means that no
    // answer has come yet.
    const auto ask = [this](auto call, std::initializer_list<std::string> replies) {
        LineUp(replies);
        std::string outcome;
        call([&](bool isSuccess, const QorParlo::Model::Response& answer) {
            outcome = (isSuccess ? "+" : "-") + answer.GetCodeMsg();
        });
        WaitUntil([&] { return !outcome.empty(); }, 1);
        return outcome;
    };
    const std::string refusal = Reply(R"({"return_code": 5, "return_message": "no"})");

    EXPECT_EQ(ask(QorParloSDK::GetServerAccessToken_REST, {Reply(R"({"access_token": "hush-token"})")}), "+");
    EXPECT_THAT(peer.Requests().back(), HasSubstr(R"("client_secret":"hush-secret")"));
    EXPECT_EQ(ask(QorParloSDK::GetServerAccessToken_REST, {refusal}), "-no");
    // The first reply has no character, so a second request creates one, named TMPNICK12 after
    // member 12. Its reply gives the nickname number.
    EXPECT_EQ(ask(QorParloSDK::GetCharacter_REST, {Reply("{}"), Reply(R"({"nickname_no": 5000000000})")}), "+");
    EXPECT_THAT(peer.Requests().back(), testing::AllOf(HasSubstr("authorization: hush-token"), HasSubstr("TMPNICK12")));

    // Failures make no character, and leave the known one.
    EXPECT_EQ(ask(QorParloSDK::GetCharacter_REST, {refusal}), "-no");
    // The last request is still the GET, which shows that a refused lookup did not go on to create
    // a character.
    EXPECT_THAT(peer.Requests().back(), testing::StartsWith("GET /member/v2/character/member_no/12?game_id=SWEET"));
    EXPECT_EQ(ask(QorParloSDK::AddCharacter, {refusal}), "-no");
    EXPECT_EQ(ask(QorParloSDK::GetFriendList_REST, {Reply("<html>", "text/html", 502)}), "-SERVER_ERROR <html>");
    EXPECT_EQ(QorParloSDK::NICKNAME_NO(), 5'000'000'000);
    // Secret and token both start with "hush", so one search covers both. The key name must be
    // there, or a log without the request would pass.
    EXPECT_THAT(log.Text(), testing::AllOf(HasSubstr("client_secret"), testing::Not(HasSubstr("hush"))));
}

TEST_F(ParloSdkTest, AProviderThatWasReplacedHearsNothingMore) {
    Ready();
    SNS::IData* parlo = SNS::Instance();
    SNS::SetPlatform(SNS::EPlatform::PARLO);
    // Choosing the current platform again keeps the provider object. A new one would make the
    // replacement below meaningless.
    ASSERT_EQ(SNS::Instance(), parlo);
    parlo->LoginAsGuest();

    // The guest login is still unanswered here. Its answer falls into the next two frames and must
    // not sign in the new provider.
    SNS::SetPlatform(SNS::EPlatform::STANDALONE);
    Frames(2);
    EXPECT_FALSE(SNS::Instance()->isLogin());
    QorVXP::singleton().ParloAsyncLogin(Note("sent"));
    EXPECT_EQ(outcomes, "sent- ");
    // The nickname is cut after ten characters, like other displayed names.
    EXPECT_EQ(StandAlone("abc").me->GetNickname(), "PC89156857...");
}

}  // namespace
