#pragma once

#include <cstdint>

// A source of random numbers. The same seed gives the same numbers on every machine, and each call draws exactly
// one, so the order of calls decides a game.
class RandomSource {
public:
    explicit RandomSource(std::uint64_t seed = 1) { Seed(seed); }

    void Seed(std::uint64_t seed);
    int Int(int min, int max);          // min up to, not including, max; min when there is nothing between
    float Float(float min, float max);  // both ends included

private:
    std::uint64_t Next();

    std::uint64_t _state = 0;
};

// The game's own source. Tools that must not disturb a running game take a RandomSource.
namespace Random {

void Seed(std::uint64_t seed);
int Int(int min, int max);
float Float(float min = 0, float max = 1);
RandomSource& Source();

}  // namespace Random
