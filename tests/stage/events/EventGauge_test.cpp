#include "Board.h"
#include "data/PTEnums.h"
#include "engine/interface/RectTransform.h"
#include "engine/values/Json.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/Spring.h"
#include "stage/events/EventBlockGaugeUI.h"
#include "stage/events/EventStage.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutorialSceneImporter.h"

using namespace EventHelper;

class FeastGauge : public EventStage {
protected:
    static void Send(int energies) { LayerManager::it().InGameUI()->UpdateEventBlockGauge(energies); }
};

TEST_F(FeastGauge, FillsWithRemovedBlocksAndPaysWithItsOwn) {
    Schedule(Halloween::It());
    Begin(Written(9));
    Picture("gauge_empty");
    for (int throws = 0; throws < 20 && !seenBlocks.contains(EBlockType::SPECIAL_DOUBLE_BOMB_LV_2); ++throws) {
        Throw(EBlockType::SPECIAL_MATCH_LT);
        if (throws == 1) Wait(0.8), Picture("gauge_energy");
        ASSERT_TRUE(ComesToRest());
    }
    Picture("gauge_pumpkins");
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_DOUBLE_BOMB_LV_2), 3);
}

TEST_F(FeastGauge, KeepsWhatItHeldBeyondFull) {
    Schedule(Spring::It());
    Begin(Written(9));
    Send(24);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_POINT_ATTACKER), 0);
    Send(1);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_POINT_ATTACKER), 3);
    Send(50);
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::Count(EBlockType::SPECIAL_POINT_ATTACKER), 9) << "for twice a full gauge";
    Picture("gauge_flowers");
}

TEST_F(FeastGauge, BelongsToOneFeastAtATime) {
    Schedule(Christmas::It());
    Schedule(Halloween::It());
    Begin(Written(9));
    EXPECT_TRUE(Events().IsChristmasEventRunning());
    EXPECT_EQ(Events().GetRunningEventGaugeBlockEventId(), int(Halloween::EVENT_ID));
    EXPECT_EQ(Events().GetRunningEventGaugeBlockId(), int(EBlockType::SPECIAL_DOUBLE_BOMB_LV_2));
}

TEST_F(FeastGauge, WaitsForTheEndOfTheTutorial) {
    const auto isIn = [] {
        return LayerManager::it().InGameUI()->EventGaugeUI()->GetComponent<RectTransform>()->AnchoredPosition().x < 0;
    };
    Schedule(Halloween::It());
    const int introducesBooster = InGameItemManager::it().GetItemUnlockStage(PTEnums::INGAME_ZUDAVU);
    for (const int stage : {30, introducesBooster}) {
        SCOPED_TRACE(stage);
        ServerModel::Instance().stage_info->current_stage = stage;
        InGameTutoManager::it().SetItemTutorialMode();
        Enter(7).tutorial_data =
            InGameTutorialSceneImporter::Compress(Json::Parse(R"({"scene_datas": [{"delay": 3}]})"));
        Play(7);
        Wait(1);
        ASSERT_TRUE(InGameTutoManager::it().IsPlaying());
        EXPECT_FALSE(isIn());
        EXPECT_TRUE(WaitUntil(isIn, 5));
        InGameStarter::EndRunningStage();
    }
}

struct Feast {
    const char* name;
    const EventBase& (*event)();
    int block;
};
static void PrintTo(const Feast& feast, std::ostream* out) { *out << feast.name; }

class FeastBlocks : public EventStage, public testing::WithParamInterface<Feast> {};

TEST_P(FeastBlocks, GoOffAndBearRoughPlay) {
    Schedule(GetParam().event());
    Begin(Written(GetParam().block == EBlockType::SPECIAL_DOUBLE_BOMB_LV_2 ? 26 : 31));
    const std::string name = GetParam().name;
    for (const double seconds : {0.3, 0.9, 1.4}) {
        Throw(GetParam().block, 60);
        Wait(seconds);
        Picture("feast_" + name + std::to_string(int(seconds * 10)));
        ASSERT_TRUE(ComesToRest());
    }
    PlayRoughly(Written(20), 3, 1);
    EXPECT_TRUE(seenBlocks.contains(GetParam().block));
}

INSTANTIATE_TEST_SUITE_P(, FeastBlocks,
                         testing::Values(Feast{"halloween", []() -> const EventBase& { return Halloween::It(); },
                                               EBlockType::SPECIAL_DOUBLE_BOMB_LV_2},
                                         Feast{"christmas", []() -> const EventBase& { return Christmas::It(); },
                                               EBlockType::SPECIAL_POINT_ATTACKER},
                                         Feast{"spring", []() -> const EventBase& { return Spring::It(); },
                                               EBlockType::SPECIAL_POINT_ATTACKER}),
                         [](const auto& info) { return std::string(info.param.name); });
