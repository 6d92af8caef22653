/*
 * Checks the floor below the blocks: ice that melts level by level, cells on which blocks may
 * stand, the reuse of tiles and the effects along a blast's border. Most tests build a small board
 * from text and then work on the live BoardLayer through Floor(). A floor type is a number, with
 * ice of level n being 10 + n, and the layer keeps type, tile object and mission count in step.
 * The last test lets a player make moves until the ice is gone.
 */
#include <algorithm>

#include "Headless.h"
#include "Player.h"
#include "engine/drawing/SpriteRenderer.h"
#include "puzzle/blocks/effects/EffectAnimation.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/cycle/BlockRemovalInfo.h"

namespace {

// The mission that counts melted ice cells; the same number stands in the goal lines of the boards
// below.
constexpr int ICE_GOAL = 10011;

// Ice of every level in the upper row, from the left; the other cells are plain.
constexpr const char* ICE = R"(
colours 1 2 3
goal 10011 5

A  ice 1
B  ice 2
C  ice 3
D  ice 4
E  ice 5

board
    A B C D E
    2 1 2 1 2
    1 2 3 2 1)";

class BoardTiles : public Headless {
protected:
    static BoardLayer& Floor() { return *LayerManager::it().BoardLayer(); }

    // The cell of the level in the board above.
    static int Ice(int level) {
        // Looks for the type in the stage's data, so Ice(3) finds the cell with 13.
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (StageDataManager::it().stageData.GetBoardDataAt(cell) == 10 + level) return cell;
        ADD_FAILURE() << "no such ice";
        return -1;
    }
    // Counts what hangs below the effector at this moment. The tests compare it with an earlier
    // count, so effects that are already there don't matter.
    static int ShownEffects() {
        return int(Floor().Effector()->gameObject->GetComponentsInChildren<EffectAnimation>().size());
    }
};

TEST_F(BoardTiles, LoseOneLevelPerHit) {
    const Board board(ICE);
    for (int level = 1; level <= 5; ++level) {
        SCOPED_TRACE(level);
        const int cell = Ice(level);
        // Held through all hits: the same tile object changes its sprite from level to level and
        // is given up with the last one.
        const Ref<BoardTile> tile = Floor().GetBoardTileAt(cell);
        for (int left = level; left > 0; --left) {
            EXPECT_EQ(Floor().GetTypeAt(cell), 10 + left);
            ASSERT_TRUE(tile->Renderer()->sprite);
            EXPECT_EQ(tile->Renderer()->sprite->name, "boardTiles_" + std::to_string(10 + left));
            // The cells are melted in the order of their levels, one count for each. While level 3
            // is being hit, the count stays at 2 and rises to 3 with the third hit.
            EXPECT_EQ(MissionManager::it().GetCollectItemCount(ICE_GOAL), level - 1) << "counts when it is gone";
            Floor().RemoveAt(cell);
        }
        EXPECT_EQ(Floor().GetTypeAt(cell), 1);
        EXPECT_FALSE(Floor().GetBoardTileAt(cell));
        EXPECT_EQ(MissionManager::it().GetCollectItemCount(ICE_GOAL), level);
        // A further hit on a plain cell must neither change its type nor count for the mission.
        Floor().RemoveAt(cell);
        EXPECT_EQ(Floor().GetTypeAt(cell), 1) << "nothing is left to hit";
    }
    EXPECT_FALSE(Floor().HasIceTile());
}

TEST_F(BoardTiles, AreHitWhenTheBlastReachesThem) {
    // The kinds of removal differ in when they reach the floor: those marked atOnce ignore the
    // delays, the others hit each cell after its own delay.
    struct {
        EBlockRemovalType type;
        bool atOnce;
    } const cases[] = {{EBlockRemovalType::NORMAL_3, true},
                       {EBlockRemovalType::SPECIAL_RAINBOW, true},
                       {EBlockRemovalType::SPECIAL_CIRCLE, false},
                       {EBlockRemovalType::CHAMS_TOBBLE, false}};
    for (const auto& [type, atOnce] : cases) {
        SCOPED_TRACE(int(type));
        const Board board(ICE);
        const int hit = Ice(3), covered = Ice(4);
        // The same delay of 0.2 seconds for every cell, which the wait of 0.3 below outlasts.
        BlockRemovalInfo::DelayTimes delays(size_t(BoardSize::cells), 0.2f);
        Floor().RemoveTiles({type, hit, {hit, covered}, delays, {}});
        EXPECT_EQ(Floor().GetTypeAt(hit), atOnce ? 12 : 13);
        // Placed after RemoveTiles() but before the blast arrives. Whether a cell is protected is
        // thus decided on arrival: the covered ice stays at 14, while without the tram it drops to
        // 13.
        if (!atOnce) Board::Put(covered, EBlockType::TRAM);  // meanwhile something protects it
        // The board was built without trams, so putting one there is reported as an error.
        if (!atOnce) ExpectLog(ELog::ERROR, "without trams");
        Wait(0.3);
        EXPECT_EQ(Floor().GetTypeAt(hit), 12);
        EXPECT_EQ(Floor().GetTypeAt(covered), atOnce ? 13 : 14);
    }
}

TEST_F(BoardTiles, DecideWhereBlocksStand) {
    const Board board(R"(
colours 1 2 3
G  floor 31
W  floor 41
H  floor 111
X  floor 113
T  block 246
board
    1 G W H . H
    2 X 3 T 1 2)");
    ExpectLog(ELog::ERROR, "tractors.Count == 0");  // the car has no line
    // The first cell with this type. The board has two cells of type 111, and the left one is
    // meant below, with the hole right beside it.
    const auto cellOf = [](int type) {
        return int(std::ranges::find(StageDataManager::it().stageData.BoardDatas(), type) -
                   StageDataManager::it().stageData.BoardDatas().begin());
    };
    EXPECT_FALSE(Floor().IsBlockPlaceablePosition(cellOf(31))) << "a dry gully";
    EXPECT_FALSE(Floor().IsBlockPlaceablePosition(cellOf(41))) << "water without a leaf";
    EXPECT_TRUE(Floor().IsBlockPlaceablePosition(cellOf(111)));
    EXPECT_FALSE(Floor().IsBlockPlaceablePosition(cellOf(113))) << "a crossing";
    // The first numbers beyond either end of the board. Writing there is ignored, and reading
    // gives 0 or an empty reference.
    for (const int outside : {-1, BoardSize::cells}) {
        Floor().SetTypeAt(outside, 11);
        EXPECT_EQ(Floor().GetTypeAt(outside), 0);
        EXPECT_FALSE(Floor().IsBlockPlaceablePosition(outside));
        EXPECT_FALSE(Floor().GetBoardTileAt(outside));
    }

    // The hole between the rails shows their tunnel, but is none of the board's cells.
    const int tunnel = cellOf(111) + 1;
    ASSERT_TRUE(Floor().GetBoardTileAt(tunnel));
    EXPECT_EQ(Floor().GetBoardTileAt(tunnel)->Type(), 113);
    EXPECT_EQ(Floor().GetTypeAt(tunnel), 0);

    const int plain = cellOf(1);
    // Plain cells have no tile object by themselves. One that is added has a renderer that stays
    // invisible.
    Floor().AddBoardTileAt(plain);
    ASSERT_TRUE(Floor().GetBoardTileAt(plain));
    EXPECT_FALSE(Floor().GetBoardTileAt(plain)->Renderer()->IsVisible());

    // After clearing, a cell that used to be plain reads 0, the same as a hole, and takes no
    // block.
    Floor().Clear();
    EXPECT_EQ(Floor().GetTypeAt(plain), 0);
    EXPECT_FALSE(Floor().IsBlockPlaceablePosition(plain));
}

TEST_F(BoardTiles, ComeBackFromThePoolAsAnotherLevel) {
    const Board board(ICE);
    BoardTileFactory& factory = InGameObjectPoolManager::it().BoardTileFactory();
    const Ref<BoardTile> thin = factory.GetBoardTileAt(0, *Floor().transform, 11);
    factory.PushBoardTile(thin);
    // If the second push stored the tile again, both requests below would get the same object and
    // two cells would share it.
    factory.PushBoardTile(thin);  // once is enough
    // The tile went in as 11 and comes out as 13, so its type and its visibility have to be set
    // anew on every request.
    const Ref<BoardTile> thick = factory.GetBoardTileAt(1, *Floor().transform, 13);
    EXPECT_EQ(thick, thin);
    EXPECT_EQ(thick->Type(), 13);
    EXPECT_TRUE(thick->gameObject->IsActive());
    EXPECT_TRUE(thick->Renderer()->IsVisible());
    EXPECT_NE(factory.GetBoardTileAt(2, *Floor().transform, 12), thick);
}

TEST_F(BoardTiles, ShowTheBorderOfABlast) {
    const Board board(ICE);
    const int cell = Ice(1);
    // An edge shared by two cells is inside the blast and gets no effect. One cell has 4 sides,
    // two neighbours have 2 * 4 - 2 = 6, and the corner of three has 3 * 4 - 2 * 2 = 8.
    struct {
        std::vector<int> cells;
        int sides;
    } const cases[] = {{{cell}, 4}, {{cell, cell + 1}, 6}, {{cell, cell + 1, cell + BoardSize::columns}, 8}};
    for (const auto& [cells, sides] : cases) {
        const int before = ShownEffects();
        Floor().Effector()->DisplayTileEdgeEffect(cells, 0);
        EXPECT_EQ(ShownEffects() - before, sides);
        Wait(3);
    }
    const int before = ShownEffects();
    Floor().Effector()->DisplayTileExplosionEffect(0);
    EXPECT_EQ(ShownEffects(), before) << "no cell there";
    Floor().Effector()->DisplayTileExplosionEffect(cell);
    EXPECT_EQ(ShownEffects(), before + 1);
}

// A whole stage, played until no ice is left. The second goal keeps it from ending.
TEST_F(BoardTiles, MeltInPlay) {
    // Ten cells of each ice level make the 20 of the goal. They need at least 10 * 1 + 10 * 2 = 30
    // hits.
    const Board board(R"(
turns 200
colours 1 2 3 4
goal 10011 20
goal 1 9999
A  ice 1
B  ice 2
board
    o o o o o o o o o
    o o B B B B B o o
    o o A A A A A o o
    o o A A A A A o o
    o o B B B B B o o
    o o o o o o o o o
    o o o o o o o o o)");
    // Counted up only while ice is left, and the loop gives up after 200 moves, as many as the
    // stage has turns. If ice remains then, the check after the loop fails.
    int moves = 0;
    while (Floor().HasIceTile() && ++moves <= 200) ASSERT_GT(Player::Move(true), 0) << "move " << moves;
    EXPECT_FALSE(Floor().HasIceTile());
    EXPECT_TRUE(MissionManager::it().CheckItemAllCollected(ICE_GOAL));
}

}  // namespace
