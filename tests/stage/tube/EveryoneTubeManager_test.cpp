/*
 * Checks which levels a run picks by the steps of its season, which effect a number of likes has,
 * and what a box pays. Begin enters a season through TubeRun and then replaces the levels and
 * steps in Statics. Prepare starts a run afresh from these tables, so a test changes them first
 * and calls it afterwards. The levels share one data text and are told apart by their names.
 */
#include "stage/tube/EveryoneTubeManager.h"

#include <map>

#include "TubeRun.h"
#include "data/statics/Diru1TubeStage.h"
#include "data/statics/tube/Diru1TubeEvent.h"
#include "data/statics/tube/TubeReward.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupSimple.h"

// Levels are only chosen here, not built.
class TubeLevels : public TubeRun {
protected:
    void Begin(const std::string& tierSteps) {
        Enter("goal box 1");
        auto& levels = Statics::Instance().diru1_tube_stage;
        // A copy, because Clear drops the record that the text belongs to.
        const std::string data = levels.First().value->data;
        levels.Clear();
        for (const int number : {101, 102, 103, 201, 301}) {
            auto level = std::make_shared<ServerStatics::Diru1TubeStage>();
            level->number = number;
            level->tier = number / 100;
            level->id = Text::Format("TUBE_{0}", number);
            // Only 201 gets type 1, which makes it the hidden level that NextTier expects.
            level->type = number == 201;
            level->data = data;
            levels.Set(number, level);
        }
        Statics::Instance().diru1_tube_event.First().value->tier_step = tierSteps;
    }
    static void Prepare() {
        Run().Init([](bool isReady) { EXPECT_TRUE(isReady); });
    }
    static int NextTier() {
        EXPECT_TRUE(Run().LoadNextStage());
        EXPECT_EQ(Run().IsHiddenLevel(), Run().CurrentStageName() == "TUBE_201");
        // The name is TUBE_ and the number, so the character at 5 is the tier: TUBE_201 gives 2.
        return Run().CurrentStageName()[5] - '0';
    }
};

TEST_F(TubeLevels, TiersFollowTheSeasonsStepsAndNoLevelComesTwice) {
    // The steps 1,3,1,1 use up the three levels of tier 1 and the one of tier 3. Step 9 has no
    // levels, so the fifth comes from what is unused, which is 201. Then the choice starts over,
    // and ten levels bring each of the five twice.
    Begin("1,3,1,1,9");
    for (int run = 0; run < 5; ++run) {
        Prepare();
        std::string tiers;
        std::map<std::string, int> times;
        for (int level = 0; level < 10; ++level) {
            tiers += std::to_string(NextTier());
            ++times[Run().CurrentStageName()];
        }
        EXPECT_EQ(tiers.substr(0, 5), "13112");  // only that one is left
        EXPECT_EQ(times.size(), 5u);
        for (const auto& [name, count] : times) EXPECT_EQ(count, 2) << name;
    }

    // A tier without levels, and a broken level.
    Statics::Instance().diru1_tube_event.First().value->tier_step = "5,0";
    // A refused level costs a line in the log and not the run: NextTier still expects a stage each
    // time, taken from the four others.
    Statics::Instance().diru1_tube_stage.Get(201)->data = "broken";
    Prepare();
    for (int level = 0; level < 10; ++level) EXPECT_NE(NextTier(), 2);
    ExpectLog(ELog::ERROR, "A stage was refused");
}

TEST_F(TubeLevels, WithoutLevelsOrSeasonNothingBegins) {
    Begin("");
    Statics::Instance().diru1_tube_stage.Clear();
    Prepare();
    // Init has succeeded without levels, so the lack shows only here, as a popup instead of a run.
    InGameStarter::StartEveryoneTube();
    EXPECT_TRUE(Opens<PopupSimple>());
    EXPECT_FALSE(Run().IsPlaying());
    Press("BTN_confirm");

    const auto fails = [] {
        bool isReady = true;
        // The result is read right after the call, so Init has to answer before it returns.
        Run().Init([&](bool ready) { isReady = ready; });
        return !isReady && !Run().IsPlaying();
    };
    // First the row of the event is missing while its campaign goes on. Nine days later the
    // campaign is over too, and PreCheck has to look again after the clock has moved.
    Statics::Instance().diru1_tube_event.Clear();
    EXPECT_TRUE(fails());
    ExpectLog(ELog::ERROR, "_targetEventData == null");
    Later(TimeSpan::FromDays(9));
    Frames(1);
    EventHelper::PreCheck(false);
    EXPECT_TRUE(fails());
    ExpectLog(ELog::ERROR, "eventList.count <= 0");
    EXPECT_EQ(Run().GetEventCampaign(), "");
}

TEST_F(TubeLevels, HowMuchIsMadeOfLikes) {
    Begin("");
    struct Case {
        const char* steps;
        std::vector<int> levels;  // of 0, 15, 50, 90 and 150 likes
    };
    // The level is the index of the range that holds the likes, and 0 outside them all. Fewer than
    // three whole ranges are not used, and the built-in ones stand in. In the last case 15 lies in
    // 11-60 and gives 1, and 150 lies in 61-200 and gives 2.
    for (const Case& c : {Case{"", {0, 0, 1, 2, 0}},
                          {"0-10,11-20", {0, 0, 1, 2, 0}},
                          {"0-10,11-20,21", {0, 0, 1, 2, 0}},
                          {"0-10,11-60,61-200", {0, 1, 1, 2, 2}}}) {
        Statics::Instance().diru1_tube_event.First().value->like_effect_step = c.steps;
        Prepare();
        std::vector<int> levels;
        for (const int likes : {0, 15, 50, 90, 150}) levels.push_back(Run().GetEffectLevel(likes));
        EXPECT_EQ(levels, c.levels) << c.steps;
    }
}

TEST_F(TubeLevels, WhatABoxPays) {
    Begin("");
    StartRun("tuto");
    struct Case {
        const char* reward;
        int likes;
        const char* goods;
        const char* error = nullptr;
    };
    auto& rewards = Statics::Instance().tube_reward;
    // Two parts are an effect with a range, so 1:3-3 is exactly three likes, and three parts are
    // goods. A range that lacks its end or is no number is logged and pays nothing.
    for (const Case& c : {Case{"1:3-3", 3, ""},
                          {"2:1-1", 0, ""},  // the effect brings the turns
                          {"3:7-9", 0, ""},
                          {"1:5", 0, "", "tube_reward items info has problem"},
                          {"1:5-x", 0, "", "tube_reward items info has problem"},
                          {"1:0:20", 10, "1:0:20"}}) {  // the second one is over its limit
        SCOPED_TRACE(c.reward);
        rewards.First().value->items = c.reward;
        rewards.First().value->limit = rewards.First().value->limit_group = 1;
        // What the case before has earned must go first, or it would count in this one.
        Run().Clear(true);
        Prepare();
        for (int box = 0; box < (*c.goods ? 2 : 1); ++box) Run().OnRemovedDeliveryBox(50);
        if (c.error) ExpectLog(ELog::ERROR, c.error);
        EXPECT_EQ(Likes(), c.likes);
        EXPECT_EQ(Run().GetItemResult(), c.goods);
    }
    rewards.Clear();
    Prepare();
    Run().OnRemovedDeliveryBox(50);
    ExpectLog(ELog::ERROR, "targetReward is null");
}
