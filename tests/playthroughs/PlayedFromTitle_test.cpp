// What becomes of a stage in the whole game: the first way to the town, and a game that is killed.
#include "FromTitle.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "server/Server.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/InGameDataManager.h"
#include "tools/journey/Sight.h"

// Starts the whole game from its title and plays stages in it as a player would, by hints and
// buttons. Calling StartGame again in the middle of a test stands for the kill and the next start,
// after which the records are compared with those from before.
class PlayedFromTitle : public FromTitle {
protected:
    // A test may stop with a stage still running, which would otherwise reach into the next test.
    ~PlayedFromTitle() override { InGameStarter::EndRunningStage(); }

    static ServerModel& Player() { return ServerModel::Instance(); }
    static InGameDataManager& Record() { return InGameDataManager::it(); }

    static bool BecomesPlayable() {
        // A hint exists only when there is a move to make, so it serves as the sign that the board
        // is ready.
        return WaitUntil([] { return bool(Sight::Hint()); }, 30);
    }
    static void EnterNextStage() {
        PopupInGameStart::GoStage({}, {}, {}, true);
        Wait(1);
        const auto play = Sight::Find(Sight::Buttons(), "BTN_start");
        ASSERT_TRUE(play) << Sight::Describe();
        Tap(*play);
        ASSERT_TRUE(BecomesPlayable()) << Sight::Describe();
    }
    static void Move() {
        const auto move = Sight::Hint();
        // Without a hint, as while the board is busy, nothing is done and the caller's loop tries
        // again.
        if (!move) return;
        if (move->from == move->to) Tap(move->from);
        else Drag(move->from, move->to);
    }
};

TEST_F(PlayedFromTitle, TheThirdClearLeadsToTheTownThoughItsBundlesWaitInMemory) {
    StartGame();
    InGameStarter::Start("STAGE_2", 1);
    ASSERT_TRUE(BecomesPlayable());
    Server::Instance().stage_info_set({}, 4, 1, false, false);
    // The premise of the test: with the bundles already reported as done, the way to the map would
    // prove nothing.
    ASSERT_FALSE(WorldMapAssetBundleManager::CheckCachDataDownloadDone());

    InGameController::Instance().Flow()->MoveToWorldMap(true, false);
    EXPECT_TRUE(Reaches(ResourceName::SCENE_WORLDMAP, 20)) << Sight::Describe();
}

TEST_F(PlayedFromTitle, AKillCostsTheHeartInTheMiddleAndNothingOnceTheGoalsAreReached) {
    StartInLobby(2);
    const int hearts = Player().user_attr->heart, stars = Player().user_attr->star, cash = Player().user_attr->cash;
    EnterNextStage();
    Move();
    Wait(0.3);

    // One move has been made and the goals are still open, so this start must find the attempt
    // lost: the same stage and one heart less.
    StartGame();
    EXPECT_EQ(Player().currentStage(), 2);
    EXPECT_EQ(Player().user_attr->heart, hearts - 1);

    EnterNextStage();
    EXPECT_EQ(Record().GetStageQuitCount(), 1);
    // Waits up to 0.1 seconds for the clear to be recorded and makes a move if it isn't, at most
    // 600 times. Stopping at once puts the next kill between the reached goals and the end of the
    // stage.
    for (int step = 0; step < 600 && !WaitUntil([] { return Record().HasCachedClearInfo(); }, 0.1); ++step) Move();
    ASSERT_TRUE(Record().HasCachedClearInfo());
    ASSERT_EQ(Player().currentStage(), 3) << "booked at once";

    StartGame();
    EXPECT_EQ(Player().currentStage(), 3);
    // Still the one heart from the first kill; the second attempt was won and costs none.
    EXPECT_EQ(Player().user_attr->heart, hearts - 1);
    EXPECT_EQ(Player().user_attr->star, stars + 1);
    EXPECT_EQ(Player().user_attr->cash, cash + 100) << "the sign's first fifty, and the reward";
    EXPECT_EQ(Record().GetStageFailCount() + Record().GetStageQuitCount() + Record().GetStageTryCount(), 0)
        << "the next stage is untried";
}
