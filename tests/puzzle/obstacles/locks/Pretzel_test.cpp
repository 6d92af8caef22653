/*
 * Follows a pretzel from its first hit to its end: how it shields the block inside, what it
 * answers to attackers, and how water moves it. The obstacle layer holds the pretzels by cell, so
 * tests that need one after it has broken fetch a reference first. The animator's state shows
 * which stage of damage is visible. Breaking takes time, and several checks look at the moment
 * between the last hit and the end.
 */
#include "Board.h"
#include "engine/motion/Animator.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/locks/PretzelObject.h"

namespace {

class Pretzels : public ObstacleStage {
protected:
    // The middle of the three by three board, whose cells are 37 to 39, 48 to 50 and 59 to 61.
    static constexpr int CELL = 49;
    static constexpr const char* ONE_PRETZEL = R"(
        colours 1 2 3 4 5
        P 1 pretzel 2
        board
            2 3 4
            4 P 2
            3 5 3)";

    static ObstacleLayer& Obstacles() { return *LayerManager::it().ObstacleLayer(); }
    static std::string StateOf(const Ref<PretzelObject>& pretzel) {
        return pretzel->gameObject->GetComponentInChildren<Animator>(true)->StateName();
    }
};

TEST_F(Pretzels, TakeTheHitsOfTheirBlockAndThenLetItFall) {
    const Board board(Board::WithoutPlants(ONE_PRETZEL));
    const Ref<Block> block = Board::At(CELL);
    const Ref<PretzelObject> pretzel = Obstacles().GetPretzelObject(CELL);
    // Clears the cells around the pretzel except 59 and 61. With 60 empty, the block can fall
    // straight down once it is free.
    for (const int cell : {37, 38, 39, 48, 50, 60}) Board::Put(cell, EBlockType::NOT_DEFINED);
    Board::Put(61, EBlockType::SPECIAL_MATCH_LT);  // a move, so the stage goes on
    EXPECT_EQ(StateOf(pretzel), PretzelObject::LABEL_IDLE_1);

    Hit(CELL);
    Wait(1.1);
    EXPECT_EQ(StateOf(pretzel), PretzelObject::LABEL_IDLE_2);
    // The first hit is spent on the pretzel, and the same block has to be there afterwards.
    EXPECT_EQ(Board::At(CELL), block);

    Hit(CELL);
    Wait(1.1);
    EXPECT_EQ(Board::At(60), block);
    EXPECT_FALSE(pretzel->gameObject->IsActive());
}

TEST_F(Pretzels, AnswerEachHitOnce) {
    const Board board(ONE_PRETZEL);
    const Ref<PretzelObject> pretzel = Obstacles().GetPretzelObject(CELL);
    std::vector<bool> answers;
    const auto attack = [&] { Obstacles().AttackPretzel(CELL, [&](bool isRemoved) { answers.push_back(isRemoved); }); };

    attack();
    Wait(0.8);
    attack();
    attack();
    // Of the last two attacks, one is answered with false at once. The other has to wait for its
    // true until the pretzel has finished breaking.
    EXPECT_EQ(answers, (std::vector{false, false}));
    // A breaking pretzel no longer counts as present, but is known as being removed. Code that
    // asks for just one of the two misses part of its life.
    EXPECT_FALSE(Obstacles().HasPretzelAt(CELL));
    EXPECT_TRUE(Obstacles().HasRemovingPretzelAt(CELL));

    Wait(0.4);
    EXPECT_EQ(answers, (std::vector{false, false, true}));
    EXPECT_FALSE(Obstacles().HasRemovingPretzelAt(CELL));
    EXPECT_EQ(StateOf(pretzel), PretzelObject::LABEL_EXPLODE_2);  // it doesn't come back as a damaged one
}

// Two blasts are on their way to one pretzel, and the second finds what must not be blown up.
TEST_F(Pretzels, ShieldWhatNoBlastMayHitFromTheNextOneToo) {
    for (const std::string thing : {"seal", "pigeon"})
        for (const std::string second : {"row", "champion"}) {
            SCOPED_TRACE(thing + ", then the " + second);
            const Board board(Board::Row("r row\ns bomb\nP " + thing + " pretzel\n", "s 2 r P r 3 1"));
            const Ref<Block> block = Board::At(CELL);
            BlockRemovalManager& removals = BlockRemovalManager::it();
            // This blast starts beside the pretzel and breaks it. The second attack then arrives
            // from 50, or from 51 as a list of cells, and must not take the block for an
            // unprotected one.
            removals.RemoveAt(CELL - 1, EBlockRemovalType::NOT_DEFINED);
            if (second == "row") removals.RemoveAt(CELL + 1, EBlockRemovalType::NOT_DEFINED);
            else removals.RemoveByChamsTobble(CELL + 2, {CELL + 2, CELL});
            Wait(2);
            EXPECT_FALSE(Obstacles().HasPretzelAt(CELL));
            EXPECT_EQ(Board::At(CELL), block);
        }
}

TEST_F(Pretzels, ChangeTheirCellWhenTheWaterHasBroughtThemThere) {
    const Board board(ONE_PRETZEL);
    const Ref<PretzelObject> pretzel = Obstacles().GetPretzelObject(CELL);
    Obstacles().FlowObstacles(CELL, CELL + 1, 0.2f);
    Wait(0.1);
    // Halfway through the flow the pretzel still belongs to its old cell. The index changes on
    // arrival.
    EXPECT_EQ(pretzel->Index(), CELL);
    Wait(0.2);
    EXPECT_TRUE(Obstacles().HasPretzelAt(CELL + 1));

    Obstacles().SinkRise(CELL + 1, CELL - 1, 0.2f);
    Wait(0.5);
    EXPECT_TRUE(Obstacles().HasPretzelAt(CELL - 1));
    EXPECT_EQ(pretzel->transform->LocalPosition(), Vector3(Coordinate::ToBlockPosition(CELL - 1), -1));
    // After sinking and rising, the pretzel has to be back at full size and exactly on its new
    // cell.
    EXPECT_EQ(pretzel->transform->LocalScale(), Vector3(1, 1, 1));
}

TEST_F(Pretzels, BearRoughPlay) {
    std::set<std::string> states;
    everyFrame = [&] {
        for (const auto& pretzel : Obstacles().gameObject->GetComponentsInChildren<PretzelObject>())
            states.insert(StateOf(pretzel));
    };
    PlayRoughly(Written(15));
    // Exactly four states may turn up: a fifth fails the test just as a missing one does.
    EXPECT_EQ(states.size(), 4u);
}

}  // namespace
