/*
 * Tests linking a Facebook account, fetching friends, showing the account's picture and redeeming
 * coupons. ParloSDK plays the platform and is told what to answer, while the local server gives
 * its own answers or the errors ordered from it. Login and AskForFriends start a request; the
 * tests then let frames run and look at the names, the calls made and the player's data.
 */
#include "Setting.h"
#include "WireClient.h"
#include "account/SigningIn.h"
#include "data/model/records/Friend.h"
#include "data/model/records/UserProfile.h"
#include "data/statics/TableReader.h"
#include "locale/ProjectExtensions.h"
#include "tools/PretendSignIn.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

class Facebook : public SigningIn {
protected:
    Facebook() {
        // A constructor can't use ASSERT, which returns from its function, so a failed start is
        // only noted here.
        EXPECT_TRUE(Start());
        QorVXP::SetPOLICY_STATUS(QorVXP::EPolicy::AGREED);
    }

    // "yes", or "no" with the message.
    static std::string Login() {
        // Empty means that no answer has come. A refusal without a message is still "no " with its
        // space, so the two can't be confused.
        std::string answer;
        Hub().LoginFacebook(
            [&](bool isSuccess, const std::string& text) { answer = isSuccess ? "yes" : "no " + text; });
        EXPECT_TRUE(WaitUntil([&] { return !answer.empty() || Top(); }));
        // The callback writes to answer by reference, so this press can still fill it before the
        // return.
        if (answer.empty()) Press("BTN_confirm");  // they read that it is linked
        return answer;
    }

    // An empty next marks the last page; the test of the friends gives "second" first, and then ""
    // for the page that follows.
    static void AnswerWithPage(const std::string& friends, const std::string& next) {
        ParloSDK::AnswerWith(Api::FACEBOOK_FRIEND_LIST,
                             Json::Object().Set("friendList", Json::Parse(friends)).Set("nextpath", next));
    }

    void AskForFriends() {
        const auto note = [this](bool, const QorVXP::FacebookFriends& friends) {
            for (const auto& [id, one] : friends) names.push_back(one->name);
        };
        // The callback appends, so names are emptied first, and they stay empty if no answer
        // comes. Taking NewCalls drops the calls made earlier, so the next look shows what this
        // request caused.
        names.clear();
        NewCalls();
        Hub().GetFacebookFriendsList(note, std::nullopt);
    }

    std::vector<std::string> names;
};

TEST_F(Facebook, OnlyASuccessfulSignInSignsInAndLinks) {
    EXPECT_EQ(Login(), "no ");
    EXPECT_FALSE(SNS::Instance()->isLogin());

    ParloSDK::SetAccountChooser([](Module, ParloSDK::Chosen chosen) { chosen("anna"); });
    const std::string player = QorVXP::SERVER_PID();
    EXPECT_EQ(Login(), "yes");
    EXPECT_THAT(NewCalls(), Contains("all links"));
    EXPECT_EQ(QorVXP::SERVER_PID(), player);
    EXPECT_NE(Hub().FACEBOOK_ACCESS_TOKEN, "");
    EXPECT_EQ(Login(), "no " + ProjectExtensions::Locale("POPUP_FACEBOOK_LOGIN_FAIL_PLEASE_DISCONNECT"));
}

TEST_F(Facebook, FriendsComeInPagesAreCachedAndReachTheServerOnceItHasAnswered) {
    WireClient ben("ben");
    ben.playerId = "555";
    ben.Call("vxp/platform", {{"platform", "FACEBOOK"}, {"platform_id", "id_of_ben"}, {"server_pid", "555"}});
    ben.LogIn();
    ben.Call("friend/list/set", {{"friend_list", QorVXP::SERVER_PID()}});
    QorVXP::SetFACEBOOK_ID("me");
    // The first look-up of players by platform id fails, so the names arrive while the friends
    // stay empty.
    Order("vxp/server/pid", {Fault::ERROR, 9004});
    AnswerWithPage(R"([{"id": "id_of_ben", "name": "Ben"}])", "second");
    AskForFriends();
    // Ben comes twice, and the name from the first page wins. Cleo has no account on the server,
    // so she is named here but isn't among the friends later.
    AnswerWithPage(R"([{"id": "id_of_ben", "name": "Again"}, {"id": "id_of_cleo", "name": "Cleo"}])", "");
    Wait(1);
    EXPECT_THAT(names, ElementsAre("Ben", "Cleo"));
    EXPECT_THAT(SNS::Instance()->friends, IsEmpty());

    // From here on, names can only come from the cache.
    ParloSDK::StaySilent(Api::FACEBOOK_FRIEND_LIST);
    UseSetting("facebook_log_enable", "0");  // its lines travel in batches too
    ASSERT_TRUE(TableReader::Read(Statics::Instance(), "error_msgs", Json::Parse(R"([{"code": 9003, "type": 4}])")));
    Order("batch", {Fault::ERROR, 9003});  // which leads to the title when the player has asked for something
    AskForFriends();
    Wait(1);
    EXPECT_FALSE(Top());
    EXPECT_FALSE(ServerModel::Instance().friend_set.Has("555"));

    AskForFriends();
    Wait(1);
    EXPECT_THAT(names, ElementsAre("Ben", "Cleo"));
    EXPECT_THAT(NewCalls(), Contains("vxp/server/pid")) << "the server doesn't have them yet";
    ASSERT_EQ(SNS::Instance()->friends.size(), 1u);
    EXPECT_EQ(SNS::Instance()->friendsByServiceUserId.Get("555")->nickname, "Ben");
    EXPECT_TRUE(ServerModel::Instance().friend_set.Has("555"));

    AskForFriends();
    Wait(1);
    EXPECT_THAT(NewCalls(), testing::Not(Contains("vxp/server/pid")));

    Later(TimeSpan::FromMinutes(31));
    AskForFriends();  // the cache is stale, and the platform stays silent
    Wait(1);
    EXPECT_THAT(names, IsEmpty());
    Relaunch();
    EXPECT_EQ(Hub().CachedFacebookFriendList().Get("id_of_ben")->name, "Ben") << "he keeps his name all the same";

    // Cleo doesn't play, so her platform id may go out in vxp/ calls alone; another path that
    // carries it fails the test.
    for (const auto& [path, arguments] : gameServer->Journal())
        for (const auto& [name, value] : arguments)
            EXPECT_TRUE(path.starts_with("vxp/") || !Text::Contains(value, "id_of_cleo")) << path;
}

TEST_F(Facebook, ThePretendPlatformHasFriendsAndANameAndAPictureForHim) {
    WireClient sam("sam");  // another player on this machine
    // LogIn comes first because it fills playerId, which the linking call then sends.
    sam.LogIn();
    sam.Call("vxp/platform",
             {{"platform", "FACEBOOK"}, {"platform_id", ParloSDK::FacebookIdOf("Sam")}, {"server_pid", sam.playerId}});
    PretendSignIn::Install();
    ParloSDK::SetAccountChooser([](Module, ParloSDK::Chosen chosen) { chosen("Robin"); });
    ASSERT_EQ(Login(), "yes");
    EXPECT_EQ(QorVXP::FACEBOOK_NAME(), "Robin");
    EXPECT_EQ(QorVXP::THUMBNAIL_URL(), "pictures/people.robin");
    Wait(1);
    const auto& friends = ServerModel::Instance().friend_set;
    EXPECT_EQ(friends.Count(), 12) << "the neighbours; Sam's game hasn't named Robin yet";
    // Sam names Robin's player, and the list is asked for again: 12 friends become 13.
    sam.Call("friend/list/set", {{"friend_list", QorVXP::SERVER_PID()}});
    Server::Instance().friend_list({}, false);
    Wait(0.5);
    ASSERT_EQ(friends.Count(), 13) << "Alex doesn't play";
    EXPECT_EQ(friends.Get(sam.playerId)->GetNickname(), "Sam");
    const Json ofSam = sam.Call("friend/list")["friend_set"][QorVXP::SERVER_PID()];
    EXPECT_EQ(ofSam["facebook_id"].AsText(), QorVXP::FACEBOOK_ID()) << "by which his game finds Robin's name";
    const auto nell = friends.Get("1001");
    EXPECT_EQ(nell->user_id, "1");
    EXPECT_EQ(nell->GetNickname(), "Nell");
    EXPECT_EQ(nell->GetProfileUrl(), "pictures/people.nell");
    EXPECT_GE(nell->GetStageNumber(), 24);
}

TEST_F(Facebook, OthersSeeAnAccountsPictureAsSoonAsItIsLinked) {
    PretendSignIn::Install();
    ParloSDK::SetAccountChooser([](Module, ParloSDK::Chosen chosen) { chosen("Robin"); });
    // Sends the profile while there is no picture yet, so the change seen later comes from the
    // linking.
    QorVXP::UpdateProfile(1, false);  // as the title does
    Wait(0.5);
    const auto picture = [] { return ProjectExtensions::Decrypt(ServerModel::Instance().user_profile->img_url); };
    ASSERT_EQ(picture(), "");
    ASSERT_EQ(Login(), "yes");
    Wait(0.5);
    EXPECT_EQ(picture(), "pictures/people.robin");
    EXPECT_EQ(ServerModel::Instance().user_profile->img_visible, "1");
}

TEST_F(Facebook, ASilentPlatformIsGivenUp) {
    ParloSDK::StaySilent(Api::LOGIN);
    // The platform gives no answer, so the game has to give up by itself within the 30 seconds
    // that Login waits.
    EXPECT_EQ(Login(), "no ");
}

TEST_F(Facebook, ACouponIsAnsweredWhenTheServerHasAnswered) {
    PretendSignIn::Install();
    std::vector<int> codes;
    const auto redeem = [&](const char* coupon) {
        QorParloSDK::CouponRequest([&](const auto& result) { codes.push_back(result.return_code); }, coupon, 1);
        Wait(0.5);
    };
    redeem("TOAS-TAND-JAMT-ODAY");
    redeem("LIGH-TSON-THEW-ATER");
    redeem("BUTT-ERBE-FORE-DAWN");
    redeem("WEND-ELHI-DESA-GAIN");
    redeem("NOTH-INGA-TALL-HERE");
    // Once sorted, the codes no longer depend on which coupon gave which: one success in front,
    // three expired and one unknown at the back make up all five.
    std::ranges::sort(codes);
    EXPECT_EQ(codes.front(), ParloSDK::SUCCESS);
    EXPECT_EQ(codes.back(), ParloSDK::COUPON_UNKNOWN);
    EXPECT_EQ(std::ranges::count(codes, ParloSDK::COUPON_EXPIRED), 3);
}
