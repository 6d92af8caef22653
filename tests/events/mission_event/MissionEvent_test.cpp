#include "data/model/records/UserAttr.h"
#include "events/EventRows.h"
#include "events/mission_event/Halloween19.h"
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

TEST_F(MissionEvents, ARewardIsGrantedOnce) {
    SignIn(20);
    const int reward = 7351, cash = Model().user_attr->cash;
    EXPECT_TRUE(Wood().ServerAPI_reward(ROUND, reward));
    EXPECT_EQ(Model().user_attr->cash, cash + 50);
    EXPECT_FALSE(Wood().ServerAPI_reward(ROUND, reward));
    EXPECT_EQ(Model().user_attr->cash, cash + 50);
}

}  // namespace
