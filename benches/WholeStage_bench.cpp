#include <algorithm>
#include <cmath>
#include <ctime>
#include <optional>
#include <string>

#include "../tests/Player.h"
#include "Figure.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"
#include "puzzle/stage/StageText.h"

static std::string OpenBoard() {
    std::string stage = "colours 1 2 3 4 5\nboard\n";
    for (int row = 0; row < 9; ++row) stage += "    o o o o o o o o o o o\n";
    return stage;
}

static double MicrosecondsOfAMove(const StageData& stage) {
    Random::Seed(1);
    const Board board(stage);
    const std::clock_t start = std::clock();
    int moves = 0;
    while (moves < stage.turnCount && Player::Move() > 0) ++moves;
    return 1e6 * double(std::clock() - start) / CLOCKS_PER_SEC / std::max(moves, 1);
}

// Whole stages of 30 turns on an open board, as played for research: by the hints, with every frame, unseen.
static void PlayedMove(benchmark::State& state) {
    constexpr int TURNS = 30;
    Random::Seed(1);
    std::optional<Board> board;
    int turn = TURNS;
    long frames = 0;
    for (auto _ : state) {
        if (turn++ == TURNS) {
            board.reset();
            board.emplace(OpenBoard());
            turn = 1;
        }
        const int passed = Player::Move();
        frames += passed;
        if (passed <= 0) turn = TURNS;
    }
    state.counters["frames a move"] = double(frames) / double(state.iterations());
    board.reset();
    Engine::Reset();
}
BENCHMARK(PlayedMove);
static const Figure PLAYING = Figure::AtMostMicroseconds("move of a whole stage", "PlayedMove", 250);

// The game's own stages, each for all its turns. The figure is the mean move of the slowest one.
static void PlayedMoveOfBusiestStage(benchmark::State& state) {
    double slowest = 0;
    for (auto _ : state) {
        for (const std::string& file : Files::ListContent("stages")) {
            const auto stage = StageText::Read(Files::ReadContent(file).value_or(""));
            if (!stage) return state.SkipWithError("a stage can't be read");
            double best = INFINITY;  // of several runs: the first also loads what the stage needs
            for (int run = 0; run < 3; ++run) best = std::min(best, MicrosecondsOfAMove(*stage));
            slowest = std::max(slowest, best);
        }
    }
    state.counters["µs"] = slowest;
    Engine::Reset();
}
BENCHMARK(PlayedMoveOfBusiestStage);
static const Figure PLAYING_BUSIEST =
    Figure::AtMost("move of the busiest stage", "PlayedMoveOfBusiestStage", "µs", 600);
