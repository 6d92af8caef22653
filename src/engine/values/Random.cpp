/*
 * Draws numbers from a 64-bit state that Next moves on by a fixed step and then mixes. The
 * functions in Random share one source, which is made on first use and starts with seed 1.
 */
#include "engine/values/Random.h"

void RandomSource::Seed(std::uint64_t seed) { _state = seed; }

// SplitMix64: any seed will do, neighbouring ones included.
std::uint64_t RandomSource::Next() {
    std::uint64_t bits = _state += 0x9E3779B97F4A7C15u;
    bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9u;
    bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EBu;
    return bits ^ (bits >> 31);
}

int RandomSource::Int(int min, int max) {
    // Drawn before the check, so that an empty range uses up a number too.
    const std::uint64_t bits = Next() >> 32;
    if (max <= min) return min;
    const std::uint64_t range = static_cast<std::uint64_t>(std::int64_t(max) - min);
    // Scales 32 bits to the range: bits of 2^31 and a range of 10 give min + 5.
    return static_cast<int>(min + static_cast<std::int64_t>(bits * range >> 32));
}

float RandomSource::Float(float min, float max) {
    constexpr double LARGEST = (1 << 24) - 1;
    // 24 bits over 2^24 - 1 reach both 0 and 1, so max can come out.
    const double part = static_cast<double>(Next() >> 40) / LARGEST;
    return static_cast<float>(min * (1 - part) + max * part);
}

RandomSource& Random::Source() {
    static RandomSource source;
    return source;
}

void Random::Seed(std::uint64_t seed) { Source().Seed(seed); }
int Random::Int(int min, int max) { return Source().Int(min, max); }
float Random::Float(float min, float max) { return Source().Float(min, max); }
