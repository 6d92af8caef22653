/*
 * Checks when a stage row counts as open and what the stage queries make of the table: the last
 * stage, the counts, the playable episodes and the lookup by id and episode. The tables and the
 * player's record belong to shared instances, so the fixture empties them before and after a test.
 * A test adds rows, moves the player and then asks the queries, which read that shared state.
 */
#include "data/statics/Stage.h"

#include "Headless.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "data/statics/Diru1TubeStage.h"
#include "data/statics/Statics.h"

namespace {

class StageTable : public Headless {
protected:
    StageTable() { Clear(); }
    ~StageTable() override { Clear(); }

    static void Clear() {
        Statics::Instance().stage.Clear();
        Statics::Instance().diru1_tube_stage.Clear();
        ServerModel::Instance().stage_info = nullptr;
    }

    // Open for everybody.
    static ServerStatics::Stage& Add(int number, const std::string& id) {
        auto row = std::make_shared<ServerStatics::Stage>();
        row->number = number;
        row->id = id;
        row->deploy = "DEV,STAGE,SERVICE";
        row->market = row->inc_country = "all";
        row->max_version = "999.0.0";
        // A second row with the same number takes the place of the first. The reference leads to
        // the row in the table, so a test can still change a column after adding it.
        return *Statics::Instance().stage.Set(number, row);
    }

    static void PlayerIsAt(int stage) {
        ServerModel::Instance().stage_info = std::make_shared<ServerDatas::StageInfo>();
        ServerModel::Instance().stage_info->current_stage = stage;
    }
};

TEST_F(StageTable, AStageOpensAtItsDate) {
    const DateTime now = ServerModel::Instance().serverTime();
    ServerStatics::Stage& stage = Add(1, "STAGE_1");
    // The first pair spells out the type that the braces after it are converted to. A minute to
    // either side leaves room for the time that passes before the check.
    for (const auto& [date, isOpen] : {std::pair(now.AddMinutes(-1).ToText(), true),
                                       {now.AddMinutes(1).ToText(), false},
                                       {"null", true},
                                       {"soon", false}}) {
        stage.start_date = date;
        EXPECT_EQ(stage.CheckEnabled(), isOpen) << date;
    }
    stage.start_date = "";
    stage.deploy = "";
    EXPECT_FALSE(stage.CheckEnabled());
}

TEST_F(StageTable, TheRoadEndsAtTheLastOpenStage) {
    EXPECT_EQ(ServerStatics::Stage::GetLastStage(), 1);
    PlayerIsAt(5);
    EXPECT_FALSE(ServerStatics::Stage::IsLastStage());

    for (int number = 1; number <= 7; ++number) Add(number, "STAGE_" + std::to_string(number));
    Add(7, "STAGE_EVENT_3");
    // Without its max_version stage 6 is closed, so the road from 1 ends at 5, whatever comes
    // later.
    Add(6, "STAGE_6").max_version = "";
    Add(20, "STAGE_20");  // beyond a gap
    Statics& statics = Statics::Instance();
    EXPECT_EQ(ServerStatics::Stage::GetLastStage(), 5);
    EXPECT_EQ(statics.GetLastStageByEp(2), 5);
    EXPECT_EQ(statics.GetLastStageByEp(734), 1);
    EXPECT_EQ(statics.GetStageCount(1), 8);
    EXPECT_FALSE(ServerStatics::Stage::IsLastStage());
    EXPECT_FALSE(statics.AllStageCleared());
    // With the last stage at 5, a player at 5 still has it ahead of him; at 8 he is past it.
    PlayerIsAt(8);
    EXPECT_TRUE(ServerStatics::Stage::IsLastStage());
    EXPECT_TRUE(statics.AllStageCleared());
    EXPECT_EQ(statics.GetPlayableEpisodes(false), (std::vector{1, 2}));

    EXPECT_EQ(statics.GetStageCount(734), 0);
    ExpectLog(ELog::ERROR, "Not exist episode id");
}

TEST_F(StageTable, TheTubeHasStagesOfItsOwn) {
    Add(5, "STAGE_5").turn = 30;
    auto tube = std::make_shared<ServerStatics::Diru1TubeStage>();
    tube->number = 1;
    tube->id = "STAGE_5";
    tube->data = "packed";
    Statics& statics = Statics::Instance();
    EXPECT_FALSE(statics.GetStage("STAGE_5", 9998));
    statics.diru1_tube_stage.Set(1, tube);

    // Both rows share the id, and the episode picks the table: 9998 the tube, 2 the road. The
    // tube's turn stays 0 rather than taking the road's 30.
    const auto ofTube = statics.GetStage("STAGE_5", 9998), ofRoad = statics.GetStage("STAGE_5", 2);
    ASSERT_TRUE(ofTube && ofRoad);
    EXPECT_EQ(ofTube->EpId, 9998);
    EXPECT_EQ(ofTube->data, "packed");
    EXPECT_EQ(ofTube->turn, 0);
    EXPECT_EQ(ofRoad->EpId, 1);
    EXPECT_EQ(ofRoad->turn, 30);
    EXPECT_FALSE(statics.GetStage("STAGE_6", 1));
}

}  // namespace
