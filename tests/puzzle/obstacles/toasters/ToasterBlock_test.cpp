#include "Board.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/ObstacleStage.h"

namespace {

using namespace EBoardTileType;

class Toasters : public ObstacleStage {
protected:
    // Cells 46 to 52. The bomb is a move, so the stage goes on.
    static StageData Row(std::string_view row) {
        return Board::Row("goal bread 9\nT toaster\n  indice m\nm 3\ni ice 1 1\nb bread 2 1\ns ice 1 bomb\n", row);
    }
    static BoardLayer& Floor() { return *LayerManager::it().BoardLayer(); }
    static std::set<int> Bread() {
        std::set<int> cells;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (EBoardTileTypeUtil::IsBreadTile(Floor().GetTypeAt(cell))) cells.insert(cell);
        return cells;
    }
};

TEST_F(Toasters, ThrowOnEverySecondHitAndToTheirOwnCellsFirst) {
    const Board board(Row("m i 2 T i m s"));
    Hit(49);
    Wait(2);
    EXPECT_TRUE(Bread().empty());

    for (int hit = 0; hit < 3; ++hit) Hit(49);  // those during the throw are lost
    Wait(2);
    EXPECT_EQ(Bread(), (std::set{46, 51}));
    EXPECT_EQ(Floor().GetTypeAt(46), BREAD_LV_2);
    Hit(49);
    Wait(2);
    EXPECT_EQ(Bread().size(), 2u);

    Hit(49);
    Wait(2);
    EXPECT_EQ(Bread(), (std::set{46, 48, 51})) << "the last plain cell";
    Hit(49);
    Hit(49);
    EXPECT_TRUE(Board::At(49)->IsStable()) << "there is nowhere to throw";
}

TEST_F(Toasters, NeverThrowAtTheSameCell) {
    const Board board(Row("m T 2 T 1 m s"));
    for (const int cell : {47, 49, 47, 49}) Hit(cell);
    Wait(2);
    EXPECT_EQ(Bread(), (std::set{46, 48, 50, 51}));
}

TEST_F(Toasters, BreadTakesTwoHitsThatAreNotTooClose) {
    const Board board(Row("1 2 3 b 2 3 s"));
    Floor().RemoveAt(49);
    Floor().RemoveAt(49);
    Wait(0.3);
    EXPECT_EQ(Floor().GetBoardTileAt(49)->Type(), BREAD_LV_1);
    Floor().RemoveAt(49);
    EXPECT_TRUE(Bread().empty());
    EXPECT_EQ(MissionManager::it().GetRemainItemCount(MissionData::TYPE_BOARD_TILE_DELTA + BREAD_LV_1), 8);
}

TEST_F(Toasters, LeaveNoBreadInTheAirAfterARestart) {
    Begin(Written(30));
    const size_t asNew = GameObject::FindComponents<BoardTile>().size();
    Hit(46);
    Wait(0.5);
    Picture("toaster_hit");
    Hit(46);
    Floor().RemoveAt(27);
    Wait(0.45);
    Picture("toaster_throw");
    EXPECT_EQ(GameObject::FindComponents<BoardTile>().size(), asNew + 2);
    Restart();
    EXPECT_EQ(GameObject::FindComponents<BoardTile>().size(), asNew);
    EXPECT_EQ(Bread().size(), asNew);
}

TEST_F(Toasters, BearRoughPlay) {
    PlayRoughly(Written(30));
    EXPECT_TRUE(seenFloors.contains(BREAD_LV_1) && seenFloors.contains(BREAD_LV_2));
}

}  // namespace
