#include <optional>

#include "../tests/AutomaticPlayer.h"
#include "Figure.h"
#include "engine/Random.h"

static constexpr std::string_view FULL_BOARD = R"(
turns 30
colours 1 2 3 4 5
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
)";

// Every move of a full board, as the player's hint and the automatic player need them.
static void HintSearch(benchmark::State& state) {
    Board board(FULL_BOARD);
    BlockBoardManager::it().CheckMatchingBlockExist();
    const long before = Figure::Allocations();
    for (auto _ : state) benchmark::DoNotOptimize(BlockBoardManager::it().CheckMatchingBlockExist());
    state.counters["allocations"] = double(Figure::Allocations() - before) / double(state.iterations());
}
BENCHMARK(HintSearch);
static const Figure SEARCH = Figure::AtMostMicroseconds("moves of a full board", "HintSearch", 20);
static const Figure SEARCH_ALLOCATIONS = Figure::AtMost("moves of a full board", "HintSearch", "allocations", 0);

// Whole stages played by their hints with every frame, as when stages are tried out by the thousand. The bound stands for
// 1,000 moves a second.
static void PlayedMove(benchmark::State& state) {
    Random::Seed(1);
    std::optional<Board> board;
    int frames = 0, turn = 0;
    for (auto _ : state) {
        if (turn++ % 30 == 0 || !BlockBoardManager::it().CheckMatchingBlockExist()) {
            state.PauseTiming();
            board.emplace(FULL_BOARD);
            turn = 1;
            state.ResumeTiming();
        }
        AutomaticPlayer::Move(&frames);
    }
    state.counters["frames a move"] = double(frames) / double(state.iterations());
}
BENCHMARK(PlayedMove);
static const Figure PLAYED = Figure::AtMostMicroseconds("move with all its frames", "PlayedMove", 1000);
static const Figure FRAMES = Figure::AtMost("move with all its frames", "PlayedMove", "frames a move", 120);
