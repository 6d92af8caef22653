#include "../tests/Board.h"
#include "Figure.h"
#include "puzzle/cycle/BlockBoardManager.h"

// Every move of an open board with five colours: for the player's hint, and for whoever plays by hints.
static void HintSearch(benchmark::State& state) {
    std::string stage = "colours 1 2 3 4 5\nboard\n";
    for (int row = 0; row < BoardSize::rows; ++row) stage += "    o o o o o o o o o o o\n";
    Board board(stage);
    BlockBoardManager::it().CheckMatchingBlockExist();
    const long before = Figure::Allocations();
    for (auto _ : state) benchmark::DoNotOptimize(BlockBoardManager::it().CheckMatchingBlockExist());
    state.counters["allocations"] = double(Figure::Allocations() - before) / double(state.iterations());
}
BENCHMARK(HintSearch);
static const Figure SEARCH = Figure::AtMostMicroseconds("moves of a full board", "HintSearch", 20);
static const Figure SEARCH_ALLOCATIONS = Figure::AtMost("moves of a full board", "HintSearch", "allocations", 0);
