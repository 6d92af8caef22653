/*
 * Follows a game through its turns: moves, restarts, running out of turns and boards without a
 * move. Moves mostly come from the game's own hint, so a test needs no knowledge of the random
 * board. One test records touches and frame times, plays them again with the same seed and
 * compares the whole board after each gesture. The others check the flow's state, the turns and
 * the popups, after waiting for the board or the popup that the next step depends on.
 */
#include <bit>

#include "Player.h"
#include "StageScene.h"
#include "engine/Input.h"
#include "engine/values/Random.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/InGameDataManager.h"
#include "ui/popup/PopupManager.h"

class TurnFlow : public StageScene {
protected:
    static EInGameFlowState Status() { return InGameController::Instance().Flow()->CurrentStatus(); }
    static int CountComponents() { return int(GameObject::FindComponents<Component>(true).size()); }

    // Needs a board with a possible move; a negative targetIndex means that there is no hint.
    static void FollowHint() {
        const HintInfo hint = BlockBoardManager::it().HintFinder().HintInfo();
        Drag(PointOf(hint.targetIndex), PointOf(hint.indexToSwap));
    }
    // Uses EXPECT_TRUE because ASSERT_TRUE can't stand in a function that returns a value. If the
    // popup never comes, the result is empty.
    template <class Popup> static Ref<Popup> WaitForPopup() {
        EXPECT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetPopup<Popup>()); }));
        Wait(1);  // it opens
        return PopupManager::Instance().GetPopup<Popup>();
    }
};

// All that a player could ever see of the board, and the random numbers to come.
static std::vector<std::uint32_t> Fingerprint() {
    // One number for the used turns, four for each cell and one for the random source: 398 for 99
    // cells.
    std::vector<std::uint32_t> bits{std::uint32_t(InGameController::Instance().TurnCounter()->UsedTurn())};
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        const Ref<Block> block = Board::At(cell);
        // An empty cell is given the zero position, so that all cells take up the same room.
        const Vector3 place = block ? block->transform->Position() : Vector3();
        // Compared bit by bit and without tolerance, since a tiny difference in a position can
        // grow into a different game later.
        for (const float part : {float(Board::TypeAt(cell)), place.x, place.y, place.z})
            bits.push_back(std::bit_cast<std::uint32_t>(part));
    }
    // A copy is asked for its next number, so taking the fingerprint doesn't move the game's own
    // source on.
    RandomSource next = Random::Source();
    bits.push_back(std::uint32_t(next.Int(0, 1 << 30)));
    return bits;
}

TEST_F(TurnFlow, TheSameTouchesGiveTheSameGame) {
    struct Frame {
        double seconds;
        Vector2 finger;
        bool isDown;
    };
    // Recording and replaying both go through here, so the order of input and frame is the same. A
    // release happens where the finger last was; the position in that frame isn't used.
    const auto step = [](const Frame& frame, bool wasDown) {
        if (frame.isDown && !wasDown) Input::Press(frame.finger);
        if (frame.isDown) Input::MoveTo(frame.finger);
        if (!frame.isDown && wasDown) Input::Release();
        Engine::Frame(frame.seconds, true);
    };

    // A hasty player on a machine with an unsteady hand: moves begin while the board still falls.
    std::vector<Frame> recorded;
    std::vector<std::vector<std::uint32_t>> boards;
    // The player has a source of their own. Drawing from the game's would shift its numbers, and
    // the replay, which draws nothing for the hand, would come out differently.
    RandomSource hand(5);
    // Seeded before the stage starts, because the blocks of its board are drawn on the way in.
    Random::Seed(3);
    Play(7);
    for (int gesture = 0; gesture < 60; ++gesture) {
        const HintInfo hint = BlockBoardManager::it().HintFinder().HintInfo();
        // Gestures 0, 3, 6 and so on are random even if there is a hint; the others follow it
        // unless it is for a special block.
        const bool followsHint = hint.targetIndex >= 0 && !hint.isSpecialBlock && gesture % 3;
        const int from = followsHint ? hint.targetIndex : hand.Int(0, 99);
        // May lie beyond the edge or in the next row, which a clumsy finger does as well.
        const int to = followsHint ? hint.indexToSwap : from + (hand.Int(0, 2) ? 1 : 11);
        const Vector2 start = PointOf(from), end = PointOf(to);
        const int frames = hand.Int(2, 40);
        // With 2 frames there are three steps: down at the start, down halfway, then up. The last
        // step carries the release.
        for (int i = 0; i <= frames; ++i) {
            const bool isDown = i < frames;
            const Frame frame{hand.Float(0.004f, 0.05f), start + (end - start) * (float(i) / float(frames)), isDown};
            step(frame, i > 0);
            recorded.push_back(frame);
        }
        boards.push_back(Fingerprint());
    }
    // Makes sure that the record holds a real game and not mostly touches that were ignored.
    EXPECT_GT(Turns().UsedTurn(), 10);
    Leave();

    Random::Seed(3);
    Play(7);
    bool wasDown = false;
    size_t gesture = 0;
    for (const Frame& frame : recorded) {
        step(frame, wasDown);
        wasDown = frame.isDown;
        // A record without a finger ends a gesture, so this is the same moment at which the board
        // was noted down. The index moves on after the comparison.
        if (!frame.isDown) ASSERT_EQ(Fingerprint(), boards[gesture]) << "after gesture " << gesture;
        if (!frame.isDown) ++gesture;
    }
}

TEST_F(TurnFlow, ARestartLeavesNothingBehind) {
    Play(7);
    int objects = 0;
    for (int time = 0; time < 10; ++time) {
        SCOPED_TRACE(time);
        InGameMissionFinisher& finisher = *InGameController::Instance().MissionFinisher();
        FollowHint();
        if (time == 7) finisher.ClearGame();     // in the middle of the bonus phase
        if (time == 8) finisher.FailGame(true);  // while the player is asked
        // The restarts come 0, 1, 4 and up to 81 frames after the move, so they hit the swap, the
        // fall and what follows.
        Frames(time * time);
        finisher.RestartGameScene();
        ASSERT_TRUE(WaitUntil(IsPlayable));
        // Gives anything left from the old game time to change the turns, the board or the popups.
        Frames(60);
        EXPECT_EQ(Turns().RemainTurn(), 25);
        EXPECT_EQ(Turns().UsedTurn(), 0);
        EXPECT_EQ(Status(), EInGameFlowState::NORMAL);
        EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 0);
        EXPECT_TRUE(IsAtRest());
        for (int cell = 0; cell < BoardSize::cells; ++cell) EXPECT_TRUE(Board::At(cell)) << cell;
        // Measured after five restarts, when the pools have been filled by some play already.
        if (time == 4) objects = CountComponents();
        if (time > 4) EXPECT_LE(CountComponents(), objects + 20);  // pools grow with what was shown
    }
    EXPECT_GT(objects, 0);
}

TEST_F(TurnFlow, WhoIsOutOfTurnsCanGoOn) {
    Enter(8, "turns 1");
    Play(8);
    FollowHint();
    Ref<PopupInGameFail> lost = WaitForPopup<PopupInGameFail>();
    EXPECT_EQ(Status(), EInGameFlowState::FAIL);
    // The player may buy more turns here, unlike on a board that can't be played on.
    EXPECT_TRUE(lost->GetParam<bool>(PopupInGameFail::EParam::B_KEY_KEEP_PLAYABLE));
    EXPECT_FALSE(InGameController::Instance().Touch()->CheckTouchable());

    // The answer has to be set before Exit, which ends the popup with it.
    lost->SetParam(PopupInGameFail::PARAM_KEY_CLICK_BUTTON, std::string(PopupInGameFail::PARAM_KEY_CLICK_YES));
    lost->Exit();
    ASSERT_TRUE(WaitUntil([] { return InGameController::Instance().Touch()->CheckTouchable(); }));
    EXPECT_EQ(Turns().RemainTurn(), 5);
    EXPECT_EQ(Status(), EInGameFlowState::NORMAL);

    // Whoever gives up is offered the same stage again.
    for (int turn = 0; turn < 5; ++turn) {
        // Without this wait a hint could be followed while blocks still fall, and fewer than five
        // turns would be spent.
        ASSERT_TRUE(WaitUntil([] { return IsAtRest() && InGameController::Instance().Touch()->CheckTouchable(); }));
        FollowHint();
    }
    lost = WaitForPopup<PopupInGameFail>();
    lost->SetParam(PopupInGameFail::PARAM_KEY_CLICK_BUTTON, std::string(PopupInGameFail::PARAM_KEY_CLICK_NO));
    lost->Exit();
    const Ref<PopupInGameStart> again = WaitForPopup<PopupInGameStart>();
    EXPECT_EQ(InGameDataManager::it().LastGameResult(), 0);
    again->BTN_start->Click();
    // The lost game had no turn left, so a single remaining turn shows that the new one is there.
    ASSERT_TRUE(WaitUntil([] { return IsPlayable() && Turns().RemainTurn() == 1; }));
    EXPECT_EQ(Turns().UsedTurn(), 0);
}

// A swap that goes back ends the turn as well.
TEST_F(TurnFlow, ABoardWithoutMovesIsShuffledOrLost) {
    const auto trySwap = [](int cell) { Drag(PointOf(cell), PointOf(cell + 1)); };
    // One row stands in the middle of the board, in cells 44 to 54. It holds three each of 1, 2
    // and 3, so a shuffle can make a move possible although there is none now.
    Enter(8, "turns 9", "    1 2 1 3 1 2 3 2 4 3 5");
    Play(8);
    ASSERT_FALSE(BlockBoardManager::it().CheckMatchingBlockExist());
    trySwap(44);
    EXPECT_TRUE(WaitUntil([] { return BlockBoardManager::it().CheckMatchingBlockExist(); }));
    EXPECT_TRUE(WaitUntil([] { return InGameController::Instance().Touch()->CheckTouchable(); }));
    // Neither the swap that went back nor the shuffle costs a turn.
    EXPECT_EQ(Turns().RemainTurn(), 9);
    Leave();

    // Two blocks, in cells 48 and 49, can't match in any order, so shuffling is no help and the
    // game is lost with turns left.
    Enter(9, "turns 9", "    1 2");
    Play(9);
    trySwap(48);
    const Ref<PopupInGameFail> lost = WaitForPopup<PopupInGameFail>();
    EXPECT_FALSE(lost->GetParam<bool>(PopupInGameFail::EParam::B_KEY_KEEP_PLAYABLE));
}
