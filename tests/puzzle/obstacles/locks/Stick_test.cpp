/*
 * Checks two things about sticks: which steps between cells they block, and where they are drawn.
 * The first test puts pairs of cells straight into the stage data before the board is built from
 * it. The second reads them from the signs of a written stage and compares position and rotation.
 * The last one plays a written stage roughly.
 */
#include "puzzle/obstacles/locks/Stick.h"

#include "Board.h"
#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

class Sticks : public ObstacleStage {};

TEST_F(Sticks, WallOffADiagonalOnlyOnBothWaysAround) {
    struct Case {
        std::vector<std::pair<int, int>> sticks;
        int from, to;
        bool isWalledOff;
    };
    // From 12 to 24 the ways lead over 13 and over 23. Sticks at 12-13 and 23-24 close one each,
    // so the diagonal is shut. With 12-13 and 13-24 both lie on the way over 13, and the one over
    // 23 stays open.
    const Case cases[] = {
        {{}, 12, 13, false},
        {{{12, 13}}, 12, 13, true},
        {{{12, 23}}, 12, 23, true},
        {{{12, 13}}, 12, 24, false},
        {{{12, 13}, {12, 23}}, 12, 24, true},
        {{{12, 13}, {23, 24}}, 12, 24, true},
        {{{12, 13}, {13, 24}}, 12, 24, false},
        {{{12, 11}, {12, 23}}, 12, 22, true},
        {{{11, 22}, {22, 23}}, 12, 22, true},
        {{{12, 13}, {12, 23}}, 12, 22, false},
    };
    for (const Case& test : cases) {
        StageData stage = Board::Read("colours 1 2 3\nboard\n    1 2 1 1");
        for (const auto& [lhs, rhs] : test.sticks)
            stage.obstacleData.AddStickData({lhs, rhs, EObstacleType::DEFAULT_STICK});
        const Board board(stage);
        EXPECT_EQ(LayerManager::it().ObstacleLayer()->HasStickBetween(test.from, test.to), test.isWalledOff)
            << &test - cases;
        // The answer must not depend on the direction of the step.
        EXPECT_EQ(LayerManager::it().ObstacleLayer()->HasStickBetween(test.to, test.from), test.isWalledOff)
            << &test - cases;
    }
}

TEST_F(Sticks, LieWhereTheStageDrawsThem) {
    const Board board(R"(
        colours 1 2 3 4 5
        board
            o o o o o o o o o o o
        sticks
            < . J . ^ . . . . . |)");
    const struct {
        int cell;
        Vector2 offset;
        // In order of cells: J stands for two sticks, the right one before the lower one. The
        // comparison goes by position in the list, so another order of creation would fail.
        float degrees;
    } expected[] = {{44, {-33, 0}, 0}, {46, {33, 0}, 0}, {46, {0, -33}, 90}, {48, {0, 33}, 90}, {54, {33, 0}, 0}};

    const auto sticks = GameObject::FindComponents<Stick>();
    ASSERT_EQ(sticks.size(), std::size(expected));
    for (size_t i = 0; i < sticks.size(); ++i) {
        EXPECT_EQ(Vector2(sticks[i]->transform->LocalPosition()),
                  Coordinate::ToBlockPosition(expected[i].cell) + expected[i].offset);
        // The picture below the stick is turned, not the stick object itself.
        EXPECT_EQ(sticks[i]->gameObject->GetComponentInChildren<SpriteRenderer>()->transform->LocalRotation(),
                  expected[i].degrees);
    }
}

TEST_F(Sticks, BearRoughPlay) { PlayRoughly(Written(14)); }

}  // namespace
