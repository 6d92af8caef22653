/*
 * Shows that the terminal passes on warnings without their colour tags and leaves out plain
 * information.
 */
#include "core/logging/Terminal.h"

#include <gtest/gtest.h>

#include "engine/Log.h"

TEST(Terminal, ShowsOnlyTroublesAndNoTags) {
    testing::internal::CaptureStderr();
    Terminal::ShowOnlyTroubles();
    Log::Info("the player is 1234");
    // The "<3" opens no tag, so it has to stay.
    Log::Warning("<color=#ffff00>[ads]</color> fewer than <3 are left");
    Log::SetOutput(nullptr);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Warning: [ads] fewer than <3 are left\n");
}
