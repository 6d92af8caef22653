/*
 * Checks when the help favours a block colour, how strongly, and how its points rise and fall. The
 * tests set rules, points and the support text of stage 7, run Init, and then ask for help, draw
 * many blocks or read the stored points. Rules and points lie outside the manager, so they are put
 * in place before Init.
 */
#include "stage/records/InGameSupporterManager.h"

#include "Setting.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/statics/TableReader.h"
#include "data/statics/shop/Payment.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "server/SessionManager.h"
#include "stage/InGameFlowController.h"
#include "stage/StageScene.h"
#include "storage/ELOCAL_DATA_KEY.h"

class QuietHelp : public StageScene {
protected:
    QuietHelp() {
        // The rows aren't in order of their points: 7 points take the row for 5 with 40 percent,
        // 12 the row for 10 with 100.
        TableReader::Read(Statics::Instance(), "ingame_supporter", Json::Parse(R"([
            {"id": 1, "point": 0, "block_count_5": 0}, {"id": 2, "point": 10, "block_count_5": 100},
            {"id": 3, "point": 5, "block_count_5": 40}])"));
        Rules(R"({"point": {"max": 50}, "target": {}, "sleep_user_bonus": {}})");
        Play(7);
    }

    static InGameSupporterManager& Help() { return InGameSupporterManager::it(); }
    static void Rules(const std::string& text) { UseSetting("ingame_supporter_data", text); }
    static int Points() { return ELOCAL_DATA_KEY::INGAME_BLOCK_SUPPORTER_POINT.Get(); }
    static void Begin(int points, const char* supportBlock = "3,2") {
        ELOCAL_DATA_KEY::INGAME_BLOCK_SUPPORTER_POINT.Set(points);
        Statics::Instance().stage.Get(7)->support_block = supportBlock;
        Help().Init();
    }
    static int PercentOfThirdColour() {  // -1 without help
        if (!Help().SupportRequired()) return -1;
        int count = 0;
        for (int i = 0; i < 2000; ++i) count += Help().GetBlockType() == 3;
        // Rounds to the nearest ten percent so that chance doesn't upset the test: a share of 40
        // gives about 800 of 2000 draws, and 700 to 899 all come out as 40.
        return (count + 100) / 200 * 10;
    }
};

TEST_F(QuietHelp, FollowsThePointsAndTheStage) {
    struct Case {
        int points;
        const char* supportBlock;
        int percent;
    };
    // The first element names the type, which lets the plain braces after it follow suit. Points
    // of 7 bring help and 9 don't, though both lie between the same rows, so the row alone doesn't
    // decide.
    for (const Case& c : {Case{1, "3,2", -1},
                          {2, "3,2", 0},
                          {7, "3,2", 40},
                          {9, "3,2", -1},
                          {12, "3,2", 100},
                          {15, "3,2", 100},
                          {15, "", -1},
                          {15, "3", -1},
                          {15, "3,x", -1},
                          {15, "999,2", -1}}) {
        Begin(c.points, c.supportBlock);
        EXPECT_EQ(PercentOfThirdColour(), c.percent) << c.points << " " << c.supportBlock;
    }
    Begin(15);
    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::LASTPANG);
    // The same points give 100 before the state changes; in LASTPANG the colour falls to one block
    // in five.
    EXPECT_EQ(PercentOfThirdColour(), 20);
}

TEST_F(QuietHelp, PointsStayWithinTheirBoundsAndUntouchedWithoutRules) {
    // A failure adds one, up to the max of 50. A clear takes ten but stops at zero, so 14 becomes
    // 4 and 7 becomes 0.
    for (const auto& [before, result, after] : {std::tuple(7, EMissionResult::FAIL, 8),
                                                {50, EMissionResult::FAIL, 50},
                                                {14, EMissionResult::CLEAR, 4},
                                                {7, EMissionResult::CLEAR, 0}}) {
        Begin(before);
        Help().UpdatePoint(result);
        EXPECT_EQ(Points(), after);
    }
    for (const char* rules : {"", "{no JSON", R"({"point": {}})"}) {
        Rules(rules);
        Begin(15);
        EXPECT_FALSE(Help().SupportRequired());
        Help().UpdatePoint(EMissionResult::FAIL);
        EXPECT_EQ(Points(), 15) << rules;
    }
}

TEST_F(QuietHelp, AnAbsenceIsRewardedOnce) {
    for (const auto& [hours, bonus] : {std::pair(23, 0), {50, 10}, {200, 35}}) {
        const double lastPlay = DateTime::UtcNow().AddHours(-hours).UnixMilliseconds() / 1000;
        ELOCAL_DATA_KEY::LAST_GAME_PLAY_TIME.Set(Text::From(lastPlay));
        SessionManager::Instance().UpdateLastPlayedTime();
        Begin(1);
        // A second Init after the same absence must add nothing. The bonus doesn't grow evenly:
        // two full days give 10, eight give 35 and not 40.
        Help().Init();
        EXPECT_EQ(Points(), 1 + bonus) << hours;
    }
}

TEST_F(QuietHelp, IsNotForThoseWhoPayMuch) {
    auto product = std::make_shared<ServerStatics::Payment>();
    product->id = 1;
    product->price = 10;
    Statics::Instance().payment.Set(1, product);
    ServerModel::Instance().payment_stats_total_set.Set(
        "1", std::make_shared<ServerDatas::PaymentStatsTotal>("1", "2", "2025-01-01 00:00:00,2026-01-04 00:00:00"));
    // Two payments of 10 make 20, and help ends once the sum is above the limit, so 20 passes and
    // 19 doesn't. With in_day only the later payment counts, which moves the edge to 10.
    for (const auto& [target, isHelped] : {std::pair(R"({"price": 20})", true),
                                           {R"({"price": 19})", false},
                                           {R"({"price": 10, "in_day": 7})", true},
                                           {R"({"price": 9, "in_day": 7})", false}}) {
        Rules(std::string(R"({"point": {"max": 50}, "target": )") + target + "}");
        Begin(15);
        EXPECT_EQ(Help().SupportRequired(), isHelped) << target;
    }
}
