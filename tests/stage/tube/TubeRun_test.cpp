/*
 * Plays runs through the buttons that a player sees, and checks what the run, the model and the
 * server hold afterwards. A run begins with Enter and StartRun, goes on to a second level or to
 * the offer of a continue, and leaves by the end card for the map. Other tests disturb that way:
 * the server refuses a batch, loses its reply or holds it, the network is gone, the season ends or
 * the app is killed. Whatever happens, likes, goods and coins have to count once.
 */
#include "TubeRun.h"

#include "Board.h"
#include "app/AppManager.h"
#include "data/model/records/Item.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "localserver/Refusal.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "server/PopupNetworkUnavailable.h"
#include "stage/InGame.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/records/ClearBooks.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "stage/tutorials/PopupInGameImageTuto.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/PopupSimple.h"

using namespace ELOCAL_DATA_KEY;

// Far more apples than six turns can bring, so these runs end at the offer of a continue.
static constexpr const char* ENDLESS = "goal apple 900";
// One box reaches the goal and opens the next level.
static constexpr const char* EASY = "goal box 1";

TEST_F(TubeRun, TheTutorialGoesFromLevelToLevelAndIsCountedAtItsEnd) {
    Enter(EASY);
    EXPECT_FALSE(Model().tube_user_info->is_tutorial_complete);
    StartRun("tuto");
    EXPECT_EQ(Turns().RemainTurn(), TURNS);
    Wait(2);
    Picture("level1");
    const auto race = Race();
    ASSERT_TRUE(PlaysUntil(IsAtSecondLevel));
    // The turns that are left go along to the next level. The board and the run have to agree on
    // them, and there are fewer than 6 because the first level took at least one.
    EXPECT_EQ(Turns().RemainTurn(), Run().GetRemainTurn());
    EXPECT_LT(Turns().RemainTurn(), TURNS) << "what the first level has left";
    // The display of the race is the same object as before, kept across the change of level.
    EXPECT_EQ(Race(), race);
    Picture("level2");

    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    Wait(1);
    Picture("fail");
    const int likes = Likes();
    // Five likes a box: the one of the first level and at least one more.
    EXPECT_GE(likes, 10);
    TapOn("BTN_close");
    EndCard();
    ASSERT_TRUE(WaitUntil(IsOnTheMap));
    EXPECT_FALSE(Run().IsPlaying());
    // Once the server has the result the local copy must be gone, or the next start would find it
    // as unsent.
    EXPECT_FALSE(InGameDataManager::it().HasCachedEveryoneTubeInfo());
    EXPECT_EQ(LikesOnServer(), likes);
    EXPECT_TRUE(Model().tube_user_info->is_tutorial_complete);
}

TEST_F(TubeRun, AnAxThatStillHitsSparesTheNextLevel) {
    Enter(EASY);
    StartRun("tuto");
    const int box = WinWithAnAx();
    // The new level has a box in the very cell that the ax has hit. Two seconds give a blow that
    // still goes on the time to show itself.
    Wait(2);
    EXPECT_TRUE(EBlockTypeUtil::IsDeliveryBox(LayerManager::it().BlockLayer()->GetBlockTypeAt(box)));
    EXPECT_EQ(Run().CurrentLevel(), 2);
}

// The pages of the gauge are no lesson, and a level has no number on the road.
TEST_F(TubeRun, AWinBehindThePagesOfTheGaugeOpensTheNextLevelAndBooksNoStage) {
    Enter(EASY);
    StartRun("tuto");
    const int stage = Model().currentStage(), cash = Cash();
    const auto stars = Model().user_attr->star;
    TapOn("cleanerGaugeUI");
    ASSERT_TRUE(Opens<PopupInGameImageTuto>());
    // The goal is reached while the pages still cover the board. They have to close by themselves,
    // since nothing here taps them away.
    WinWithAnAx();
    EXPECT_FALSE(Top());
    EXPECT_EQ(Run().CurrentLevel(), 2);
    // Booking in the middle of a run must leave the stage, the stars and the coins as they were.
    ClearBooks::Book();  // whoever calls
    EXPECT_EQ(Model().currentStage(), stage);
    EXPECT_EQ(Model().user_attr->star, stars);
    EXPECT_EQ(Cash(), cash);

    TapOn("btnSetting");
    Wait(0.4);
    TapOn("btnEnd");
    ASSERT_TRUE(Opens<PopupInGameExit>());
    TapOn("BTN_quit");
    EndCard();
    ASSERT_TRUE(WaitUntil(IsOnTheMap));
    EXPECT_EQ(Model().currentStage(), stage);
}

// The gauge keeps its fill from level to level, and owes what it shows.
TEST_F(TubeRun, AFullGaugeGivesAllOfItsCleaners) {
    Enter(EASY);
    StartRun("tuto");
    const auto charge = [](float gauges) {
        constexpr float SHARE_OF_A_COMBO = 0.15f;
        // One combo of three is taken as 0.15, and the count is rounded down: with a maximum of 1,
        // a charge of 0.8 is 5 combos or 0.75, which stays below a full gauge.
        for (int combos = int(gauges * Run().GetCleanerMaxValue() / SHARE_OF_A_COMBO); combos > 0; --combos) {
            CleanerEnergyManager::it().SetComboGaugeData(3);
            CleanerEnergyManager::it().CreateComboEnergyAt({}, 3);
        }
        Wait(1.5);
    };
    const auto countCleaners = [] {
        return LayerManager::it().BlockLayer()->GetBlockCountByType(EBlockType::SPECIAL_CLEANER, false);
    };
    charge(0.8f);
    ASSERT_EQ(countCleaners(), 0);
    WinWithAnAx();

    // With the 0.8 from the first level this makes about 2.2 gauges, hence two cleaners. Had the
    // fill been lost on the way, 1.4 would give only one.
    charge(1.4f);
    EXPECT_TRUE(WaitUntil([&] { return countCleaners() == 2; }, 10)) << countCleaners();
}

TEST_F(TubeRun, AContinueIsPaidOnceAndTheNextOneIsDearer) {
    Enter(ENDLESS);
    Offline().GrantAll(ServerStatics::OfflineAction::ID_GET_ITEM_SHOP, "1:0:500,3:3011:5");
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    // The two axes are only noted as used here. The five in the bag become three with the
    // continue, and must not shrink twice when that is sent again.
    for (int axes = 0; axes < 2; ++axes) InGameDataManager::it().AddUsedAxItemCount();
    const auto spent = [] { return TUBE_USED_CASH_AMOUNT.Get(); };
    const int cash = Cash();
    EXPECT_EQ(TextOf("TXT_price"), "50");

    // A plain refusal: neither the coins nor the sum spent in the day may move.
    Order("batch", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    TapOn("BTN_buy");
    ASSERT_TRUE(Opens<PopupSimple>());
    Press("BTN_confirm");
    EXPECT_EQ(spent(), 0);
    EXPECT_EQ(Cash(), cash);

    // The server carries the batch out, but the answer is lost, so the client cannot know that it
    // has paid. The next tap has to find that payment and give the five turns for it, not take
    // another 50.
    Order("batch", {Fault::LOSE_REPLY});
    TapOn("BTN_buy");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    TapOn("BTN_close");
    ASSERT_TRUE(Opens<PopupSimple>());
    Press("BTN_confirm");
    TapOn("BTN_buy");  // it was paid already
    ASSERT_TRUE(WaitUntil([] { return !Top(); }));
    EXPECT_EQ(Turns().RemainTurn(), 5);
    EXPECT_EQ(Run().GetRemainTurn(), 5);
    EXPECT_EQ(Cash(), cash - 50);
    EXPECT_EQ(spent(), 50);
    // The client's own numbers could be right by themselves, so they are sent up and fetched again
    // to compare with the server's.
    Upload();
    Pull();
    EXPECT_EQ(Cash(), cash - 50);
    EXPECT_EQ(Model().item_set.Get("3011")->count, 3);

    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    EXPECT_EQ(TextOf("TXT_price"), "100");
    TapOn("BTN_close");
    EndCard();
    ASSERT_TRUE(WaitUntil(IsOnTheMap));

    // The next run begins at the first price again.
    StartRun("none");
    // The price went from 50 to 100 within the run, and that step must not reach the next one.
    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    EXPECT_EQ(TextOf("TXT_price"), "50");
}

// The player closes the lid over the offer, or before it comes. The server refuses whoever asks all the same.
TEST_F(TubeRun, AContinueIsNotSoldOnceTheSeasonHasEnded) {
    Enter(ENDLESS);
    Offline().GrantAll(ServerStatics::OfflineAction::ID_GET_ITEM_SHOP, "1:0:500");
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    Wait(1);
    const int cash = Cash();
    Later(TimeSpan::FromDays(3));
    Wait(2);
    Picture("season_over");
    EXPECT_FALSE(Sight::Find(Sight::Buttons(), "BTN_buy"));
    // Empty until an answer comes, so that a refusal is not mistaken for silence.
    std::optional<bool> isSold;
    Calls().batch([&](bool isSuccess) { isSold = isSuccess; }, Json::Array().Add(Calls().tube_continue({}, true)));
    ASSERT_TRUE(WaitUntil([&] { return isSold.has_value(); }));
    EXPECT_FALSE(*isSold);
    TapOn("BTN_confirm");
    EndCard();
    ASSERT_TRUE(WaitUntil(IsOnTheMap));
    EXPECT_EQ(Cash(), cash);
}

// The flow looks for moves while nobody judges the run. After that somebody has to catch up on it.
TEST_F(TubeRun, ABoardWithoutAMoveIsShuffledWhenTheLastTurnWasNotTheLast) {
    Enter(ENDLESS);
    Offline().GrantAll(ServerStatics::OfflineAction::ID_GET_ITEM_SHOP, "1:0:500");
    StartRun("tuto");
    const auto takeMoves = [] {
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (EBlockTypeUtil::IsNormalBlock(Board::TypeAt(cell)) ||
                EBlockTypeUtil::IsSpecialBlock(Board::TypeAt(cell)))
                Board::Put(cell, 1 + (cell % BoardSize::columns + 2 * (cell / BoardSize::columns)) % 5);
        ASSERT_FALSE(BlockBoardManager::it().CheckMatchingBlockExist());
    };
    // Stops when the last turn is judged as the end but no popup is open yet. The turn added below
    // then falls on a board without a move, and a hint can only come after a shuffle.
    ASSERT_TRUE(PlaysUntil([] { return InGameController::Instance().MissionChecker()->IsClearOrFail(); }));
    takeMoves();
    Turns().UpdateTurnByItem(1);  // a box has held it
    EXPECT_TRUE(WaitUntil([] { return bool(Sight::Hint()); }, 10)) << "won";

    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    // The same again with the popup open, where the new turns come from buying and not from a box.
    takeMoves();
    TapOn("BTN_buy");
    EXPECT_TRUE(WaitUntil([] { return !Top() && Sight::Hint(); }, 10)) << "bought";
}

TEST_F(TubeRun, WhoGivesUpPlaysOnWhenTheContinueWasPaidAfterAll) {
    Enter(ENDLESS);
    Offline().GrantAll(ServerStatics::OfflineAction::ID_GET_ITEM_SHOP, "1:0:500");
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    const int cash = Cash();
    Order("batch", {Fault::LOSE_REPLY});
    TapOn("BTN_buy");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    TapOn("BTN_close");
    ASSERT_TRUE(Opens<PopupSimple>());
    Press("BTN_confirm");
    // Giving up has to settle the open payment first. As the server did take the 50, the popup
    // closes and five turns are there, instead of the end card.
    TapOn("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }));
    EXPECT_EQ(Turns().RemainTurn(), 5);
    EXPECT_EQ(Cash(), cash - 50);

    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    // This time nothing was paid, so closing the offer does end the run, and the coins stay at one
    // payment.
    Order("batch", {Fault::ERROR, Local::Refusal::NOT_ALLOWED});
    TapOn("BTN_buy");
    ASSERT_TRUE(Opens<PopupSimple>());
    Press("BTN_confirm");
    TapOn("BTN_close");
    EndCard();
    ASSERT_TRUE(WaitUntil(IsOnTheMap));
    EXPECT_EQ(Cash(), cash - 50);
}

TEST_F(TubeRun, WhoeverLeavesKeepsTheirLikesAndGoods) {
    Enter(ENDLESS, R"([{"id": 1, "item_id": 1, "rate": 1, "items": "1:0:20", "limit": 3, "limit_group": 1}])");
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil([] { return !Run().GetItemResult().empty(); }));
    // Taken before the player leaves, as the goods of the run are paid only at its end.
    const int cash = Cash();
    TapOn("btnSetting");
    Wait(0.4);
    TapOn("btnEnd");
    ASSERT_TRUE(Opens<PopupInGameExit>());
    Picture("leave");
    TapOn("BTN_quit");
    EndCard();
    ASSERT_TRUE(Opens<PopupAngelReward>());
    Wait(1);
    Picture("goods");
    const int goods = int(Text::Split(Run().GetItemResult(), ',').size());
    // Each entry of the result is one 1:0:20, so two entries would be 40 coins.
    EXPECT_EQ(Cash(), cash + goods * 20);
    ASSERT_TRUE(WaitUntil([] {
        // The goods may be followed by other popups, so each look closes the one on top until the
        // map is free.
        if (Top()) Top()->OnAndroidBackbutton();
        return IsOnTheMap();
    }));
}

TEST_F(TubeRun, AGoalThatIsReachedAfterThePlayerHasLeftOpensNoLevel) {
    Enter(EASY);
    StartRun("tuto");
    // The batch of the way out stays unanswered, which keeps the run between the tap and the map.
    // The goal is then reached in that gap.
    Order("batch", {Fault::HOLD});
    TapOn("btnSetting");
    Wait(0.4);
    TapOn("btnEnd");
    ASSERT_TRUE(Opens<PopupInGameExit>());
    Picture("leave");
    TapOn("BTN_quit");
    InGameController::Instance().MissionChecker()->ProcessClear();
    EXPECT_FALSE(Run().IsMovingNextLevel()) << "the tap has ended the run, not the popup's way out";
    // Time for a change of level that might begin late.
    Wait(1);
    EXPECT_FALSE(Run().IsMovingNextLevel());
    ReleaseHeld();
    ASSERT_TRUE(WaitUntil(IsOnTheMap)) << "nobody celebrates a run without a like";
}

TEST_F(TubeRun, OneThatIsCutShortByAReturnToTheTitleIsOver) {
    Enter(EASY);
    StartRun("tuto");
    ASSERT_TRUE(Run().IsPlaying());
    AppManager::GoToTitle(false);
    // Both have to end: the run's own state, and the general mark that a game is being played.
    EXPECT_FALSE(Run().IsPlaying() || InGame::IsGamePlaying);
}

TEST_F(TubeRun, AResultWithoutANetworkIsCountedWhenTheNextRunStarts) {
    Enter(ENDLESS, R"([{"id": 1, "item_id": 1, "rate": 1, "items": "1:0:20", "limit": 3, "limit_group": 1}])");
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil(IsOpen<PopupInGameEveryoneTubeFail>));
    // The network goes before the run is closed, so its result cannot be sent and has to wait on
    // the device.
    Device::SetNetworkStatus("NOT_CONNECTED");
    TapOn("BTN_close");
    ASSERT_TRUE(Opens<PopupNetworkUnavailable>());
    TapOn("BTN_close");
    EndCard();
    ASSERT_TRUE(WaitUntil([] { return IsOnTheMap() || Top(); }));
    EXPECT_FALSE(Top()) << "goods that nobody has paid yet";

    Device::SetNetworkStatus("WIFI");
    Refresh();
    // The server has not heard of the first run yet. Its result goes out with the start of the
    // next one, and only then is the tutorial complete.
    EXPECT_FALSE(Model().tube_user_info->is_tutorial_complete);
    const int cash = Cash();
    StartRun("tuto");
    Drain();
    Pull();
    EXPECT_TRUE(Model().tube_user_info->is_tutorial_complete);
    // Not an exact sum: the run took at least one of the goods, and its limit allows more.
    EXPECT_GE(Cash(), cash + 20);
    EXPECT_EQ(Likes(), 0) << "the new run has its own";
}

TEST_F(TubeRun, WhatAKillBreaksOffIsCountedOnceAtTheNextStart) {
    Enter(ENDLESS);
    StartRun("tuto");
    ASSERT_TRUE(PlaysUntil([] { return Likes() >= 5; }));
    const int likes = Likes();
    Kill();
    SignIn();
    // The likes were only on the device when the app was killed.
    EXPECT_EQ(LikesOnServer(), 0);

    for (int start = 0; start < 2; ++start) {  // the second one was killed before it knew that the first had sent it
        Json calls = Json::Array();
        // Taking the result does not remove it, so the second round sends the very same again. The
        // server has to know it: the likes stay, and the runs still count as 1.
        ASSERT_TRUE(EveryoneTubeManager::AddUnsentResult(calls));
        Calls().batch([](bool isSuccess) { EXPECT_TRUE(isSuccess); }, calls);
        Drain();
        EXPECT_EQ(LikesOnServer(), likes);
        EXPECT_EQ(Model().tube_user_info->cnt, "1");
    }
    // Only this ends it; from here on no start finds a result to send.
    InGameDataManager::it().RemoveEveryoneTubeCache();
    Json calls = Json::Array();
    EXPECT_FALSE(EveryoneTubeManager::AddUnsentResult(calls));
}

TEST_F(TubeRun, RunsLeaveNothingBehind) {
    Enter(EASY);
    const auto count = [] { return int(GameObject::FindComponents<Component>(true).size()); };
    int before = 0;
    for (int run = 0; run < 4; ++run) {
        StartRun("advertise");
        PlaysUntil([] { return Run().CurrentLevel() == 2 && !Run().IsMovingNextLevel(); });
        // Ends the run by a direct call, without the settings and the exit popup.
        InGameDataManager::it().OnStageFailed(EMissionResult::QUIT, [] { Run().ProcessGameResult(); });
        EndCard();
        ASSERT_TRUE(WaitUntil(IsOnTheMap));
        Wait(1);
        // Counted after the second run, when whatever the first ones load for good is already
        // there. Two more runs must then add nothing.
        if (run == 1) before = count();
    }
    EXPECT_EQ(count(), before);
}
