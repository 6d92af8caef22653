/*
 * Feeds the play record by hand with removed blocks, frames, wins and failures, and reads back
 * counts, play time, streak and noted clears. The record is one shared instance, so a test on the
 * board or the clock calls Init first. No stage is really played: the tests send the start,
 * playable and end notices themselves, and their order matters.
 */
#include "stage/records/InGameDataManager.h"

#include "data/Tables.h"
#include "engine/values/Text.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageText.h"
#include "server/Server.h"
#include "stage/InGameStarter.h"
#include "stage/records/Attempt.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

class PlayRecord : public Tables {
protected:
    PlayRecord() { LocalDataManager::Instance().Init("player"); }
    // The mode is static and would otherwise stay on for the tests that follow.
    ~PlayRecord() override { InGameStarter::SetHighLevel(false); }

    InGameDataManager& record = InGameDataManager::it();
};

TEST_F(PlayRecord, CountsTheBoardUntilTheNextStage) {
    Table("systems", R"([{"key": "ingame_collecting_data_removal_source", "value": "20,20,x"}])");
    record.Init();
    for (const int kind : {20, 20, 21, 0, -1}) record.AddRemovedBlockType(7, kind);
    record.AddRemovedBlockType(101, 20);
    record.AddComboData(0, {1, 1, 101});
    record.AddComboData(0, {});
    record.AddUsedItemCount(10001, 7);
    EXPECT_EQ(record.GetRemovedNormalBlockCount(), 5);
    // Kind 20 came twice with block 7 and once with 101. Naming it twice in the setting doesn't
    // double the count, and the x does no harm; 21 isn't listed and stays at zero.
    EXPECT_EQ(record.GetRemovedBlockTypeByRemovalType(20), 3);
    EXPECT_EQ(record.GetRemovedBlockTypeByRemovalType(21) + record.GetRemovedBlockTypeByRemovalType(0), 0);
    EXPECT_EQ(record.GetComboList(), std::vector{3});
    // The price climbs up to the fifth use: 5400 for the first four, then 2000 for each of the
    // other three, 11400 in all.
    EXPECT_EQ(record.GetUsedCashAmount(), 1000 + 1200 + 1500 + 1700 + 3 * 2000);

    record.Init();
    EXPECT_EQ(record.GetRemovedNormalBlockCount() + record.GetUsedCashAmount(), 0);
    EXPECT_TRUE(record.GetComboList().empty());
}

TEST_F(PlayRecord, TimeOutsideTheGameIsNoPlay) {
    const auto focus = [](bool isBack) {
        ObserverManager::it().Dispatch(EObserverEventKey::APPLICATION_FOCUS, {{"status", isBack}});
    };
    Frames(1);
    record.Init();
    record.OnStageStarted();
    // A gain of focus without a loss before it must change nothing. Ten seconds in the game,
    // thirty away and 2.5 back make 12.5, reported as 12.
    focus(true);
    Frames(10, 1);
    focus(false);
    Frames(30, 1);
    focus(true);
    Frames(1, 2.5);
    focus(true);
    record.OnStageCleared();
    EXPECT_EQ(record.GetStageResultJsonData(EMissionResult::CLEAR)["PLAY_TIME"].AsInt(), 12);
}

TEST_F(PlayRecord, AStreakEndsWithAFailureAKillOrTheSeason) {
    StageDataManager::it().stageData =  // a failure logs its goals
        StageText::Read("name STAGE_1\ncolours 1 2 3\ngoal apple 5\nturns 5\nboard\n    o o o\n    o o o\n").value();
    MissionManager::it().Init();
    InGameStarter::SetHighLevel(true);
    const auto winTwice = [&] {
        for (int i = 0; i < 2; ++i) record.OnStageStarted(), Attempt::OnPlayable(), record.OnStageCleared();
        record.UpdateWinCountValidation();
        // Exactly two also shows, from the second call on, that the streak before was broken; one
        // carried on would reach four.
        EXPECT_EQ(record.GetWinningStreakCount(), 2);
    };
    winTwice();
    record.OnStageStarted();
    Attempt::OnPlayable();
    record.OnStageFailed(EMissionResult::FAIL, {});
    winTwice();
    // An attempt that isn't playable yet costs no streak. Once playable and left without an end it
    // does, so the next two wins count from zero.
    record.OnStageStarted();
    record.UpdateWinCountValidation();
    EXPECT_EQ(record.GetWinningStreakCount(), 2) << "it never became playable";
    Attempt::OnPlayable();  // and never ended
    winTwice();
    ++model.highLevelSeason;
    winTwice();
    record.OnStageStarted();
    Attempt::OnPlayable();
    record.UpdateWinCountValidation();
    EXPECT_EQ(record.GetWinningStreakCount(), 0);

    record.SaveClearInfoCache("STAGE_3", 50);
    EXPECT_FALSE(record.HasCachedClearInfo());  // these stages have a backup of their own
}

// That one had a place of its own for the last of them.
TEST_F(PlayRecord, ClearsThatTheVersionBeforeHasNotedStayNoted) {
    const auto noted = [&] {
        std::string clears;
        for (const auto& [stage, episode, cash, team] : record.NotedClears())
            clears += Text::Format("{0}:{1}:{2}:{3} ", stage, episode, cash, team);
        return clears;
    };
    // Each entry is stage, episode, cash and team, closed by a comma. The four single values below
    // form one more clear, which has to come out last.
    PlayerValue<std::string>("EARLIER_CLEARS").Set("STAGE_5:1:50:0,STAGE_6:1:62:3,");
    ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_STAGE_ID.Set("STAGE_7");
    ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_EP_ID.Set(1);
    ELOCAL_DATA_KEY::INGAME_DATA_CACHED_CLEAR_INFO_CASH_CNT.Set(70);
    PlayerValue<int>("CLEAR_FOR_TEAM").Set(4);
    EXPECT_EQ(noted(), "STAGE_5:1:50:0 STAGE_6:1:62:3 STAGE_7:1:70:4 ");
    EXPECT_EQ(record.GetCachedClearInfoCashCount(), 70);

    // The new cash goes to the last clear alone, 70 becoming 75, and saving STAGE_8 again replaces
    // its 50 by 60 instead of adding an entry.
    record.SetCachedClearCash(75);
    record.SaveClearInfoCache("STAGE_8", 50, 4);
    record.SaveClearInfoCache("STAGE_8", 60, 4);
    EXPECT_EQ(noted(), "STAGE_5:1:50:0 STAGE_6:1:62:3 STAGE_7:1:75:4 STAGE_8:1:60:4 ");
    record.RemoveClearInfoCache();
    EXPECT_FALSE(record.HasCachedClearInfo());
}

TEST_F(PlayRecord, FlagsAreReadAgainAfterSeveralChanges) {
    const Json change = ServerDatas::Batch{"/userflag/update/v1"}.PublishToJsonClass();
    Json calls = Json::Array().Add(change);
    EXPECT_FALSE(InGameDataManager::UserflagCallRequired(calls));
    // Add changes the list itself, so it holds two changes here; a read of the flags in the same
    // list makes a further one needless.
    EXPECT_TRUE(InGameDataManager::UserflagCallRequired(calls.Add(change)));
    calls.Add(Server::Instance().userflag({}, true));
    EXPECT_FALSE(InGameDataManager::UserflagCallRequired(calls));
}
