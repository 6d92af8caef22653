#include "assets/Installed.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/statics/rewards/SkinCollectReward.h"
#include "data/statics/world/EventMission.h"
#include "events/EventHelper.h"
#include "events/EventRows.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/PopupMissionEvent.h"
#include "server/UnseenRewards.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"

namespace {

// Lantern Wood is open.
class MissionEvents : public EventRows {
protected:
    static constexpr int ROUND = 1, NORMAL = 0, HARD = 1;

    MissionEvents() { Serve("permanent_event", R"([{"id": 1, "event_id": 735, "subevent_id": 1}])"); }
    ~MissionEvents() override { InGameDataManager::it().SetCurrentUiMode(NORMAL); }

    static EventHelper::Halloween19& Wood() { return EventHelper::Halloween19::It(); }
    static std::vector<int> PointsOf(int mode) {
        InGameDataManager::it().SetCurrentUiMode(mode);
        return Wood().GetClearPointInfo();
    }
};

TEST_F(MissionEvents, AHardStageEarnsMoreAndTheHotTimeDoublesIt) {
    using Points = std::vector<int>;  // all, and the bonus among them
    SignIn(20);
    Statics::Instance().assetbundle_url.Clear();  // else it waits for its pictures
    Wood().PreCheck(false);
    EXPECT_EQ(PointsOf(NORMAL), Points({10, 0}));
    EXPECT_EQ(PointsOf(HARD), Points({20, 0}));

    Offline().GrantAll(1004, "3:50001:1");
    EXPECT_TRUE(Wood().IsHotTimeEvent());
    EXPECT_EQ(PointsOf(HARD), Points({40, 20}));
    UseSetting("summer_event_clear_point", "7,15");
    EXPECT_EQ(PointsOf(NORMAL), Points({14, 7}));

    Json calls = Json::Array();
    Wood().UpdateClear(calls, false);
    Wood().UpdateClear(calls, false);
    EXPECT_EQ(Wood().TotalScore(), 28);
    EXPECT_EQ(calls.Count(), 0);
}

TEST_F(MissionEvents, AStageEarnsWhatWasPromisedAtItsStart) {
    SignIn(20);
    Statics::Instance().assetbundle_url.Clear();
    EventHelper::EventInstances();  // resets them when it is first asked
    Wood().PreCheck(false);
    int total = 0;
    for (const bool isHot : {true, false}) {  // hot time ends during the stage, and then it begins
        if (isHot) Offline().GrantAll(1004, "3:50001:1");
        Attempt::Begin("");
        if (isHot) Later(TimeSpan::FromDays(1));
        else Offline().GrantAll(1004, "3:50001:1");
        Wait(1.5);
        ASSERT_EQ(Wood().IsHotTimeEvent(), !isHot);
        Json calls = Json::Array();
        Wood().UpdateClear(calls, true);
        Attempt::End();
        EXPECT_EQ(Wood().TotalScore(), total += isHot ? 20 : 10);
    }
}

TEST_F(MissionEvents, ARewardIsGrantedOnce) {
    Serve("skin_collect_reward", R"([{"id": 1, "event_id": 735, "index": "step_1", "item_ids": "1:0:50"}])");
    SignIn(20);
    const int reward = 1, cash = Model().user_attr->cash;
    EXPECT_TRUE(Wood().ServerAPI_reward(ROUND, reward));
    EXPECT_EQ(Model().user_attr->cash, cash + 50);
    EXPECT_FALSE(Wood().ServerAPI_reward(ROUND, reward));
    EXPECT_EQ(Model().user_attr->cash, cash + 50);
}

// Whoever closes the game behind a mission's story doesn't meet the popup that hands its reward over.
TEST_F(MissionEvents, ARewardWithoutItsPopupIsPaidAtTheNextArrival) {
    Serve("skin_collect_reward",
          R"([{"id": 1, "event_id": 735, "index": "step_1", "total_point": 1, "item_ids": "1:0:50"},
        {"id": 2, "event_id": 735, "index": "step_2", "total_point": 2, "item_ids": "1:0:50"}])");
    SignIn(20);
    const int cash = Model().user_attr->cash;
    const auto state = std::make_shared<ServerDatas::EvMissionStat>();
    state->clear = 1;
    Model().ev_mission_stat_set.Set("WOOD_LANTERNS", state);
    for (int arrival = 1; arrival <= 2; ++arrival) {
        PopupManager::Instance().StartRoutine(
            Wood().Co_CheckEvent(EventHelper::EventBase::FlowStatus::EssentialCheck, [] { return true; }));
        Frames(3);
        EXPECT_EQ(Model().user_attr->cash, cash + 50);
    }
    EXPECT_EQ(UnseenRewards::All(1).items, "1:0:50");
}

// The gauge's width is no whole number, but the count of missions is.
TEST_F(MissionEvents, ARewardComesWithTheMissionThatEarnsIt) {
    SignIn(20);
    for (const std::string& bundle : {std::string(Wood().ASSETBUNDLE_KEY()), std::string("angel_reward")})
        InstallBundle(bundle);
    const auto row = std::make_shared<ServerStatics::EventMission>(*Statics::Instance().event_mission["WOOD_LANTERNS"]);
    int reward = 1;
    for (const auto& [done, missions] : {std::pair(13, 22), {7, 23}, {14, 23}, {15, 29}}) {
        Statics::Instance().event_mission.Clear();
        Statics::Instance().skin_collect_reward.Clear();
        Model().ev_mission_stat_set.Clear();
        for (int id = 1; id <= missions; ++id) {
            const auto mission = std::make_shared<ServerStatics::EventMission>(*row);
            mission->id = Text::From(id);
            Statics::Instance().event_mission.Set(mission->id, mission);
            if (id > done) continue;
            const auto state = std::make_shared<ServerDatas::EvMissionStat>();
            state->clear = 1;
            Model().ev_mission_stat_set.Set(mission->id, state);
        }
        for (const int points : {done, done + 1}) {
            const auto prize = std::make_shared<ServerStatics::SkinCollectReward>();
            prize->id = reward++;
            prize->event_id = Wood().EventId();
            prize->total_point = points;
            prize->item_ids = "1:0:50";
            Statics::Instance().skin_collect_reward.Set(prize->id, prize);
        }
        PopupManager::Instance().Show<PopupHalloween19>(
            {{PopupMissionEvent::EParam::event_data, *Statics::Instance().permanent_event[ROUND]}});
        Wait(4);
        EXPECT_TRUE(Wood().IsTaken(ROUND, reward - 2)) << done << " of " << missions;
        EXPECT_FALSE(Wood().IsTaken(ROUND, reward - 1)) << done << " of " << missions;
        PopupManager::Instance().Clear();
        Frames(2);
    }
}

}  // namespace
