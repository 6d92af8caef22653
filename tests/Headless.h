#pragma once

#include <gtest/gtest.h>

#include "engine/Engine.h"

// A game without a screen whose clock the test drives.
class Headless : public testing::Test {
protected:
    static constexpr double FRAME = 1.0 / 60;

    Headless() { Engine::Reset(); }
    ~Headless() override { Engine::Reset(); }

    static void Frames(int count, double seconds = FRAME) {
        for (int i = 0; i < count; ++i) Engine::Frame(seconds, true);
    }
    static void Wait(double seconds) { Frames(int(seconds / FRAME + 0.5)); }
};
