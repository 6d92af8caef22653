/*
 * Times single frames in which all 99 blocks of a board are falling, and counts their heap
 * allocations. Shaft() makes a stage deep enough for a long fall, DropAll() sets it up and starts
 * the blocks, and AllFall() tells whether the fall is still complete. As soon as it isn't, the
 * benchmark stops its clock and begins a new fall.
 */
#include <optional>

#include "../tests/Board.h"
#include "Figure.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/stage/StageFileImporter.h"

// 30 rows of 11 cells are 330 cells. The blocks fill the upper 99, which leaves 21 rows below
// them.
static constexpr int ROWS = 9, COLUMNS = 11, DEPTH = 30;

// A shaft below the usual board, so that all its blocks have somewhere to fall.
static StageData Shaft() {
    Json floors = Json::Array(), blocks = Json::Array(), gravity = Json::Array(), colours = Json::Array();
    for (int cell = 0; cell < DEPTH * COLUMNS; ++cell) {
        floors.Add(1);
        blocks.Add(cell < ROWS * COLUMNS ? 0 : -1);  // any colour
        gravity.Add(EDirection::BOTTOM);
    }
    for (int colour = 1; colour <= 5; ++colour) colours.Add(colour);
    Json stage = Json::Object();
    stage.Set("board_size_h", COLUMNS)
        .Set("board_size_v", DEPTH)
        .Set("turn", 30)
        .Set("possible_block_types", colours)
        .Set("board_data", floors)
        .Set("block_data", blocks)
        .Set("gravity_data", gravity);
    return *StageFileImporter::Parse(stage);
}

static void Run(int frames) {
    while (frames-- > 0) Engine::Frame(Engine::FRAME, true);
}

// The old board goes first, before Shaft() is even parsed, so that two boards never exist side by
// side.
static void DropAll(std::optional<Board>& board) {
    board.reset();
    board.emplace(Shaft());
    Run(150);  // the opening of the stage is over
    // From the bottom row upwards, so that the block below has been sent off before another is
    // sent to its cell. The first goes from cell 98 to 109, the last from 0 to 11.
    for (int cell = ROWS * COLUMNS - 1; cell >= 0; --cell)
        BlockSlidingManager::it().SlideBlock(Board::At(cell), cell + COLUMNS, 0);
    Run(2);
}

// Exactly 99 moving blocks: one that has landed is enough to make this false.
static bool AllFall() { return BlockSlidingManager::it().MovingBlocks().size() == ROWS * COLUMNS; }

static void FullBoardFalls(benchmark::State& state) {
    std::optional<Board> board;
    long allocations = 0;
    for (auto _ : state) {
        if (!AllFall()) {
            state.PauseTiming();
            DropAll(board);
            state.ResumeTiming();
        }
        const long before = Figure::Allocations();
        Run(1);
        // A frame in which the first block stops is timed, but its allocations are left out, since
        // it is no longer a frame of pure falling.
        if (AllFall()) allocations += Figure::Allocations() - before;
    }
    state.counters["allocations a frame"] = double(allocations) / double(state.iterations());
    board.reset();
    Engine::Reset();
}
BENCHMARK(FullBoardFalls);
static const Figure FALLING = Figure::AtMostMicroseconds("falling board", "FullBoardFalls", 30);
static const Figure ALLOCATIONS = Figure::AtMost("falling board", "FullBoardFalls", "allocations a frame", 0);
