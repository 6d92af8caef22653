/*
 * Plays whole sign-ins against a local game server and a pretend platform, from a guest's first
 * start to linking, refusing and changing accounts. A test usually starts the game, links an
 * account, answers the policy and closes the alert, then checks the stored ids, the server calls
 * and the events that were heard. NewCalls and Heard hand over what came since they were last
 * asked, so their order matters and some calls only empty them. Relaunch stands for closing the
 * game and, given a name, for another device. Faults are ordered before the call they should hit.
 */
#include "SigningIn.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/records/UserInfo.h"
#include "data/model/records/account/VxpPlatform.h"
#include "data/statics/TableReader.h"
#include "engine/files/Preferences.h"
#include "locale/ProjectExtensions.h"
#include "tools/PretendSignIn.h"
#include "ui/SimpleLoading.h"

namespace {

using ProjectExtensions::Locale;
using testing::ElementsAre;

class SignInTest : public SigningIn {
protected:
    static constexpr Module GOOGLE = Module::PARLO_LOGIN_MODULE_TYPE_GOOGLE;

    // The mode is a static setting, so it is reset here even when a test fails halfway; otherwise
    // later tests would run in it.
    ~SignInTest() override { QorBuildSettings::SetPARLO_INSPECTION_MODE(false); }

    // What leads to the player's town.
    static std::vector<std::string> Links() {
        // Asks the server rather than trusting what the game remembers, and waits because the
        // answer comes later.
        std::vector<std::string> platforms;
        bool isAnswered = false;
        Server::Instance().vxp_platform_list([&](bool) { isAnswered = true; }, QorVXP::SERVER_PID(), "", false);
        EXPECT_TRUE(WaitUntil([&] { return isAnswered; }));
        for (const auto& link : ServerModel::Instance().vxp_platform_list) platforms.push_back(link->platform);
        return platforms;
    }

    // Their player id.
    std::string PlayerWithAccount() {
        // Leaves a guest's town linked to anna's Google account with the policy agreed. Heard at
        // the end drops the events of the linking, so that callers see only their own.
        EXPECT_TRUE(Start());
        Link(GOOGLE, "anna");
        AnswerPolicy(true);
        Press("BTN_confirm");
        Heard();
        return QorVXP::SERVER_PID();
    }
};

TEST_F(SignInTest, AGuestsFirstAndLaterStart) {
    ASSERT_TRUE(Start());
    // The guest is registered and the game initialised before the platform has its turn. The
    // character is added last, after the lookup has found none.
    EXPECT_THAT(NewCalls(),
                ElementsAre("vxp/platform QOR_GUEST", "vxp/platform/list", "vxp/platform/list", "init",
                            "vxp/platform/list", "parloapi/character", "vxp/platform PARLO", "parloapi/character/add"));
    const std::string player = QorVXP::SERVER_PID(), user = ServerModel::Instance().user_id();
    const std::string member = QorVXP::PARLO_MEMBER_NO();
    ASSERT_NE(user, "");
    EXPECT_GT(Text::ParseInt(member), 0);
    EXPECT_EQ(LastArguments("vxp/platform").Get("server_pid"), player);
    EXPECT_EQ(Json::Parse(*ParloSDK::LastParameters(Api::SETCHARACTER))["character_name"].AsText(), "QOR" + member);
    EXPECT_TRUE(Hub().IS_SUCCESS_PARLO_SDK);
    EXPECT_FALSE(Hub().IsParloAsyncLogin);
    EXPECT_EQ(SNS::me()->nickname, "GUEST");

    Relaunch();  // they were signed out of the platform, which is left alone now
    ASSERT_TRUE(Start());
    EXPECT_THAT(NewCalls(), ElementsAre("vxp/platform/list", "init"));
    EXPECT_EQ(ServerModel::Instance().user_id(), user);

    // The platform's part is made up for here. The character exists since the first start, so this
    // time nothing is added.
    Hub().ParloInitRetry();  // until they need it
    EXPECT_TRUE(SimpleLoading::IsShowing());
    Wait(0.5);
    EXPECT_THAT(NewCalls(), ElementsAre("vxp/platform/list", "parloapi/character", "vxp/platform PARLO"));
    EXPECT_TRUE(Hub().IS_SUCCESS_PARLO_SDK);
    EXPECT_FALSE(SimpleLoading::IsShowing());

    // Player and member both come back without any preferences, because the guest id is derived
    // from the device again.
    Preferences::DeleteAll();
    Relaunch();
    ASSERT_TRUE(Start());
    EXPECT_EQ(QorVXP::SERVER_PID(), player);
    EXPECT_EQ(QorVXP::PARLO_MEMBER_NO(), member);
    EXPECT_EQ(Heard(), "");
}

TEST_F(SignInTest, AFailedFirstCallCanBeRepeated) {
    ASSERT_TRUE(TableReader::Read(Statics::Instance(), "error_msgs", Json::Parse(R"([{"code": -9999, "type": 2}])")));
    Order("vxp/platform", {Fault::STATUS, 503});
    EXPECT_FALSE(Start());
    // No player id may be kept from a failed call, so that the next start makes the first call
    // again.
    EXPECT_EQ(QorVXP::SERVER_PID(), "");

    Order("parloapi/character", {Fault::STATUS, 503});
    ASSERT_TRUE(Start());
    // A list that failed is not an empty one.
    EXPECT_THAT(NewCalls(), testing::Not(testing::Contains("parloapi/character/add")));
    EXPECT_FALSE(Hub().IS_SUCCESS_PARLO_SDK);
}

TEST_F(SignInTest, TheGameGoesOnWithoutThePlatform) {
    int device = 0;
    for (const Api api : {Api::INITIALIZE, Api::LOGIN, Api::SETCHARACTER})
        for (const bool isSilent : {false, true}) {
            SCOPED_TRACE(Text::Format("{0} {1}", api, isSilent));
            // Each of the six combinations gets a new device, so an account made in an earlier one
            // cannot help it.
            Relaunch("device" + Text::From(++device));
            if (isSilent) ParloSDK::StaySilent(api);
            else ParloSDK::Refuse(api, ParloSDK::NETWORK_CONNECT_ERROR);
            // A platform that refuses or says nothing must not hold up the start, nor put an alert
            // over it.
            ASSERT_TRUE(Start());
            EXPECT_NE(ServerModel::Instance().user_id(), "");
            EXPECT_FALSE(Hub().IS_SUCCESS_PARLO_SDK);
            EXPECT_FALSE(Top());

            Hub().ParloInitRetry();
            // Waits up to sixteen seconds, one per round (four frames of 0.25), and stops as soon
            // as the spinner has gone.
            for (int second = 0; second < 16 && SimpleLoading::IsShowing(); ++second) Frames(4, 0.25);
            EXPECT_FALSE(SimpleLoading::IsShowing());
            // A refused SETCHARACTER is the one combination whose alert is not checked.
            if (api != Api::SETCHARACTER || isSilent) EXPECT_EQ(Shown(), Locale("E_NETWORK_ERROR"));
            EXPECT_EQ(Heard(), "");

            // However often it was tried before, a platform that is back gets one sign-in.
            ParloSDK::AnswerAsUsual(api);
            NewCalls();
            // Initialisation and retry both ask for a sign-in here, and the server may still see
            // only one.
            QorVXP::ParloInitialize();
            Hub().ParloInitRetry();
            Wait(0.5);
            EXPECT_TRUE(Hub().IS_SUCCESS_PARLO_SDK);
            EXPECT_THAT(NewCalls(), testing::Contains("vxp/platform PARLO").Times(1));
        }
}

TEST_F(SignInTest, ReviewersAreToldOfARefusal) {
    QorBuildSettings::SetPARLO_INSPECTION_MODE(true);
    // The last one comes as a sign-out, which has no code.
    for (const auto& [code, key] : {std::pair(ParloSDK::BLOCKED, "E_USER_BANNED"),
                                    {ParloSDK::MAINTENANCE_ERROR, "E_MAINTENANCE_NO_ARG"},
                                    {ParloSDK::NOT_AUTO_LOGIN, "E_NETWORK_ERROR"}}) {
        ParloSDK::Refuse(Api::LOGIN, code);
        ASSERT_TRUE(Start());
        EXPECT_EQ(Shown(), Locale(key));
        // The alert pauses the game, and only its confirmation leads to the title.
        EXPECT_EQ(Heard(), "pause ");
        Press("BTN_confirm");
        EXPECT_EQ(Heard(), "title ");
    }

    // This comes without a request, in the middle of the game, and marks the player as restricted.
    // The mark stays until a login succeeds again.
    ParloSDK::Tell(R"({"api_id": 2, "return_code": 0})");
    EXPECT_EQ(Shown(), Locale("E_USER_BANNED"));
    EXPECT_TRUE(QorVXP::IS_RESTRICTION_PARLO_USER());
    ParloSDK::AnswerAsUsual(Api::LOGIN);
    ASSERT_TRUE(Start());
    EXPECT_FALSE(QorVXP::IS_RESTRICTION_PARLO_USER());
}

TEST_F(SignInTest, ASignInWithoutAMemberIsNotAnnounced) {
    ParloSDK::AnswerWith(Api::LOGIN, Json::Object().Set("return_code", ParloSDK::ALREADY_LOGIN));
    ASSERT_TRUE(Start());
    ExpectLog(ELog::ERROR, "named no member");
    // The calls end at "init": without a member number there is no character to look up and no
    // platform link to send.
    EXPECT_THAT(NewCalls(), ElementsAre("vxp/platform QOR_GUEST", "vxp/platform/list", "vxp/platform/list", "init"));
}

TEST_F(SignInTest, ALinkedAccountReplacesTheGuestAndSignsInByItself) {
    const Log::Recorder log;
    ASSERT_TRUE(Start());
    const std::string player = QorVXP::SERVER_PID();
    NewCalls();
    Link(Module::PARLO_LOGIN_MODULE_TYPE_FACEBOOK, "anna");
    // Choosing an account only asks which player it belongs to. The link is sent after the policy
    // has been agreed to, together with the agreement.
    EXPECT_THAT(NewCalls(), ElementsAre("vxp/server/pid")) << "asking links nothing";
    EXPECT_EQ(QorVXP::POLICY_STATUS(), QorVXP::EPolicy::SHOWED);
    AnswerPolicy(true);
    EXPECT_THAT(NewCalls(), ElementsAre("useragree/update", "all links"));
    EXPECT_EQ(Heard(), "pause resume ");
    EXPECT_EQ(Shown(), Locale("POPUP_FACEBOOK_CONNECT_SUCCESS"));
    EXPECT_EQ(QorVXP::POLICY_STATUS(), QorVXP::EPolicy::AGREED);

    Relaunch();
    ASSERT_TRUE(Start());
    // The account now signs in by itself, and no guest is registered on the way.
    EXPECT_THAT(NewCalls(), ElementsAre("vxp/platform/list", "init", "vxp/server/pid", "parloapi/character",
                                        "parloapi/character/add"));
    EXPECT_THAT(Links(), ElementsAre("FACEBOOK", "FACEBOOK")) << "such an account has two names";
    EXPECT_EQ(QorVXP::SERVER_PID(), player);
    EXPECT_TRUE(Hub().IS_FINISHED_REFRESH_FACEBOOK_INFO);

    const std::string token = SNS::me()->accessToken;
    // An answer with a real token but no return code has to be logged as an error. The log may
    // name the field, but must not show its value.
    ParloSDK::Tell(R"({"api_id": 1, "login_info": {"member_no": 5, "game_access_token": ")" + token + "\"}}");
    Frames(2);
    EXPECT_TRUE(log.Has(ELog::ERROR, "game_access_token"));
    EXPECT_EQ(log.Count(ELog::ERROR) + log.Count(ELog::EXCEPTION), 1);
    // Makes sure that the search below looks for the form tokens really have; with another prefix
    // it would pass without proving anything.
    ASSERT_TRUE(token.starts_with("pretend-token-"));
    EXPECT_THAT(log.Text(), testing::Not(testing::HasSubstr("pretend-token-")));
    EXPECT_THAT(log.Text(), testing::Not(testing::HasSubstr(gameServer->Address())));
}

// They have refused the terms of another account, and play on as a guest.
TEST_F(SignInTest, ATownWithAnAccountGetsNoGuestThoughItsListIsLost) {
    const std::string anna = PlayerWithAccount();
    // The number of list requests that fail in a row: none, two, or three.
    for (const int lost : {0, 2, 3}) {
        SCOPED_TRACE(lost);
        SNS::Instance()->Logout();
        Frames(2);
        // Stores the player alone, so the game starts as a guest in a town that already has an
        // account.
        WhoPlays{.player = anna}.Store();
        Relaunch();
        for (int list = 0; list < lost; ++list) Order("vxp/platform/list", {Fault::STATUS, 503});
        ASSERT_TRUE(Start());
        EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);
        // A failed list must not be read as a town without links, or a guest link would be added
        // beside the account.
        EXPECT_THAT(Links(), ElementsAre("PARLO_GOOGLE"));
    }
}

TEST_F(SignInTest, AnotherDeviceBecomesThePlayerOnlyAfterAgreeing) {
    const std::string anna = PlayerWithAccount();
    Relaunch("second");
    ASSERT_TRUE(Start());
    const std::string guest = QorVXP::SERVER_PID();
    ASSERT_NE(guest, anna);

    // The spinner stays up during the refusal, so the policy must be answerable with it showing.
    const auto waiting = SimpleLoading::Show(3);
    Link(GOOGLE, "anna");
    AnswerPolicy(false);
    waiting.Release();
    EXPECT_EQ(Heard(), "other pause resume title ");
    EXPECT_EQ(QorVXP::SERVER_PID(), guest);
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);

    // Signs out of the platform so that the same account can be chosen afresh.
    SNS::Instance()->Logout();
    Frames(2);
    Link(GOOGLE, "anna");
    AnswerPolicy(true);
    EXPECT_THAT(Shown(), testing::StartsWith(Locale("ACCOUNT_LINKED")));
    // Agreeing alone changes nothing yet. The player id is exchanged when the alert is confirmed,
    // and the title follows.
    EXPECT_EQ(QorVXP::SERVER_PID(), guest);
    Press("BTN_confirm");
    EXPECT_EQ(Heard(), "other pause resume pause title ");
    EXPECT_EQ(QorVXP::SERVER_PID(), anna);
    EXPECT_EQ(QorVXP::POLICY_STATUS(), QorVXP::EPolicy::AGREED);
}

TEST_F(SignInTest, AnAutomaticSignInBringsItsOwnPlayer) {
    const std::string anna = PlayerWithAccount();
    // A player id that does not belong to the account. The automatic sign-in finds anna's id,
    // replaces this one and goes back to the title.
    QorVXP::SetSERVER_PID("123456789");
    Relaunch();
    ASSERT_TRUE(Start());
    EXPECT_EQ(QorVXP::SERVER_PID(), anna);
    EXPECT_EQ(Heard(), "title ");
}

TEST_F(SignInTest, AnAccountThatComesInTheMiddleOfTheGameIsTheNextStarts) {
    const std::string anna = PlayerWithAccount();
    QorVXP::SetSERVER_PID("123456789");
    Relaunch();
    // With no subscriber left the player cannot be exchanged in the running game. The found id has
    // to wait for the next start, which then takes it without a detour to the title.
    MessageBroker::Unsubscribe<QorVXP::MessageEvent>(Hub());  // the title has gone
    ASSERT_TRUE(Start());
    EXPECT_EQ(QorVXP::SERVER_PID(), "123456789");

    Relaunch();
    ASSERT_TRUE(Start());
    EXPECT_EQ(QorVXP::SERVER_PID(), anna);
    EXPECT_EQ(Heard(), "");
}

// It comes while the player looks at the sign-in sheet, or when they have chosen there. Then the game is killed.
TEST_F(SignInTest, ALateAnswerAboutTheStartsAccountSettlesNoOther) {
    const std::string anna = PlayerWithAccount();
    for (const bool isChosenFirst : {false, true}) {
        SCOPED_TRACE(isChosenFirst);
        Relaunch(isChosenFirst ? "third" : "second");
        ASSERT_TRUE(Start());
        const std::string player = QorVXP::SERVER_PID();
        Link(Module::PARLO_LOGIN_MODULE_TYPE_FACEBOOK, isChosenFirst ? "carl" : "bert");
        AnswerPolicy(true);

        Relaunch();
        // The start's own login stays open, so its answer can be released after the sign-in sheet
        // has been opened.
        ParloSDK::AnswerLate(Api::LOGIN);
        ASSERT_TRUE(Start());
        ParloSDK::Chosen choose;
        // Keeps the sheet's callback instead of answering it, which lets the test decide when the
        // choice is made.
        ParloSDK::SetAccountChooser([&](Module, ParloSDK::Chosen chosen) { choose = std::move(chosen); });
        SNSParlo::Current()->LoginByModuleType(GOOGLE);
        // Holds the server's answer about the start's account until anna has been chosen. In the
        // other round it arrives while the sheet is still open.
        if (isChosenFirst) Order("vxp/server/pid", {Fault::HOLD});
        NewCalls();
        ParloSDK::AnswerAsUsual(Api::LOGIN);
        Wait(0.5);
        choose("anna");
        Frames(3);
        if (isChosenFirst) ReleaseHeld();
        Wait(0.5);
        EXPECT_THAT(NewCalls(), testing::Contains("vxp/server/pid"));

        Relaunch();
        Heard();
        ASSERT_TRUE(Start());
        Wait(1);
        // Anna's terms were never answered, so the next start must keep this device's player and
        // must not take the earlier answer as consent for her account.
        EXPECT_EQ(QorVXP::SERVER_PID(), player);
        EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);
        EXPECT_EQ(Heard(), "");
    }
}

TEST_F(SignInTest, AFailedLinkIsToldAndLeavesThePlayerHimself) {
    PlayerWithAccount();
    Relaunch("second");
    ASSERT_TRUE(Start());
    const std::string guest = QorVXP::SERVER_PID();
    // The lookup of the account's player fails, so the link stops before any policy is shown.
    Order("vxp/server/pid", {Fault::STATUS, 503});
    Link(GOOGLE, "anna");
    EXPECT_EQ(Shown(), Locale("E_NETWORK_ERROR"));
    Press("BTN_confirm");
    EXPECT_EQ(Heard(), "pause title ");

    Relaunch();
    ASSERT_TRUE(Start());
    EXPECT_EQ(QorVXP::SERVER_PID(), guest);
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::guest);
    // Nothing of the attempt may be left for the next start, neither the account nor a policy
    // state.
    EXPECT_EQ(QorVXP::POLICY_STATUS(), QorVXP::EPolicy::NONE);
}

// The game is closed at the terms, then the answer to the yes is lost, and then all comes through.
TEST_F(SignInTest, WhatIsOpenAboutAnAccountIsAskedAgain) {
    ASSERT_TRUE(Start());
    const std::string player = QorVXP::SERVER_PID();
    Link(GOOGLE, "anna");
    // The unanswered policy leaves the links as the guest's start made them.
    EXPECT_THAT(Links(), ElementsAre("QOR_GUEST", "PARLO"));
    for (const bool isLost : {true, false}) {
        SCOPED_TRACE(isLost);
        Relaunch();
        Heard();
        ASSERT_TRUE(Start());
        // The batch carries the agreement and the link. Only its reply is lost, so the game cannot
        // tell whether they were stored and has to ask again.
        if (isLost) Order("batch", {Fault::LOSE_REPLY});
        Hub().AskAgain([this](bool isLinked) { heard += isLinked ? "yes " : "no "; });
        Wait(0.5);
        // The yes is given in the first round only. The second has to finish without asking for it
        // again.
        if (isLost) AnswerPolicy(true);
        // Closes up to three alerts, and prefers the close button where an alert has one.
        for (int alert = 0; alert < 3 && Top(); ++alert) Press(Control("BTN_close") ? "BTN_close" : "BTN_confirm");
        Wait(0.5);
        EXPECT_THAT(Heard(), testing::EndsWith(isLost ? "title " : "yes "));
    }
    EXPECT_EQ(QorVXP::SERVER_PID(), player);
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::google_plus);
    EXPECT_THAT(Links(), ElementsAre("PARLO_GOOGLE"));
}

TEST_F(SignInTest, ARefusedPolicyLeadsToTheTitleWhateverThePlatformDoes) {
    const auto refusesPolicy = [this] {
        QorVXP::SetPARLO_MEMBER_NO("77");
        Hub().GuestLoginByPolicyDeny();
        // Sixteen seconds of game time (64 times 0.25) are enough for a platform that never
        // answers to be given up.
        Frames(64, 0.25);
        EXPECT_EQ(QorVXP::PARLO_MEMBER_NO(), "");
        // Exactly one "title " is expected each time: a late answer must not send the player there
        // twice.
        return Heard();
    };
    EXPECT_EQ(refusesPolicy(), "title ");  // there is no provider
    ParloSDK::StaySilent(Api::INITIALIZE);
    QorVXP::ParloInitialize();
    EXPECT_EQ(refusesPolicy(), "title ");
    ParloSDK::AnswerAsUsual(Api::INITIALIZE);
    ASSERT_TRUE(Start());
    ParloSDK::Refuse(Api::LOGOUT, ParloSDK::FAIL);
    EXPECT_EQ(refusesPolicy(), "title ");
    ParloSDK::StaySilent(Api::LOGOUT);
    // The four cases are no provider, one that never gets ready, a refused logout and an
    // unanswered one.
    EXPECT_EQ(refusesPolicy(), "title ");
}

TEST_F(SignInTest, ThePretendScreenCanBeAnsweredAboveTheSpinner) {
    ASSERT_TRUE(Start());
    PretendSignIn::Install();
    const auto waiting = SimpleLoading::Show(3);
    // The screen is closed first and used second, each time in another language, while the same
    // spinner stays up.
    for (const bool signsIn : {false, true}) {
        UseTexts(signsIn ? "ko" : "en");
        SNSParlo::Current()->LoginByModuleType(GOOGLE);
        Press(signsIn ? "Robin" : "BTN_close");
        Frames(2);
        EXPECT_EQ(SNS::Instance()->isLogin(), signsIn);
    }
    EXPECT_EQ(QorVXP::ACCOUNT_TYPE(), QorVXP::AccountType::google_plus);
}

}  // namespace

TEST_F(SignInTest, TheAgeReachesTheServerAtOnceAndALogoutForgetsThePlayer) {
    ASSERT_TRUE(Start());
    QorVXP::UpdateUserAge({}, 14);
    Wait(0.5);
    EXPECT_THAT(LastArguments("offline/hb/log").Get("data"),
                testing::AllOf(testing::HasSubstr("USER_AGE_CONFIRM_DATE"), testing::HasSubstr("2026")));

    const std::string guest = QorVXP::QOR_GUEST_ID();
    Hub().Logout();
    // Joining both ids checks in one comparison that each is empty. The guest id stays, so the
    // device can find its guest again.
    EXPECT_EQ(QorVXP::SERVER_PID() + QorVXP::PARLO_MEMBER_NO(), "");
    EXPECT_EQ(QorVXP::QOR_GUEST_ID(), guest);
}

TEST_F(SignInTest, ARefusalOfTheGameServiceIsStoredAndAnswered) {
    // The flag starts as true, so the false at the end can only come from the refused sign-in. The
    // callback has to come even then, or whoever waits for it would be stuck.
    QorVXP::SetIS_GAMECETER_SIGN_IN(true);
    bool isAnswered = false;
    Hub().LoginSocialPlatform([&] { isAnswered = true; });
    EXPECT_TRUE(WaitUntil([&] { return isAnswered; }, 1));
    EXPECT_FALSE(QorVXP::IS_GAMECETER_SIGN_IN());
}
