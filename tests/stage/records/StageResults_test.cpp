
/*
 * Lets the autoplayer win or lose whole stages and checks what is left in the player's data, the
 * play record and the logs, on the client and after a pull from the server. Paying, playing and
 * ending are separate steps, so a test can play without a begun attempt, cut the network or kill
 * the game in between. A second fixture sends a stored result over a lost connection and checks
 * when it may be forgotten.
 */
#include "Setting.h"
#include "app/LoadingManager.h"
#include "data/model/clocks/RunningClocks.h"
#include "data/model/records/Item.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageText.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameDataManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "tools/AutoPlayManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"

// Whole attempts against the local server. Stages 1 and 2 are won by any player; stage 3 by none.
class StageResults : public RunningClocks {
protected:
    StageResults() {
        Screen::Close();  // nothing here is looked at
        Json rows = Json::Array();
        for (const int number : {1, 2, 3}) {
            const std::string id = Text::Format("STAGE_{0}", number);
            // Thirty cells and a single turn keep 900 apples out of reach, while 3 apples in 12
            // turns are met in passing. The table is served before Launch, so the game starts with
            // these stages.
            std::string text = Text::Format("name {0}\ncolours 1 2 3 4\n{1}\nboard\n", id,
                                            number < 3 ? "goal apple 3\nturns 12" : "goal apple 900\nturns 1");
            for (int row = 0; row < 5; ++row) text += "    o o o o o o\n";
            const std::string data = StageFileExporter::ToText(StageText::Read(text).value(), true);
            rows.Add(Json::Object().Set("number", number).Set("id", id).Set("data", data));
        }
        ServeTable("stage", rows.WriteCompact());
        Launch();
    }
    ~StageResults() override { LeaveBoard(); }

    static InGameDataManager& Record() { return InGameDataManager::it(); }
    template <class Popup> static bool Opens() {
        return WaitUntil([] { return bool(PopupManager::Instance().GetPopup<Popup>()); }, 120);
    }
    static void LeaveBoard() {
        // Autoplay stops first, so that it makes no move on a board whose controllers are being
        // removed.
        AutoPlayManager::it().Stop();
        PopupManager::Instance().Clear();
        InGameController::ClearControllers(InGameManagerHandler::EClearType::REMOVE_ALL);
    }

    // As the button "Play" does it.
    static void PayHeart() {
        // Lives until the function returns, so the spent heart and the begun attempt fall into one
        // change.
        const OfflineValidationDataManager::OneChange change;
        SpendHeart();
        Attempt::Begin("5:0:1");
    }
    static void Play(int stage) {
        // No heart is taken here; a test that wants the attempt paid calls PayHeart first. The old
        // board is removed and a frame passes before the next stage starts.
        LeaveBoard();
        Frames(1);
        InGameStarter::Start(Text::Format("STAGE_{0}", stage), 1);
        ASSERT_TRUE(WaitUntil([] {
            // Touch may still be empty during the start, and a ready board can lie behind the
            // loading screen, so all of this must hold before autoplay begins.
            const auto& touch = InGameController::Instance().Touch();
            return InGame::isInitialized && touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing();
        }));
        AutoPlayManager::it().PlayByHint();
    }
    static void Win(int stage) {
        Play(stage);
        ASSERT_TRUE(WaitUntil(
            [] {
                PopupManager& popups = PopupManager::Instance();
                // This popup may come before the start popup and wants a click, so each poll looks
                // for it.
                if (const auto boosters = popups.GetPopup<PopupSubtitleMissionAllClear>()) boosters->OnClick();
                return bool(popups.GetPopup<PopupInGameStart>());
            },
            120));
        Drain();
    }
    static void AnswerFailure(const char* answer) {
        ASSERT_TRUE(Opens<PopupInGameFail>());
        Wait(1);
        const auto popup = PopupManager::Instance().GetPopup<PopupInGameFail>();
        popup->SetParam(PopupInGameFail::PARAM_KEY_CLICK_BUTTON, std::string(answer));
        popup->Exit();
        // Waits until this popup is gone, or a following Opens for a second failure could find the
        // old one.
        ASSERT_TRUE(WaitUntil([&] { return !popup; }));
    }
    static void Lose() {
        AnswerFailure(PopupInGameFail::PARAM_KEY_CLICK_NO);
        ASSERT_TRUE(Opens<PopupInGameStart>());
        Drain();
    }

    // Reads the latest log call, so a result must be checked before the next stage ends.
    Json Logged() const { return Json::Parse(LastArguments("logs/stats").Get("vars")); }
    std::string Logged(std::initializer_list<const char*> keys) const {
        std::string values = LastArguments("logs/stats").Get("msg");
        for (const char* key : keys) values += Text::Format(" {0}={1}", key, Logged()[key].AsText());
        return values;
    }
};

TEST_F(StageResults, AClearAdvancesPaysAndGivesTheHeartBack) {
    const int cash = Model().user_attr->cash;
    PayHeart();
    Win(1);
    EXPECT_EQ(Hearts().HeartCount(), 5);
    EXPECT_EQ(Model().user_attr->cash, cash + 50 + 50);

    PayHeart();
    Offline().GrantAll(1004, "3:3011:2");  // the first stage gave a third
    // With the one from stage 1 there are three items; this use leaves the two that are found
    // after the pull.
    Record().AddUsedAxItemCount();
    Win(2);
    EXPECT_EQ(Record().CurrentStageId(), "STAGE_3");
    EXPECT_EQ(Logged({"RESULT", "STAGE", "FC", "USER_ID"}),
              "stage/win/s1/2 RESULT=win STAGE=2 FC=0 USER_ID=" + Model().user_id());
    EXPECT_EQ(Logged()["TU"].AsInt() + Logged()["TR"].AsInt(), 12);
    EXPECT_GT(Logged()["TU"].AsInt() * Logged()["PLAY_TIME"].AsInt(), 0);
    EXPECT_FALSE(Logged().Has("RM") || Logged().Has("EVENT_INFO"));
    EXPECT_GE(Record().GetRemovedBlockType(1), 3);
    EXPECT_FALSE(InGame::IsGamePlaying);
    EXPECT_EQ(Record().GetStageTryCount() + Record().GetUsedAxItemCount(), 0);
    EXPECT_GT(Model().user_attr->cash, cash + 2 * (50 + 50));  // with the coins of the bonus phase

    // What the client reckoned by itself must equal what the server holds.
    const auto played = Progress();
    Pull();
    EXPECT_EQ(Progress(), played);
    EXPECT_EQ(Model().currentStage(), 3);
    EXPECT_EQ(Model().user_attr->star, 2);
    EXPECT_EQ(Hearts().HeartCount(), 5);
    EXPECT_EQ(Model().item_set.Get("3011")->count, 2);
}

TEST_F(StageResults, NoHeartComesBackThatWasNotMissed) {
    ClearStage();
    Model().user_attr->heart = 5;
    PayHeart();
    Play(2);
    Pass(31);  // it grows back meanwhile
    ASSERT_TRUE(Opens<PopupInGameStart>());
    // Full at 5, paid down to 4 and grown back to 5: the win finds no missing heart to return and
    // must not make it 6.
    EXPECT_EQ(Hearts().HeartCount(), 5);

    SpendHeart();  // but not for this stage
    Device::SetNetworkStatus("NOT_CONNECTED");
    Win(2);
    // That heart was spent without Attempt::Begin, so the win has nothing to give back and 4
    // remains.
    EXPECT_EQ(Hearts().HeartCount(), 4);
}

TEST_F(StageResults, FailuresAreCountedAndLoggedUntilAClear) {
    SpendHeart();
    Play(3);
    AnswerFailure(PopupInGameFail::PARAM_KEY_CLICK_YES);
    Lose();
    // FC and SPT count the failures and tries before the one logged, hence zero at first. Buying
    // on stays within the same attempt: it shows as TA=1 with its cost of 1000, and the next log
    // has FC=1, not 2.
    EXPECT_EQ(Logged({"RESULT", "TU", "TR", "TA", "CASH", "FC", "SPT"}),
              "stage/fail/s1/3 RESULT=fail TU=0 TR=0 TA=1 CASH=1000 FC=0 SPT=0");
    // The log lists what the goal still lacks: 900 less the apples removed.
    EXPECT_EQ(Logged()["RM"]["1"].AsInt(), 900 - Record().GetRemovedBlockType(1));
    EXPECT_EQ(Hearts().HeartCount(), 4);
    EXPECT_EQ(Model().currentStage(), 1);

    Play(3);
    Lose();
    EXPECT_EQ(Logged({"TA", "FC", "SPT"}), "stage/fail/s1/3 TA=0 FC=1 SPT=1");

    Play(3);
    bool isRecorded = false;
    Record().OnStageFailed(EMissionResult::QUIT, [&] { isRecorded = true; });
    Drain();
    EXPECT_TRUE(isRecorded);
    EXPECT_EQ(Logged({"FC", "SPT"}), "stage/quit/s1/3 FC=2 SPT=2");
    EXPECT_EQ(Record().GetStageQuitCount(), 1);

    Win(1);
    // The quit raised the tries to 3 but left the failures at 2. The log still carries both,
    // although the clear sets the counts back to zero.
    EXPECT_EQ(Logged({"FC", "SPT"}), "stage/win/s1/1 FC=2 SPT=3");
    EXPECT_EQ(Record().GetStageFailCount() + Record().GetStageQuitCount(), 0);
}

TEST_F(StageResults, AKillAfterTheGoalsTakesNothingBack) {
    ClearStage();
    const int cash = Model().user_attr->cash, hearts = Hearts().HeartCount();
    PayHeart();
    UseSetting("hard_clear_bonus_cash", "30");
    Statics::Instance().stage.Get(2)->ui_mode = 1;  // a hard one
    Play(2);
    // The stage number moves as soon as the goals are met, so the kill falls before the start
    // popup has ended the run.
    ASSERT_TRUE(WaitUntil([] { return Model().currentStage() == 3; }, 120));
    LeaveBoard();
    Kill();
    Launch();
    EXPECT_EQ(Model().currentStage(), 3);
    EXPECT_EQ(Hearts().HeartCount(), hearts);
    EXPECT_EQ(Model().user_attr->cash, cash + 50 + 30 + 50) << "the sure coins, and the reward";
    EXPECT_TRUE(Record().HasCachedClearInfo()) << "in case that the server never hears of it";

    Play(3);
    // The killed run had met its goals, so it must not turn up as a quit, and stage 3 is on its
    // first try.
    EXPECT_EQ(Record().GetStageQuitCount(), 0);
    EXPECT_EQ(Record().GetStageTryCount(), 1);
}

// The tube mode's own calls are stood in for by one that the server knows.
class TubeResult : public RunningClocks {};

TEST_F(TubeResult, IsKeptUntilTheServerHasIt) {
    ServeTable("events", R"([{"id": 1, "campaign": "9", "enabled": 1, "market": "google", "condition_type": 712,
        "start": "2026-01-01 00:00:00", "ui_out": "2026-01-08 00:00:00", "end": "2026-01-09 00:00:00"}])");
    Launch();
    using namespace ELOCAL_DATA_KEY;
    InGameDataManager& record = InGameDataManager::it();
    Model().tube_info = std::make_shared<ServerDatas::TubeInfo>();
    Model().tube_info->race_id = "4";
    Model().tube_user_info = std::make_shared<ServerDatas::TubeUserInfo>();
    Model().tube_user_info->game_key = "key";
    record.CacheEveryoneTubeCoreData();
    TUBE_USER_LAST_PLAYED_EVENT_CAMPAIGN.Set("9");
    EXPECT_FALSE(record.HasCachedEveryoneTubeInfo());  // nothing was collected yet
    // Race, key and campaign alone make no result; it counts as kept once points are stored.
    TUBE_USER_LAST_PLAYED_POINT.Set(3);

    int done = 0;
    const auto send = [&] {
        const Json calls = Json::Array().Add(Calls().userAttr({}, true));
        InGameDataManager::SendEveryoneTubeResult(calls, SimpleLoading::ShowUntil([&] { ++done; }));
    };
    Device::SetNetworkStatus("NOT_CONNECTED");
    send();
    // The first press tries again, still without a network, and the second gives up. The caller is
    // told it is done, yet the result stays for another time.
    Press("BTN_Confirm");
    Press("BTN_close");
    EXPECT_EQ(done, 1);
    EXPECT_TRUE(record.HasCachedEveryoneTubeInfo());

    send();
    Device::SetNetworkStatus("WIFI");
    // With the network back the same button gets the calls through, and now the kept result may
    // go.
    Press("BTN_Confirm");
    Drain();
    EXPECT_EQ(done, 2);
    EXPECT_FALSE(record.HasCachedEveryoneTubeInfo());
}
