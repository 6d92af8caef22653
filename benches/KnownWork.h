#pragma once

// A piece of work like the game's own, of which it is known how long it takes on a free machine. When it takes twice as
// long at the moment, so does everything else. So a time that is measured beside it is the same on a busy machine.
struct KnownWork {
    static constexpr const char* BENCHMARK = "DoKnownWork";
    static constexpr double USUAL_MICROSECONDS = 50;

    static double Slowness();  // 2: at the moment everything takes twice as long
};
