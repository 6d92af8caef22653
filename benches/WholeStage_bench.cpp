#include <algorithm>
#include <cmath>
#include <ctime>
#include <string>

#include "../tests/Player.h"
#include "Figure.h"
#include "KnownWork.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"
#include "puzzle/stage/StageText.h"

static std::string OpenBoard() {
    std::string stage = "colours 1 2 3 4 5\nboard\n";
    for (int row = 0; row < 9; ++row) stage += "    o o o o o o o o o o o\n";
    return stage;
}

// The same stage with the same moves each time. The fastest run counts: the first also loads what the stage needs.
static double MicrosecondsOfAMove(const StageData& stage, int runs) {
    double fastest = INFINITY;
    for (int run = 0; run < runs; ++run) {
        Random::Seed(1);
        const Board board(stage);
        const std::clock_t start = std::clock();
        int moves = 0;
        while (moves < stage.turnCount && Player::Move() > 0) ++moves;
        fastest = std::min(fastest, 1e6 * double(std::clock() - start) / CLOCKS_PER_SEC / std::max(moves, 1));
    }
    return fastest;
}

// On an open board, as played for research: by the hints, with every frame, unseen.
static void PlayedMove(benchmark::State& state) {
    constexpr int RUNS = 30;
    StageData stage = *StageText::Read(OpenBoard());
    stage.turnCount = 30;
    for (auto _ : state) state.counters["µs"] = MicrosecondsOfAMove(stage, RUNS) / KnownWork::Slowness();
    Engine::Reset();
}
BENCHMARK(PlayedMove);
static const Figure PLAYING = Figure::AtMost("move of a whole stage", "PlayedMove", "µs", 180);

// The game's own stages, each for all its turns. The figure is the mean move of the slowest one.
static void PlayedMoveOfBusiestStage(benchmark::State& state) {
    constexpr int RUNS = 3;
    double slowest = 0;
    for (auto _ : state) {
        for (const std::string& file : Files::ListContent("stages")) {
            const auto stage = StageText::Read(Files::ReadContent(file).value_or(""));
            if (!stage) return state.SkipWithError("a stage can't be read");
            slowest = std::max(slowest, MicrosecondsOfAMove(*stage, RUNS));
        }
    }
    state.counters["µs"] = slowest / KnownWork::Slowness();
    Engine::Reset();
}
BENCHMARK(PlayedMoveOfBusiestStage);
static const Figure PLAYING_BUSIEST =
    Figure::AtMost("move of the busiest stage", "PlayedMoveOfBusiestStage", "µs", 600);
