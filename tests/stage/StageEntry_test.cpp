/*
 * Starts, restarts and leaves whole stages, and checks what the game's shared singletons hold
 * afterwards. A test first writes rows into the table of stages with Enter and sets the flags of
 * InGameStarter, because both have to stand before the stage is read. Then it goes in by Play,
 * which waits until the stage can be played, by Open, which doesn't wait, or by
 * InGameStarter::Load where the data of the stage is enough.
 */
#include "StageScene.h"
#include "app/SceneParamManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "data/statics/Diru1TubeStage.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"

class StageEntry : public StageScene {
protected:
    // Without a ranking the player counts as one who never took part; a test that needs a level
    // sets its own.
    StageEntry() { ServerModel::Instance().ranking = nullptr; }
    // The flag and the ranking rows live in singletons that outlast the fixture, so they would
    // reach the next test. The base class clears the table of stages after this.
    ~StageEntry() override {
        InGameStarter::SetHighLevel(false);
        Statics::Instance().ranking_stage.Clear();
    }

    static int CountComponents() { return int(GameObject::FindComponents<Component>(true).size()); }
};

TEST_F(StageEntry, AStageOpensAndIsLeft) {
    Play(7);
    EXPECT_TRUE(Scene::IsLoaded("GameMain"));
    // The default board has 9 rows of 11 cells, so the cells run from 0 to 98 and none may be
    // empty.
    for (int cell = 0; cell < 99; ++cell) EXPECT_TRUE(LayerManager::it().BlockLayer()->GetBlockAt(cell)) << cell;
    EXPECT_EQ(TextOf("remainTurn"), "25");
    EXPECT_EQ(TextOf("stageId"), "7");

    Leave();
    EXPECT_FALSE(InGame::isInitialized);
    EXPECT_FALSE(InGameController::Instance().Active());
    Frames(30);  // nothing of the stage goes on
}

TEST_F(StageEntry, ARunOfTheTubeIsOverByThen) {
    InGameStarter::SetTube(true);  // which the map lifts once the server answers
    Play(7);
    EXPECT_FALSE(InGameStarter::IsTube());
}

TEST_F(StageEntry, ItsUncoveringIsHeard) {
    // Open instead of Play, since Play returns after the first motion, when the sound of the
    // transition may be over.
    Open(7);
    SoundManager& sounds = SoundManager::Instance();
    ASSERT_TRUE(WaitUntil([&] { return sounds.IsPlaying("BGM_Ingame", "bgm"); }));
    EXPECT_TRUE(sounds.IsPlaying("UI_Transition", "sfx_ui"));
}

TEST_F(StageEntry, ItBeginsAnewWithoutALeftover) {
    Play(7);
    int objects = 0;
    for (int time = 0; time < 10; ++time) {
        // The pauses grow from 0 to 63 frames, so the restarts hit different moments.
        Frames(time * 7);  // also in the middle of its opening
        InGameStarter::Restart();
        EXPECT_FALSE(InGame::isInitialized) << time;
        // After an odd pass the next restart comes without waiting for a playable stage. The last
        // pass, 9, is odd too, which is why there is one more wait below the loop.
        if (time % 2) continue;
        ASSERT_TRUE(WaitUntil(IsPlayable)) << time;
        // The count is taken after three restarts and compared after seven more. It has to be
        // equal, so a single component left by a restart shows.
        if (time == 2) objects = CountComponents();
    }
    ASSERT_TRUE(WaitUntil(IsPlayable));
    EXPECT_GT(objects, 0);
    EXPECT_EQ(CountComponents(), objects);
}

TEST_F(StageEntry, AStageThatCannotBeReadIsNotEntered) {
    // Gives the game a current stage, which the two failed starts must leave as it is.
    ASSERT_TRUE(InGameStarter::Load("STAGE_7", 1));
    // STAGE_8 has a row with unreadable data, while STAGE_9 has no row at all. Both have to end in
    // the same way.
    Enter(8).data = "damaged";
    for (const char* id : {"STAGE_8", "STAGE_9"}) {
        // Emptied before the start, so that a parameter found afterwards can only come from the
        // failed start.
        SceneParamManager::Instance().Clear();
        InGameStarter::Start(id, 1);
        Frames(3);
        ExpectLog(ELog::LOG, "STAGE_NOT_AVAILABLE");
        EXPECT_FALSE(Scene::IsLoaded("GameMain")) << id;
        EXPECT_EQ(InGameDataManager::it().CurrentStageId(), "STAGE_7");
        EXPECT_EQ(StageDataManager::it().stageData.stageName, "STAGE_7");
        EXPECT_FALSE(SceneParamManager::Instance().GetParam());
    }
    ExpectLog(ELog::ERROR, "damaged");
}

TEST_F(StageEntry, WhatAStageForbidsHoldsHoweverItIsStarted) {
    // Enter returns the row in the table itself, so a field can be changed after the row is set.
    Enter(8).not_allowed_item = "3001,3011";
    const auto isForbidden = [] { return InGameItemManager::it().IsNotAllowedItem(3011); };
    for (const int before : {7, 8}) {  // the last one is still running
        Play(before);
        Play(8);
        EXPECT_TRUE(isForbidden()) << before;
    }
    // A restart doesn't pass through Start, so the list of forbidden items has to survive or be
    // read again here.
    InGameStarter::Restart();
    EXPECT_TRUE(isForbidden());
    Play(7);
    EXPECT_FALSE(isForbidden());
    InGameStarter::SetHighLevel(true);
    Play(8);
    EXPECT_FALSE(isForbidden()) << "the ranking draws stages that keep it from new players";
}

TEST_F(StageEntry, TheRankingLeavesOutNothingOfTheFirstStages) {
    Enter(1);
    // The same stage is played both ways; all three expectations turn around with the flag alone.
    for (const bool isRanked : {false, true}) {
        InGameStarter::SetHighLevel(isRanked);
        Play(1);
        const InGameUI& display = *LayerManager::it().InGameUI();
        EXPECT_EQ(display.SettingPanel()->gameObject->IsActive(), isRanked) << "the way out";
        EXPECT_EQ(RobotCleanerManager::IsBeforeCleanerStage(), !isRanked) << "which has none to charge";
        EXPECT_EQ(MissionManager::it().IsFirstInGameStage(), !isRanked) << "which has no bonus phase";
    }
}

// The turns are the server's number, or the file's 25 if that is 0, plus a bonus in a ranked game.
// The bonus comes from the row with the player's level and type 1: level 4 adds 5 and not the 9 of
// type 2, so 25 becomes 30 and 20 becomes 25. Without a ranking level 1 counts, 25 + 3 = 28, and
// level 2 has no row and adds nothing.
TEST_F(StageEntry, TheServerChangesTheTurns) {
    struct Case {
        const char* what;
        int turn;
        bool isHighLevel;
        const char* rankingLevel;  // none for whoever never took part
        int expected;
    };
    for (const auto& [id, stage, type, turns] : {std::array{1, 4, 2, 9}, {2, 4, 1, 5}, {3, 1, 1, 3}})
        Statics::Instance().ranking_stage.Set(id,
                                              std::make_shared<ServerStatics::RankingStage>(id, stage, type, turns));
    for (const Case& c : {Case{"those of the file", 0, false, "4", 25},
                          {"those of the server", 30, false, "4", 30},
                          {"more at the player's level", 0, true, "4", 30},
                          {"in place of the file's", 20, true, "4", 25},
                          {"the first level", 0, true, nullptr, 28},
                          {"a level without a row", 0, true, "2", 25}}) {
        InGameStarter::SetHighLevel(c.isHighLevel);
        auto& ranking = ServerModel::Instance().ranking;
        ranking = c.rankingLevel ? std::make_shared<ServerDatas::Ranking>() : nullptr;
        if (ranking) ranking->stage = c.rankingLevel;
        // A fresh row for each case, so the turns of the case before don't stay.
        Enter(7).turn = c.turn;
        InGameStarter::Load("STAGE_7", 1);
        EXPECT_EQ(StageDataManager::it().stageData.turnCount, c.expected) << c.what;
        // The sum has to start from the stage's own turns again. Adding the bonus to the last
        // result would give 35 instead of 30.
        InGameStarter::Restart();
        EXPECT_EQ(StageDataManager::it().stageData.turnCount, c.expected) << c.what << ", after a restart";
    }
}

// All of these set each other off.
static constexpr const char* FIREWORKS = R"(
    H o o X o B o V
    o o o o o o o o
    V o o B o X o H
    o o o o o o o o)";
static constexpr const char* FIREWORK_LETTERS = "turns 9\nH row\nV column\nB bomb\nX cross";
// The picture of 8 by 4 stands in the middle of 11 by 9 cells, one column from the left and two
// rows down: 2 * 11 + 1 = 23, the H in its corner.
static constexpr int FIRST_FIREWORK = 23;

TEST_F(StageEntry, NothingOfABlastOutlivesItsStage) {
    Enter(8, FIREWORK_LETTERS, FIREWORKS);
    // The blast is cut off at four different ages, from the frame of the tap onwards.
    for (const int frames : {0, 8, 20, 45}) {
        SCOPED_TRACE(frames);
        // Once the player goes by way of the map, and once stage 7 replaces the running stage
        // directly.
        for (const bool isLeft : {true, false}) {
            Play(8);
            Tap(PointOf(FIRST_FIREWORK));
            // One turn less than 9 proves that the tap did set off the firework.
            ASSERT_EQ(Turns().RemainTurn(), 8);
            Frames(frames);
            if (isLeft) Leave();
            Play(7);
            EXPECT_EQ(BlockStableJudgeManager::it().CheckStable(true), EBlockStableJudgeResult::STABLE);
        }
    }
}

TEST_F(StageEntry, AFailureEndsABlast) {
    Enter(8, FIREWORK_LETTERS, FIREWORKS);
    Play(8);
    Tap(PointOf(FIRST_FIREWORK));
    InGameController::Instance().MissionFinisher()->FailGame(true, {});
    Wait(1);
    // Counted one second after the failure. From here on the blast may lose components but not
    // gain any.
    const int objects = CountComponents();
    Wait(1.5);
    EXPECT_GT(objects, 0);
    EXPECT_LE(CountComponents(), objects);
}

TEST_F(StageEntry, ARestartInATubeRunKeepsItsLevel) {
    Play(7);
    auto& levels = Statics::Instance().diru1_tube_stage;
    // A second level with the same id but 3 turns, in another table. If the restart looked the
    // level up by its id and the episode set below, it could take this one; 25 turns show that it
    // kept its own.
    const auto namesake = std::make_shared<ServerStatics::Diru1TubeStage>();
    namesake->id = "STAGE_7";
    namesake->data = Enter(8, "turns 3").data;
    levels.Set(1, namesake);
    ASSERT_TRUE(Statics::Instance().GetStage("STAGE_7", 9998));
    InGameDataManager::it().SetCurrentEpId(9998);
    InGameStarter::Restart();
    EXPECT_EQ(StageDataManager::it().stageData.turnCount, 25);
}
