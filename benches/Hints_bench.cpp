#include "../tests/Board.h"
#include "Figure.h"
#include "puzzle/cycle/BlockBoardManager.h"

// Every move of a full board with five colours, as the player's hint and the automatic player need them.
static void HintSearch(benchmark::State& state) {
    StageData stage;
    stage.SetDefaultBoard();
    for (int colour = 1; colour <= 5; ++colour) stage.AddPossibleBlockType(colour);
    Board board(std::move(stage));
    BlockBoardManager::it().CheckMatchingBlockExist();
    const long before = Figure::Allocations();
    for (auto _ : state) benchmark::DoNotOptimize(BlockBoardManager::it().CheckMatchingBlockExist());
    state.counters["allocations"] = double(Figure::Allocations() - before) / double(state.iterations());
}
BENCHMARK(HintSearch);
static const Figure SEARCH = Figure::AtMostMicroseconds("moves of a full board", "HintSearch", 20);
static const Figure SEARCH_ALLOCATIONS = Figure::AtMost("moves of a full board", "HintSearch", "allocations", 0);
