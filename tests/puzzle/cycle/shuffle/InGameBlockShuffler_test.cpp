/*
 * Runs shuffles to their end and judges them by the board they leave and by what they say about a
 * move. Shuffle() starts one on the game's InGameBlockShuffler, lets time pass until it is idle
 * and turns the callback's answer into an EAnswer. MatchFinder then tells whether anything matches
 * already, and BlockBoardManager whether a move exists. The tests on ObstacleStage check that a
 * shuffle and the ax keep out of each other's way, and how the banner looks at first.
 */
#include <algorithm>

#include "Board.h"
#include "Headless.h"
#include "data/PTEnums.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Random.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/shuffle/InGameBlockShuffler.h"
#include "puzzle/cycle/shuffle/ShuffleEffect.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "stage/items/InGameItemManager.h"

class Shuffles : public Headless {
protected:
    static std::vector<int> Types() { return LayerManager::it().BlockLayer()->GetCurrentBlockTypeStatus(); }
    // Two boards with the same blocks in different places are equal once sorted.
    static std::vector<int> Sorted(std::vector<int> types) {
        std::ranges::sort(types);
        return types;
    }

    // NONE remains if the callback hasn't come, which is not the same as hearing that there is no
    // move.
    enum EAnswer { NONE, NO_MOVE, HAS_MOVE };
    EAnswer Shuffle() {
        EAnswer answer = NONE;
        const Ref<InGameBlockShuffler> shuffler = InGameController::Instance().BlockShuffler();
        // The callback writes to a local of this call, which is why the wait for the end is here
        // and not left to the tests.
        shuffler->Shuffle([&answer](bool hasMove) { answer = hasMove ? HAS_MOVE : NO_MOVE; });
        EXPECT_TRUE(WaitUntil([&shuffler] { return !shuffler->IsShuffling(); }, 5));
        return answer;
    }
};

TEST_F(Shuffles, DealTheSameBlocksAnew) {
    for (int seed = 1; seed <= 5; ++seed) {
        SCOPED_TRACE(seed);
        // A fixed seed makes a failure repeatable, and the trace names it.
        Random::Seed(std::uint64_t(seed));
        Board board(R"(
colours 1 2 3 4
C cross
board
    1 2 3 4 1 2
    3 4 C 2 3 4
    1 2 3 4 1 2
    3 4 1 2 3 4
)");
        const std::vector<int> before = Types();
        const int special = int(std::ranges::find(before, EBlockType::SPECIAL_CROSS) - before.begin());
        const Ref<Block> cross = Board::At(special);
        EXPECT_EQ(Shuffle(), HAS_MOVE);

        const std::vector<int> after = Types();
        EXPECT_NE(after, before);
        EXPECT_EQ(Sorted(after), Sorted(before));
        // The very same object, not just another cross: the colours are dealt around it.
        EXPECT_EQ(Board::At(special), cross);
        EXPECT_FALSE(MatchFinder().HasMatchedBlockWithTypes(after));
        EXPECT_TRUE(BlockBoardManager::it().CheckMatchingBlockExist());
        // A cross counts as a move by itself, so this asks for more than the line above: the move
        // has to be a match of colours.
        EXPECT_FALSE(BlockBoardManager::it().HintFinder().HintInfo().isSpecialBlock);
        // The effect moves and scales the blocks. In the end each must lie exactly on the cell
        // whose index it carries, upright and at full size.
        for (int cell = 0; cell < BoardSize::cells; ++cell) {
            const Ref<Block> block = Board::At(cell);
            if (!block) continue;
            EXPECT_EQ(block->Index(), cell);
            EXPECT_EQ(Vector2(block->transform->LocalPosition()), Coordinate::ToBlockPosition(cell));
            EXPECT_EQ(block->transform->LocalScale(), Vector3(1, 1, 1));
            EXPECT_EQ(block->transform->LocalRotation(), 0);
        }
    }
}

// An apple has just landed beside a blender of its colour.
TEST_F(Shuffles, WaitForABlenderThatIsAboutToTakeABlock) {
    const Board board(R"(
colours 2 3 4 5
goal juice 9
A blender 1
board
    2 3 4 5 2
    4 5 A 3 4
    2 3 4 5 2
)");
    const int blender = Board::CellsWith(EBlockType::BLENDER_1).front();
    Frames(5);
    const Log::Recorder log;
    // The stage deals colours 2 to 5, so this is the one block of colour 1, and a count of 0 below
    // means that the blender has it.
    Board::Put(blender + 1, EBlockType::NORMAL_1);
    EXPECT_EQ(Shuffle(), HAS_MOVE);
    Wait(2);
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(EBlockType::BLENDER_RESULT), 1);
    EXPECT_EQ(Board::Count(EBlockType::NORMAL_1), 0);
    for (const Log::Line& line : log.Lines()) EXPECT_LT(line.level, ELog::WARNING) << line.text;
}

// Four different blocks never match, so new colours come in.
TEST_F(Shuffles, TakeOtherColoursWhenTheirOwnDontDo) {
    Board board(R"(
colours 1 2 3 4
board
    1 2 3 4
    3 4 1 2
)");
    // With two of each colour no order gives three in a row, so dealing the same blocks again
    // can't help. The warning with its count of 101 comes from these vain attempts.
    EXPECT_EQ(Shuffle(), HAS_MOVE);
    ExpectLog(ELog::WARNING, "[NoMoreMove] noMoreMoveCount count : 101");
    // Still eight: blocks change their colour, but none is added or lost.
    EXPECT_EQ(std::ranges::count_if(Types(), EBlockTypeUtil::IsNormalBlock), 8);
    EXPECT_FALSE(MatchFinder().HasMatchedBlockWithTypes(Types()));
    EXPECT_TRUE(BlockBoardManager::it().CheckMatchingBlockExist());
}

TEST_F(Shuffles, TellWhetherAnythingIsLeftToDo) {
    struct Case {
        const char* row;
        EAnswer answer;
    };
    // A cross is a move even when it is alone. In "1 w R" there is a colour, but the crate keeps
    // it from the rainbow.
    for (const Case& left : {Case{"C", HAS_MOVE},
                             {"1 2", NO_MOVE},
                             {"1 C", HAS_MOVE},
                             {"1 R", HAS_MOVE},
                             {"R w", NO_MOVE},  // a rainbow needs a colour beside it
                             {"1 w R", NO_MOVE}}) {
        SCOPED_TRACE(left.row);
        Board board(std::string("colours 1 2 3 4\nC cross\nR rainbow\nw crate\nboard\n    ") + left.row + "\n");
        EXPECT_EQ(Shuffle(), left.answer);
    }
}

class ShufflesOfAStage : public ObstacleStage {};

// The lit blocks would change places, and leave the others in the dark.
TEST_F(ShufflesOfAStage, KeepTheAxInItsPlace) {
    Begin("goal apple 5\n" + Board::Full("1 2 3 4 5"));
    const Ref<InGameBlockShuffler> shuffler = InGameController::Instance().BlockShuffler();
    const auto takeUp = [] { return InGameItemManager::it().ActivateItem(PTEnums::INGAME_AX); };
    shuffler->Shuffle({});
    // Tries the ax every 0.1 s for as long as the shuffle runs. That it can be taken up afterwards
    // shows that the shuffle was the reason for the refusals.
    for (int look = 0; shuffler->IsShuffling(); ++look, Wait(0.1)) ASSERT_FALSE(takeUp()) << look;
    ASSERT_TRUE(ComesToRest());
    EXPECT_TRUE(takeUp());
}

// They begin in the middle of a frame, which is shown at once.
TEST_F(ShufflesOfAStage, SayTheirNameOnTheBannerFromTheFirstPictureOn) {
    Begin("goal apple 5\n" + Board::Full("1 2 3 4 5"));
    LayerManager::it().EffectLayer()->DisplayShuffle();
    const GameObject& shown = *GameObject::FindComponent<ShuffleEffect>()->gameObject;
    // No frame has run since DisplayShuffle(), so the label must have the scale of its bone from
    // the start. If it waited for its first update, one picture would show it at another size.
    const float scale = shown.GetComponentInChildren<Skeleton>()->BoneScale("Text1");
    EXPECT_EQ(shown.GetComponentInChildren<Label>()->transform->LocalScale().x, scale);
}

// The first hit may free a block and leave no move.
TEST_F(ShufflesOfAStage, AndTheAxWaitForEachOther) {
    constexpr int MIDDLE = 49;
    for (const double seconds : {0.3, 0.55}) {  // before the second swing, and during it
        SCOPED_TRACE(seconds);
        Begin("colours 1 2 3 4 5\ngoal apple 5\nP 1 pretzel\nboard\n o o o o o\n o o P o o\n o o o o o");
        bool isHit = false, isHitAmongShuffled = false;
        everyFrame = [&] {
            // Looks at the board only in frames in which the middle block is being removed. A
            // neighbour that is gone or not at full size then means that the hit fell into a
            // shuffle, and |= keeps that until the end.
            if (const Ref<Block> block = Board::At(MIDDLE); !block || !block->IsRemoving()) return;
            isHit = true;
            const Ref<Block> neighbour = Board::At(MIDDLE + 1);
            isHitAmongShuffled |= !neighbour || neighbour->transform->LocalScale() != Vector3(1, 1, 1);
        };
        SwingAx(MIDDLE, 2);
        Wait(seconds);
        InGameController::Instance().BlockShuffler()->Shuffle({});
        EXPECT_TRUE(ComesToRest());
        // Without a hit the second flag would stay false and prove nothing, so both are asked.
        EXPECT_TRUE(isHit && !isHitAmongShuffled);
        // The function refers to locals of this round and has to be dropped before they go.
        everyFrame = {};
    }
}
