/*
 * Plays stage 15 through its popups and checks what an attempt costs, what it earns and the moment
 * it is over. The helpers tap through leaving, failing and winning, while the tests change hearts,
 * the clock or the goals between the steps. Reach, Open and PressPlay run in that order, because
 * an attempt begins with the press on Play.
 */
#include "stage/records/Attempt.h"

#include "events/EventHelper.h"
#include "events/punch/Punch.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "stage/StartPopup.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/popups/LostHeart.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/records/ClearBooks.h"

namespace {

class Attempts : public StartPopup {
protected:
    static void Answer(const char* button) {
        // The handle is taken before the tap, so the wait is for this very popup to go, even if
        // the tap brings up another.
        const auto popup = Top();
        TapOn(button);
        ASSERT_TRUE(WaitUntil([&] { return !popup; }, 3));
    }
    static void AskToLeave() {
        LayerManager::it().InGameUI()->SettingPanel()->OnEndBtnClicked();
        ASSERT_TRUE(Opens<PopupInGameExit>());
    }
    // True when a heart breaks on the way to the popup that offers another try.
    static bool BreaksHeart() {
        InGameController::Instance().MissionFinisher()->FailGame(false);
        EXPECT_TRUE(Opens<PopupInGameFail>());
        Top()->Exit();
        bool breaks = false;
        EXPECT_TRUE(WaitUntil([&] {
            // Looked for on each poll and remembered, as the heart may be gone by the time the
            // start popup is there.
            breaks |= bool(GameObject::FindComponent<LostHeart>());
            return bool(PopupManager::Instance().GetPopup<PopupInGameStart>());
        }));
        return breaks;
    }
    static void Win() {
        const int stage = Model().currentStage();
        InGameController::Instance().MissionChecker()->ProcessClear();
        ASSERT_EQ(Model().currentStage(), stage + 1) << "it counts as soon as the goals are met";
        ASSERT_TRUE(WaitUntil([] { return Scene::IsLoaded("WorldMap") || Top(); }, 60));
        PopupManager::Instance().Clear();
    }
};

}  // namespace

class AttemptsHeart : public Attempts, public testing::WithParamInterface<bool> {};

TEST_P(AttemptsHeart, IsWhatWasPaidAtItsStart) {
    const bool isPaid = GetParam();  // hearts become endless during the stage; else they were, and are no more
    Reach(15);
    int hearts = 0;
    const auto play = [&] {
        hearts = Hearts();
        if (!isPaid) Give("3:20001:1");
        ASSERT_EQ(Model().AreHeartsEndless(), !isPaid);
        PressPlay();
        // The flag counts as a number here: one heart fewer when paid, the same count when
        // endless.
        ASSERT_EQ(Hearts(), hearts - isPaid);
        // The state flips after Play was pressed. What follows must go by the payment, not by what
        // holds when the attempt ends.
        if (isPaid) Give("3:20001:1");
        else Later(TimeSpan::FromHours(3));
        Wait(1.5);
        ASSERT_EQ(Model().AreHeartsEndless(), isPaid);
    };
    Open();
    play();
    AskToLeave();
    EXPECT_EQ(bool(Control("IMG_heart_icon")), isPaid);
    Picture(isPaid ? "leave_and_lose_a_heart" : "leave");
    Answer("BTN_continue");
    EXPECT_EQ(BreaksHeart(), isPaid);

    Later(TimeSpan::FromHours(3));
    Wait(1.5);
    ASSERT_TRUE(Opens());
    play();
    Win();
    // The count was noted before paying, so a win has to return the heart that was taken and add
    // none where it cost nothing.
    EXPECT_EQ(Hearts(), hearts);
}

INSTANTIATE_TEST_SUITE_P(Each, AttemptsHeart, testing::Bool());

// The popup before the next stage may stay open while one round follows another.
TEST_F(Attempts, CountForTheRoundInWhichTheyBegin) {
    constexpr int RACE = EventHelper::Punch::EVENT_ID;
    ServeRounds({RACE}, 1, 2);
    Start(true);
    InstallAllDownloads();
    EventHelper::PreCheck(false);
    Reach(15);
    Open();
    Later(TimeSpan::FromDays(1));
    PressPlay();
    EXPECT_EQ(Attempt::RoundOf(RACE), 8);
}

TEST_F(Attempts, AreWonOnce) {
    Reach(15);
    Open();
    PressPlay();
    InGameController::Instance().MissionChecker()->ProcessClear();
    ASSERT_EQ(Model().currentStage(), 16);
    // Read once the clear already counts, so both bookings, before and after End, must leave the
    // number as it is.
    const auto stars = Model().user_attr->star;
    ClearBooks::Book();
    Attempt::End();  // its result is booked, and the board still moves
    ClearBooks::Book();
    EXPECT_EQ(Model().user_attr->star, stars);
}

TEST_F(Attempts, EndWithTheTapThatLeaves) {
    Reach(15);
    Open();
    PressPlay();
    const auto meetLastGoal = [] { InGameController::Instance().MissionChecker()->ProcessClear(); };
    AskToLeave();
    TapOn("BTN_quit");
    // No wait lies between the tap and the goals, so the tap alone must have ended the attempt.
    meetLastGoal();
    ASSERT_TRUE(Opens());
    Wait(2);
    EXPECT_TRUE(Cast<PopupInGameStart>(Top())) << "nobody celebrates";
    EXPECT_EQ(Model().currentStage(), 15);

    // The stage was lost while they were asked, and they buy more turns after all.
    Give("1:0:5000");
    PressPlay();
    AskToLeave();
    // The failure comes while the question is still open. Quitting then leads to the failure popup
    // instead of ending the attempt, so goals met after the purchase count and 15 becomes 16.
    InGameController::Instance().MissionFinisher()->FailGame(true);
    TapOn("BTN_quit");
    ASSERT_TRUE(Opens<PopupInGameFail>());
    Answer("BTN_buy");
    ASSERT_TRUE(WaitUntil(IsPlayable));
    meetLastGoal();
    EXPECT_EQ(Model().currentStage(), 16);
}
