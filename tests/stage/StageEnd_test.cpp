#include "Board.h"
#include "Setting.h"
#include "StageScene.h"
#include "WithoutMap.h"
#include "core/listeners/ObserverManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/StageInfo.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/InGameDataManager.h"
#include "ui/popup/PopupManager.h"

class StageEnd : public StageScene {
protected:
    ~StageEnd() override {
        InGameStarter::SetHighLevel(false);
        ServerModel::Instance().Init(true);
    }

    static InGameLastpangController& Bonus() { return *InGameController::Instance().Lastpang(); }
    static constexpr int SURE_COINS = InGameLastpangController::DEFAULT_BONUS_COIN_COUNT;
    static int CountSpecialBlocks() { return LayerManager::it().BlockLayer()->GetRemovableSpecialBlockCount(); }
    static void Clear() {
        InGameDataManager::it().SetLastGameResult(-1);
        InGameController::Instance().MissionFinisher()->ClearGame();
    }
    static bool IsLeft() {
        return InGameDataManager::it().LastGameResult() == 1 && !InGameController::Instance().Active();
    }
    static bool IsStartOffered() { return bool(PopupManager::Instance().GetPopup<PopupInGameStart>()); }
};

TEST_F(StageEnd, WhatIsLeftBecomesSpecialBlocks) {
    struct Case {
        const char* what;
        const char* budget;
        float secondsLeft;
        int blocks;
    };
    for (const Case& c : {Case{"one for each turn", "turns 6", 0, 6},
                          {"one for five seconds", "seconds 60", 20, 4},
                          {"a second that has begun counts as over", "seconds 60", 20.4f, 4},
                          {"too little", "seconds 60", 4.9f, 0}}) {
        SCOPED_TRACE(c.what);
        Enter(7, c.budget);
        Play(7);
        if (c.secondsLeft > 0) Turns().SetRemainTime(c.secondsLeft);
        Clear();
        EXPECT_FALSE(InGameController::Instance().Touch()->CheckTouchable());
        ASSERT_TRUE(WaitUntil([] { return !Turns().HasRemainTurnOrTime(); }));
        EXPECT_EQ(CountSpecialBlocks(), c.blocks);
        EXPECT_EQ(Turns().UsedTurn(), 0);
        EXPECT_TRUE(WaitUntil([] { return CountSpecialBlocks() == 0 || IsLeft(); }));  // they all go off
        EXPECT_TRUE(WaitUntil(IsLeft));
    }
}

// What a lock holds can't go off, so it isn't changed: the turn finds another cell, or pays its coin.
TEST_F(StageEnd, EachTurnLeftOverPaysAlsoBesideLocks) {
    for (const char* lock : {"pretzel", "wrap"}) {
        SCOPED_TRACE(lock);
        Enter(7, Text::Format("turns 6\nL apple {0}", lock), "    L L L L 2 3 2 L L L L");
        Play(7);
        Clear();
        ASSERT_TRUE(WaitUntil([] { return !Turns().HasRemainTurnOrTime(); }));
        EXPECT_EQ(CountSpecialBlocks(), 3);
        EXPECT_EQ(LayerManager::it().EffectLayer()->GetLastPangCollectedCashCount(), SURE_COINS + 3);
        EXPECT_TRUE(WaitUntil([] { return CountSpecialBlocks() == 0; })) << "they all go off";
    }
}

TEST_F(StageEnd, TheBonusIsOverAtOnceForWhoSkipsIt) {
    constexpr double CLOSING_SECONDS = 4;  // the star appears and flies to its bar
    for (const double seconds : {0.6, 2.5, 5.0, 6.5}) {
        SCOPED_TRACE(seconds);
        Enter(7, "turns 20");
        Play(7);
        Clear();
        Wait(seconds);
        const int turns = Turns().RemainTurn(), blocks = CountSpecialBlocks();
        ObserverManager::it().Dispatch(EObserverEventKey::INGAME_SKIP_LASTPANG);
        EXPECT_TRUE(Bonus().IsSkipped());
        EXPECT_TRUE(WaitUntil(IsLeft, 2 + CLOSING_SECONDS + double(turns + blocks) * FRAME));
    }
}

// A chain may go on after a skipped bonus phase.
TEST_F(StageEnd, TheCoinsThatShowAreThoseThatWereBooked) {
    Play(7);
    Clear();
    Wait(0.6);
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_SKIP_LASTPANG);
    ASSERT_TRUE(WaitUntil([] { return !InGame::IsGamePlaying; }));
    const auto shown = [] { return LayerManager::it().EffectLayer()->GetLastPangCollectedCashCount(); };
    const int booked = shown();
    constexpr int CELL = 49;
    Board::Put(CELL, EBlockType::SPECIAL_MATCH_4_H);
    BlockRemovalManager::it().RemoveAt(CELL, EBlockRemovalType::REMOVE_ONLY_AT);
    Wait(0.5);
    EXPECT_FALSE(EBlockTypeUtil::IsSpecialBlock(Board::TypeAt(CELL)));
    EXPECT_EQ(shown(), booked);
}

TEST_F(StageEnd, TheFireworksLast) {
    // The two above would set each other off, and the column nothing.
    Enter(8, "turns 9\nH row\nV column\nB bomb", R"(
    o o o o o H B
    o o o o o o o
    o o o o o o o
    o o o o o o o
    V o o o o o o)");
    Play(8);
    const int column = 2 + 6 * 11;
    ASSERT_EQ(Board::TypeAt(column), EBlockType::SPECIAL_MATCH_4_V);
    Turns().SetEveryoneTubeData(0);  // no turns left
    Clear();
    ASSERT_TRUE(WaitUntil([] { return CountSpecialBlocks() == 2; }));
    EXPECT_FALSE(EBlockTypeUtil::IsSpecialBlock(Board::TypeAt(column)));
    EXPECT_TRUE(WaitUntil(IsLeft));
}

TEST_F(StageEnd, WhatComesNext) {
    StandInForTheMap();
    struct Case {
        const char* what;
        int nextStage;
        bool isCleared, exits, isHighLevel;
        bool isStartOffered;  // else the world map
    };
    for (const Case& c : {Case{"the first stages follow each other", 3, true, false, false, true},
                          {"then the map is shown", 4, true, false, false, false},
                          {"and the stages go on", 5, true, false, false, true},
                          {"one that isn't there yet", 6, true, false, false, false},
                          {"a stage of the ranking event", 5, true, false, true, false},
                          {"the player wants to go", 5, false, true, false, false}}) {
        SCOPED_TRACE(c.what);
        for (const int stage : {3, 4, 5}) Enter(stage);
        Play(7);
        ServerModel::Instance().stage_info->current_stage = c.nextStage;
        InGameStarter::SetHighLevel(c.isHighLevel);
        InGameController::Instance().Flow()->MoveToWorldMap(c.isCleared, c.exits);
        EXPECT_FALSE(InGameController::Instance().Active());
        Wait(2);
        EXPECT_EQ(IsStartOffered(), c.isStartOffered);
        EXPECT_EQ(Scene::IsLoaded("WorldMap"), !c.isStartOffered);
        PopupManager::Instance().Clear();
        InGameStarter::SetHighLevel(false);
    }
}

TEST_F(StageEnd, RankingPointsAreThereWithoutAList) {
    Play(7);
    for (const auto& [list, points] : {std::pair<const char*, int>(nullptr, 10), {"", 10}, {"30,40,50", 30}}) {
        Statics::Instance().systems.Clear();
        if (list) UseSetting("ingame_ranking_score_new", list);
        EXPECT_EQ(InGameController::Instance().MissionFinisher()->GetLastRankingPoint(), points);
    }
    Statics::Instance().systems.Clear();
}

TEST_F(StageEnd, TimeRunsFromTheFirstMoveOn) {
    Enter(8, "seconds 3");
    Play(8);
    Wait(5);
    EXPECT_EQ(Turns().RemainTime(), 3);
    Turns().UpdateTurn(true);
    Wait(1);
    EXPECT_NEAR(Turns().RemainTime(), 2, 0.05);

    PopupManager::Instance().Show<PopupInGameStart>();
    Wait(2);
    EXPECT_NEAR(Turns().RemainTime(), 2, 0.05);
    PopupManager::Instance().Clear();
    EXPECT_TRUE(
        WaitUntil([] { return InGameController::Instance().Flow()->CurrentStatus() == EInGameFlowState::FAIL; }, 4));
    EXPECT_EQ(Turns().RemainTime(), 0);
}
