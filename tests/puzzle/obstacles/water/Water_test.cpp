/*
 * Plays turns on small boards with waterways, gullies and rain, and checks what the water carries,
 * what goes under when it dries, and what a restart or a hasty hand leaves behind. BeginSmall lays
 * out a five by five field, and Cell turns a column and row of it into a cell number. UpdateTurn
 * counts a turn, the facility then runs its pass, and ComesToRest waits until the board is still.
 * Rain is given in turns left: of 20 turns, rain 18 17 starts with the second one spent and is
 * over with the fourth.
 */
#include <map>

#include "Board.h"
#include "core/listeners/ObserverManager.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/values/Random.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/water/FloatingObject.h"
#include "puzzle/obstacles/water/IStaticWayDrawable.h"
#include "puzzle/obstacles/water/WaterwayController.h"
#include "puzzle/obstacles/weather/WeatherManager.h"
#include "puzzle/stage/StageFileImporter.h"
#include "sound/SoundManager.h"

class Water : public ObstacleStage {
protected:
    // Five by five cells without a match, where no three of a kind are in reach of the water, and with a move.
    void BeginSmall(std::string_view lines, std::string_view middleRow = "o o o o o") {
        // The added lines come after the board, yet they may define letters that middleRow uses,
        // as bare x does. The middle row is row 2, where the waterway of most tests runs.
        Begin("turns 20\ncolours 1 2 3 4 5 6 7\ngoal apple 5\nR rainbow\nboard\n"
              "    R o o o o\n    o o o o o\n    " +
              std::string(middleRow) + "\n    o o o o o\n    o o o o o\n" + std::string(lines));
    }
    // The grid is 11 cells wide and the field starts at column 3, row 2. So Cell(2, 2) is 5 + 4 *
    // 11 = 49, the middle of the 99 cells.
    static constexpr int Cell(int column, int row) { return column + 3 + (row + 2) * 11; }

    static BoardLayer& Floor() { return *LayerManager::it().BoardLayer(); }
    static InGameFacilityController& Facility() { return *InGameController::Instance().Facility(); }
    static bool IsRainHeard() { return SoundManager::Instance().IsPlaying("Ambi_Rain_Ingame", "sfx_ui"); }

    // What its tile shows.
    static bool ShowsWater(int cell) {
        const Transform& tile = *Floor().GetBoardTileAt(cell)->transform->Child(0);
        // Tiles come in two builds, one with a child named Surface and one with Water. One of them
        // has to be there, as the result is used unchecked.
        const Transform* water = tile.Find("Surface") ? tile.Find("Surface") : tile.Find("Water");
        return water->GetComponent<SpriteRenderer>()->IsVisible();
    }
    static std::string StateAt(int cell) {
        return Floor().GetBoardTileAt(cell)->gameObject->GetComponentsInChildren<Animator>().at(0)->StateName();
    }
    // Picture, leaf, placeability and block have to agree. A wet cell must hold a block, so this
    // suits a board at rest and not a gap in the stream.
    static void ExpectWet(int cell, bool isWet) {
        SCOPED_TRACE(testing::Message() << "cell " << cell);
        EXPECT_EQ(ShowsWater(cell), isWet);
        EXPECT_EQ(Floor().GetFloatingObjectAt(cell)->gameObject->IsActive(), isWet);
        EXPECT_EQ(Floor().IsBlockPlaceablePosition(cell), isWet);
        EXPECT_EQ(bool(Board::At(cell)), isWet);
    }

    // Moves that change nothing on the board.
    bool SpendTurns(int turns = 1) {
        // Several turns are counted in a row before the board is judged and left to settle. Where
        // each turn needs a pass of its own, the tests call this once per turn.
        for (int turn = 0; turn < turns; ++turn) Turns().UpdateTurn(true);
        BlockStableJudgeManager::it().Look();
        return ComesToRest();
    }
};

// Row 1 is an open stream, 36 to 38, whose end leads back to its start. The other four arrows form
// a closed ring: 50, 51, 62, 61 and back to 50.
static constexpr const char* STREAM_AND_RING = R"(
    . . . . .
    > > > . .
    . . . > v
    . . . ^ <
    . . . . .
)";

TEST_F(Water, CarriesBlocksAndLeavesOneCellInEachTurn) {
    BeginSmall(std::string("bare x\nwaterway") + STREAM_AND_RING, "o o o x o");
    // There is no step from Cell(3, 2), since x leaves that cell without a block.
    const std::map<int, int> NEXT = {{Cell(0, 1), Cell(1, 1)}, {Cell(1, 1), Cell(2, 1)}, {Cell(2, 1), Cell(0, 1)},
                                     {Cell(4, 2), Cell(4, 3)}, {Cell(4, 3), Cell(3, 3)}, {Cell(3, 3), Cell(3, 2)}};
    EXPECT_FALSE(Facility().Process()) << "before the first move";
    EXPECT_FALSE(Board::At(Cell(3, 2)));
    EXPECT_EQ(StateAt(Cell(1, 1)), "FX1_boardTiles23_loopway1");
    EXPECT_EQ(StateAt(Cell(4, 2)), "FX1_boardTiles27_loopway1");

    std::map<int, Ref<Block>> blocks;
    std::map<int, Ref<FloatingObject>> leaves;
    // Both maps are keyed by destination and filled before the turn, so each block and leaf can be
    // looked up where it should arrive.
    for (const auto [from, to] : NEXT) {
        blocks[to] = Board::Put(from, EBlockType::SPECIAL_RAINBOW);  // they match with nothing
        leaves[to] = Floor().GetFloatingObjectAt(from);
    }
    Turns().UpdateTurn(true);
    ASSERT_TRUE(Facility().Process());
    // Even the empty cell counts as unstable while its ring flows; a cell off the water does not.
    EXPECT_FALSE(Facility().IsStableAt(Cell(3, 2)));
    EXPECT_TRUE(Facility().IsStableAt(Cell(0, 0)));
    ASSERT_TRUE(ComesToRest());
    EXPECT_FALSE(Facility().Process()) << "twice in a turn";

    for (const auto& [cell, block] : blocks) {
        SCOPED_TRACE(cell);
        EXPECT_EQ(Board::At(cell), block);
        EXPECT_EQ(Floor().GetFloatingObjectAt(cell), leaves[cell]);
        // The trip must leave no trace of its motion: block and leaf stand exactly on their cell
        // at full width, also the ones that went round from the end of the stream.
        for (const Transform* place : {block->transform, leaves[cell]->transform}) {
            EXPECT_EQ(Vector2(place->LocalPosition()), Coordinate::ToBlockPosition(cell));
            EXPECT_EQ(place->LocalScale().x, 1);
        }
    }
    EXPECT_FALSE(Board::At(Cell(4, 2))) << "the gap has moved on, and nothing falls into it";
}

TEST_F(Water, NothingLandsInItWhileItFlows) {
    BeginSmall(std::string("waterway") + STREAM_AND_RING);
    const auto countBlocks = [] {
        return LayerManager::it().BlockLayer()->gameObject->GetComponentsInChildren<Block>().size();
    };
    const size_t blocks = countBlocks();
    Turns().UpdateTurn(true);
    ASSERT_TRUE(Facility().Process());
    for (const int cell : {Cell(1, 1), Cell(4, 3)}) {
        // While the water flows the cell reads as empty, and the new block shows up only at rest.
        // The equal count at the end proves that it replaced the old block and that neither was
        // left over.
        LayerManager::it().BlockLayer()->ChangeBlock(cell, EBlockType::SPECIAL_RAINBOW);
        EXPECT_FALSE(Board::At(cell));
    }
    ASSERT_TRUE(ComesToRest());
    for (const int cell : {Cell(1, 1), Cell(4, 3)}) EXPECT_EQ(Board::TypeAt(cell), EBlockType::SPECIAL_RAINBOW);
    EXPECT_EQ(countBlocks(), blocks);
}

TEST_F(Water, PretzelsRideAlong) {
    BeginSmall("P pretzel 2\nwaterway\n  . . . . .\n  . . . . .\n  > > > > >\n  . . . . .\n  . . . . .", "o o o P P");
    // Rainbows keep the row from matching. The pretzels start at columns 3 and 4; one step takes
    // the first to 4 and brings the second round to 0.
    for (int column = 0; column < 5; ++column) Board::Put(Cell(column, 2), EBlockType::SPECIAL_RAINBOW);
    ASSERT_TRUE(SpendTurns());
    for (int column = 0; column < 5; ++column)
        EXPECT_EQ(LayerManager::it().ObstacleLayer()->HasPretzelAt(Cell(column, 2)), column == 0 || column == 4)
            << column;
}

static constexpr const char* THROUGH_THE_MIDDLE = R"(
    . . . . .
    . . . . .
    > > > > >
    . . . . .
    . . . . .
)";

TEST_F(Water, WhatBelongsToABlockComesAlong) {
    BeginSmall(std::string(R"(goal bunny 3
b bush
B box
    types cross
K book 2 box
    types 567
    count 1
    direction left
bunny b
waterway)") + THROUGH_THE_MIDDLE,
               "K b o o B");
    // One step turns K b o o B into B K b o o, so the box is now at column 0, the book at 1 and
    // the bush at 2. The first hit on the book only takes its box off, which leaves it at level 2.
    ASSERT_TRUE(SpendTurns());
    Hit(Cell(2, 2));
    Hit(Cell(0, 2));
    Hit(Cell(1, 2));
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(EBlockType::BUSH_BUNNY), 1);
    EXPECT_EQ(Board::TypeAt(Cell(0, 2)), EBlockType::SPECIAL_CROSS) << "it has come round from the other end";
    ASSERT_EQ(Board::TypeAt(Cell(1, 2)), EBlockType::BOOK_LV_2);
    Hit(Cell(1, 2));
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(Board::TypeAt(Cell(1, 2)), EBlockType::BOOK_LV_1) << "it had a page to throw";
}

TEST_F(Water, StandsStillBehindABlockOfSeveralCells) {
    BeginSmall(std::string("goal cupcake 1\nC cupcake 2\nwaterway") + THROUGH_THE_MIDDLE, "o o C o o");
    const Ref<Block> cake = Board::At(Cell(2, 2)), behind = Board::At(Cell(0, 2));
    // The hit spreads the cupcake over neighbouring cells, Cell(3, 2) among them. As long as it
    // stands the whole way rests, even the block at column 0.
    Hit(Cell(2, 2));
    ASSERT_TRUE(ComesToRest());
    ASSERT_TRUE(SpendTurns());
    EXPECT_EQ(Board::At(Cell(2, 2)), cake);
    EXPECT_EQ(Board::At(Cell(0, 2)), behind);
    Hit(Cell(3, 2));  // one of its covers
    ASSERT_TRUE(ComesToRest());
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(EBlockType::CUP_CAKE_LV_1), 1);
    ASSERT_TRUE(SpendTurns());
    EXPECT_EQ(Board::At(Cell(1, 2)), behind) << "it flows again";
}

TEST_F(Water, FlowsAfterEachMoveOfATimedStageToo) {
    BeginSmall(std::string("seconds 90\nwaterway") + THROUGH_THE_MIDDLE);
    const Ref<Block> block = Board::Put(Cell(1, 2), EBlockType::SPECIAL_RAINBOW);
    ASSERT_TRUE(SpendTurns());
    EXPECT_EQ(Board::At(Cell(2, 2)), block);
}

// What can't come anew counts as collected, whatever its kind.
TEST_F(Water, GoalsThatGoUnderWithTheRainCount) {
    using namespace EBlockType;
    constexpr int SEEN_GOALS = 5;
    struct Case {
        const char *things, *row;
        std::vector<int> goals;
    };
    for (const Case& c : {Case{"goal honey 1\ngoal icebox 1\ngoal crate 1\ngoal cheeseball 1\n"
                               "a honey 2\nb icebox 3\nc crate 5\nd cheese 2\n",
                               "a b c d 1",
                               {HONEY_LV_1, ICE_BOX_LV_1, WOOD_LV_1, CHEESE_BALL}},
                          {"goal bush 1\ngoal cupcake 1\ngoal seal 1\ngoal candy 1\n"
                           "a bush 2\nb cupcake 3\nc seal\nd candy 2\n",
                           "a b c d 1",
                           {BUSH_LV_1, CUP_CAKE_LV_1, SEAL, CANDY_LV_1}},
                          {"goal cheeseball 9\ngoal candy 1\na box 2\n  types 252\nb icebox 2\n  types candy\n"
                           "c box\n  types 1\n",
                           "a b c 1 1",
                           {CHEESE_BALL, CANDY_LV_1}}}) {
        SCOPED_TRACE(c.things);
        // It rains with 20 turns left and no longer with 19, so the first turn drains the row and
        // takes all five blocks with it.
        BeginSmall(std::string(c.things) + "rain 20 20\nwaterway rain" + THROUGH_THE_MIDDLE, c.row);
        ASSERT_TRUE(SpendTurns());
        for (int column = 0; column < SEEN_GOALS; ++column) EXPECT_FALSE(Board::At(Cell(column, 2))) << column;
        for (const int goal : c.goals) {
            const int count = MissionManager::it().GetCollectItemCount(goal);
            // A block counts once whatever its level: honey 2 and icebox 3 add 1 each. Cheese
            // balls are the exception, where 2 or 3 will do. The candy of the third stage counts
            // although it lies in an icebox.
            EXPECT_TRUE(goal == CHEESE_BALL ? count == 2 || count == 3 : count == 1) << count << " of " << goal;
        }
        EXPECT_EQ(MissionManager::it().GetCollectItemCount(NORMAL_1), 0) << "more of them fall";
    }
}

TEST_F(Water, TheLastJellyThatGoesUnderWinsTheStage) {
    struct Judge : Object, IHashReceiver {
        int left = -1;  // as it is shown when the goals are judged
        void ReceiveEvent(EObserverEventKey, const Parameters&) override {
            // The number shown must already be one lower when the event arrives. If no event came,
            // left would still be -1.
            left = LayerManager::it().InGameMissionUI()->GetMissionItemCurrentUICount(EBlockType::JELLY_LV_1);
        }
    } judge;
    BeginSmall(std::string("goal jelly 1\nj jelly\nrain 20 20\nwaterway rain") + THROUGH_THE_MIDDLE, "o o j o o");
    const int shown = LayerManager::it().InGameMissionUI()->GetMissionItemCurrentUICount(EBlockType::JELLY_LV_1);
    ObserverManager::it().AddEventListener(judge, EObserverEventKey::INGAME_MISSION_UPDATED);
    ASSERT_TRUE(SpendTurns());
    ObserverManager::it().RemoveEventListener(judge);
    EXPECT_EQ(judge.left, shown - 1);
}

TEST_F(Water, TakesAllCellsOfABlockAtOnceAndNoMachine) {
    BeginSmall(std::string("goal cupcake 1\nC cupcake 2\nT toaster\nP popcorn\nrain 20 20\nwaterway rain") +
                   THROUGH_THE_MIDDLE,
               "T P o C o");
    Hit(Cell(3, 2));
    ASSERT_TRUE(ComesToRest());
    // This cover lies in row 1, off the waterway. It has to go with the rest when row 2 dries, and
    // the cupcake still counts once.
    ASSERT_EQ(Board::TypeAt(Cell(3, 1)), EBlockType::CUP_CAKE_COVER);
    ASSERT_TRUE(SpendTurns());
    EXPECT_EQ(MissionManager::it().GetCollectItemCount(EBlockType::CUP_CAKE_LV_1), 1);
    EXPECT_EQ(Board::Count(EBlockType::CUP_CAKE_COVER), 0);
    EXPECT_EQ(Board::TypeAt(Cell(0, 2)), EBlockType::TOASTER) << "no other would bring its bread";
    EXPECT_EQ(Board::TypeAt(Cell(1, 2)), EBlockType::POPCORN_MACHINE);
}

TEST_F(Water, APretzelWhoseBlockWentUnderCanBeBroken) {
    BeginSmall(std::string("P pretzel\nrain 20 20\nrain 18 10\nwaterway rain") + THROUGH_THE_MIDDLE, "o o P o o");
    // With 19 turns left the row is dry and the block goes under, but the pretzel stays. With 18
    // it is wet again and flows one step, which takes the pretzel from column 2 to 3. Two calls
    // give the dry turn its own pass.
    ASSERT_TRUE(SpendTurns(1) && SpendTurns(1));
    const int cell = Cell(3, 2);  // it has moved on with the new water
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    ASSERT_TRUE(obstacles.HasPretzelAt(cell) && !Board::At(cell));
    Throw(EBlockType::SPECIAL_MATCH_4_V, Cell(3, 0));
    ASSERT_TRUE(ComesToRest());
    int pretzels = 0;
    // All five columns are counted, so a pretzel that had merely moved on would be found.
    for (int column = 0; column < 5; ++column) pretzels += obstacles.HasPretzelAt(Cell(column, 2));
    EXPECT_EQ(pretzels, 0);
}

TEST_F(Water, WhatItBringsTogetherIsAMatch) {
    BeginSmall(std::string("waterway") + STREAM_AND_RING);
    // The three of a kind stand above, below and left of Cell(1, 1). One step brings the left one
    // between the others, and column 1 has a match from row 0 to row 2.
    for (const int cell : {Cell(1, 0), Cell(1, 2), Cell(0, 1)}) Board::Put(cell, EBlockType::NORMAL_1);
    Board::Put(Cell(1, 1), EBlockType::NORMAL_2);
    ASSERT_TRUE(SpendTurns());
    EXPECT_GE(MissionManager::it().GetCollectItemCount(EBlockType::NORMAL_1), 3);
}

TEST_F(Water, AWaterwayWithNothingOnItEndsItsPass) {
    BeginSmall("bare x\nwaterway\n  . . . . .\n  . . . . .\n  . > > . .\n  . . . . .\n  . . . . .", "o x x o o");
    Turns().UpdateTurn(true);
    // Process answers true because a turn has passed, but with no block to carry the waterway must
    // be done at once.
    EXPECT_TRUE(Facility().Process());
    EXPECT_FALSE(Facility().Waterway()->IsProcessing());
    EXPECT_TRUE(ComesToRest());
}

TEST_F(Water, ComesAndGoesWithTheRain) {
    BeginSmall(R"(rain 18 17
gully g
gully p full
waterway rain
    . . . . .
    . . . . .
    . . . . .
    . . . . .
    > > . . .
waterway
    . . . . .
    . . . . .
    . . . . .
    . . . . .
    . . . < <)",
               "g o o o p");
    // The cells of the first loop follow the rain. Those of the second stay wet throughout: the
    // gully that is full and the waterway without the word rain.
    const auto expectRain = [](bool rains) {
        for (const int cell : {Cell(0, 2), Cell(0, 4), Cell(1, 4)}) ExpectWet(cell, rains);
        for (const int cell : {Cell(4, 2), Cell(3, 4), Cell(4, 4)}) ExpectWet(cell, true);
        EXPECT_EQ(IsRainHeard(), rains);
    };
    const auto leafAt = [](int column) { return Floor().GetFloatingObjectAt(Cell(column, 4)); };
    expectRain(false);

    const auto dryLeaf = leafAt(0), wetLeaf = leafAt(4);
    // This leads from 20 turns to 19, the thunder before the rain of 18 and 17. The leaf on the
    // dry way waits, while the one on the lasting way moves from column 4 to 3.
    ASSERT_TRUE(SpendTurns());
    EXPECT_TRUE(SoundManager::Instance().IsPlaying("Ambi_Thunderclap", "sfx_ui"));
    EXPECT_EQ(leafAt(0), dryLeaf);
    EXPECT_EQ(leafAt(3), wetLeaf);
    expectRain(false);

    // Stays in place for the rest of the test, so filling and draining are both watched: no touch
    // may be taken while the weather changes.
    everyFrame = [] {
        if (!WeatherManager::it().IsProcessing()) return;
        EXPECT_FALSE(InGameController::Instance().Touch()->CheckTouchable());
    };
    ASSERT_TRUE(SpendTurns());
    expectRain(true);
    EXPECT_EQ(leafAt(1), dryLeaf) << "it flows in the turn in which it fills";
    ASSERT_TRUE(SpendTurns());
    expectRain(true);
    ASSERT_TRUE(SpendTurns());
    expectRain(false);

    // Added turns lead back into the shower, and fast moves out of it past its first dry turn.
    Turns().UpdateTurnByItem(2);
    // 16 turns were left and 2 were added, so this one leads to 17, inside the rain. The three
    // after it lead to 14, beyond 16, the first dry one.
    ASSERT_TRUE(SpendTurns());
    expectRain(true);
    ASSERT_TRUE(SpendTurns(3));
    expectRain(false);
}

TEST_F(Water, RainOnAStageWithoutWaterEndsWithTheStage) {
    BeginSmall("rain 19 5");
    ASSERT_TRUE(SpendTurns());
    EXPECT_TRUE(IsRainHeard());
    Leave();
    EXPECT_FALSE(IsRainHeard());
}

TEST_F(Water, AReceiverDoesNotSink) {
    BeginSmall("rain 20 20\nrain 18 18\ngully g", "o o g o o");
    Board::At(Cell(2, 2))->SetType(EBlockType::RC_RECEIVER_1);
    // The turns left are 19, 18 and 17: dry, wet and dry again, so the gully drains twice under
    // the receiver.
    for (int turn = 0; turn < 3; ++turn) {
        ASSERT_TRUE(SpendTurns());
        ASSERT_EQ(Board::TypeAt(Cell(2, 2)), EBlockType::RC_RECEIVER_1);
    }
}

TEST_F(Water, ABendThatIsNoneDoesNotHoldUpTheRain) {
    StageData stage = Board::Read("turns 9\ncolours 1 2 3 4\nrain 8 8\nW floor 21\nboard\n"
                                  "  o o o o o\n  W o o o o\n  W W o o o\n  o o o o o\n  o o o o o");
    WaterwayData waterway;
    // The cells are 36, 48 and 47. From 36 to 48 is a step of 12, where a straight one is 1 or 11.
    waterway.way = {Cell(0, 1), Cell(1, 2), Cell(0, 2)};  // the first step is diagonal
    waterway.isDependentOnRain = true;
    stage.AddWaterwayData(waterway);
    const Board board(stage);
    Turns().UpdateTurn(true);
    ASSERT_TRUE(WeatherManager::it().Process());
    EXPECT_TRUE(WaitUntil([] { return !WeatherManager::it().IsProcessing(); }, 2));
    ExpectLog(ELog::ERROR, "loopWayType == -1");
}

TEST_F(Water, ARestartInAnyMotionBeginsAsNew) {
    // The restart cuts into the change at different moments, while a dry start is filling or a wet
    // one is draining.
    for (const int frames : {12, 30, 60, 100, 125}) {
        for (const bool beginsWet : {false, true}) {
            SCOPED_TRACE(testing::Message() << frames << " frames, wet " << beginsWet);
            BeginSmall(
                std::string(beginsWet ? "rain 20 20" : "rain 19 5") + "\ngully g\nwaterway rain" + STREAM_AND_RING,
                "o g o o o");
            Turns().UpdateTurn(true);
            BlockStableJudgeManager::it().Look();
            Frames(frames);
            Restart();
            for (const int cell : {Cell(1, 2), Cell(0, 1), Cell(2, 1), Cell(4, 3)}) ExpectWet(cell, beginsWet);
            EXPECT_EQ(IsRainHeard(), beginsWet);
            // The rain must be counted from the start again: one turn floods the dry beginning and
            // drains the wet one.
            ASSERT_TRUE(SpendTurns());
            ExpectWet(Cell(1, 2), !beginsWet);
            EXPECT_EQ(IsRainHeard(), !beginsWet);
        }
    }
}

TEST_F(Water, ASpreadingTileRedrawsItsNeighboursAndNoOthers) {
    struct Piece : Object, IStaticWayDrawable {
        void Draw(const WayShapePainter::StaticWayShapeResult& shape) override { drawn.push_back(shape.type); }
        std::vector<int> drawn;
    };
    const Board board("colours 1 2 3 4\nboard\n  o o o o o\n  o o o o o\n  o o o o o\n  o o o o o\n  o o o o o");
    Piece pieces[3];
    // One entry for each of the 99 cells; the null ones are cells without a piece to draw.
    std::vector<Ref<IStaticWayDrawable>> tiles(99);
    for (int i = 0; i < 3; ++i) {
        tiles[size_t(Cell(i, 0))] = &pieces[i];
        Floor().SetTypeAt(Cell(i, 0), EBoardTileType::PAINT);
    }
    // The way is drawn for the first of three painted cells in a row. It has paint on one side and
    // gets an end; the second has paint on both sides and is redrawn straight. The third is two
    // cells away and must get no call. Comparing whole vectors also rules out drawing a piece
    // twice.
    Floor().DrawStaticWay(tiles, Cell(0, 0), EBoardTileType::PAINT, true);
    EXPECT_EQ(pieces[0].drawn, std::vector<int>{EBoardTileType::WAY_DELTA_CLOSE});
    EXPECT_EQ(pieces[1].drawn, std::vector<int>{EBoardTileType::WAY_DELTA_STRAIGHT});
    EXPECT_TRUE(pieces[2].drawn.empty());
}

TEST_F(Water, WaysThatMakeNoSenseRefuseTheirStage) {
    const std::string BOARD = "colours 1 2 3\ni ice\nboard\n  o o i\n  o 1 o\n";
    for (const auto& [lines, problem] : {std::pair{"waterway\n  > > >\n  . . .", "no plain floor"},
                                         {"waterway\n  > x .\n  . . .", "unknown arrow"},
                                         {"gully z", "names no cell"},
                                         {"gully 1 wet", "unknown word"},
                                         {"warp o 1", "more entrances"},
                                         {"rain 5", "two turns"}}) {
        // Each line breaks another rule. In the first the third arrow lies on the ice, and in warp
        // o 1 the letter o stands for several cells.
        EXPECT_FALSE(StageText::Read(BOARD + lines)) << lines;
        ExpectLog(ELog::ERROR, problem);
    }

    const StageData good = StageText::Read(BOARD + "waterway\n  > > .\n  . . .").value();
    const int water = good.WaterwayDataList().at(0).way.at(0);
    // These ways are added as data, past the text reader, so the importer has to refuse them. They
    // are an empty way, one on a cell that the first way holds, and one on the cell below it, 11
    // further on.
    for (const std::vector<int>& way : {std::vector<int>{}, {water}, {water + 11}}) {
        StageData stage = good;
        WaterwayData second;
        second.way = way;
        stage.AddWaterwayData(second);
        EXPECT_FALSE(StageFileImporter::ImportWithCompressedData(StageFileExporter::ToText(stage, true)));
    }
    ExpectLog(ELog::ERROR, "without cells");
    ExpectLog(ELog::ERROR, "no room for water");
}

class WaterStages : public Water, public testing::WithParamInterface<int> {};

TEST_P(WaterStages, BearRoughPlay) { PlayRoughly(Written(GetParam())); }

// A hand that doesn't wait for the board.
TEST_P(WaterStages, BearHaste) {
    Begin(Written(GetParam()));
    Picture("water" + std::to_string(GetParam()));
    for (int gesture = 0; gesture < 400; ++gesture) {
        const int cell = Random::Int(0, BoardSize::cells);
        Drag(PointOf(cell), PointOf(cell, gesture % 2 ? Vector2(40, 0) : Vector2(0, 40)), 2);
        // Blind drags may spend few turns, so every twentieth gesture follows a hint if the board
        // rests. That gives up to 20 moves, where more than 10 are asked for below.
        if (gesture % 20 == 0 && IsAtRest()) FollowHint();
        Frames(Random::Int(0, 8));
    }
    ASSERT_TRUE(ComesToRest());
    Picture("water" + std::to_string(GetParam()) + "_later");

    EXPECT_GT(Turns().UsedTurn(), 10);
    // A block may remain only where the floor can hold one, so none is left on a way that has run
    // dry.
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        EXPECT_TRUE(!Board::At(cell) || Floor().IsBlockPlaceablePosition(cell)) << "nothing carries cell " << cell;
}

INSTANTIATE_TEST_SUITE_P(Each, WaterStages, testing::Values(20, 21, 22, 23, 24), testing::PrintToStringParamName());
