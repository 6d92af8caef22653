#include <optional>
#include <string>

#include "../tests/Player.h"
#include "Figure.h"
#include "engine/values/Random.h"

static std::string OpenBoard() {
    std::string stage = "colours 1 2 3 4 5\nboard\n";
    for (int row = 0; row < 9; ++row) stage += "    o o o o o o o o o o o\n";
    return stage;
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
static const Figure PLAYING = Figure::AtMostMicroseconds("move of a whole stage", "PlayedMove", 1000);
