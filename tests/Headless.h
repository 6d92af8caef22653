#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Math.h"
#include "engine/drawing/Texture.h"

// How failed tests show them.
inline void PrintTo(Vector2 point, std::ostream* out) { *out << "(" << point.x << ", " << point.y << ")"; }
inline void PrintTo(const Color& c, std::ostream* out) { *out << c.r << " " << c.g << " " << c.b << " " << c.a; }

// A game without a screen. The test drives its clock and the player's hand:
//
//   Drag(WindowPoint(block->transform->Position()), WindowPoint(neighbour->transform->Position()));
//   EXPECT_TRUE(WaitUntil([&] { return board.IsStable(); }));
//
// Each test starts anew, with the same random numbers and empty folders for the player's files.
class Headless : public testing::Test {
protected:
    static constexpr double FRAME = 1.0 / 60;

    Headless();
    ~Headless() override;

    static void Frames(int count, double seconds = FRAME);
    static void Wait(double seconds);
    static bool WaitUntil(const std::function<bool()>& condition, double longestSeconds = 30);
    // With a condition that says what is missing, such as StageScene::IsPlayable, so does the failure.
    static testing::AssertionResult WaitUntil(testing::AssertionResult (*condition)(), double longestSeconds = 30) {
        WaitUntil([condition] { return bool(condition()); }, longestSeconds);
        return condition();
    }

    // Points are pixels of the window from its lower left corner. What the hand does is over when these return.
    static void Tap(Vector2 point);        // by somebody who reads what they answer
    static void TapAtOnce(Vector2 point);  // whatever lies there
    static void Drag(Vector2 from, Vector2 to, int frames = 5);
    static Vector2 WindowPoint(Vector3 world);  // where the main camera shows it

    // Without a window nothing is drawn. This one is in memory and closes with the test.
    static void OpenWindow(int width = 1136, int height = 640);
    static Ref<Texture> TakePicture();  // of the window as it is now

    // With PICTURES=FOLDER in the environment a test keeps pictures of its window there.
    static bool WantsPictures();
    static void Picture(std::string_view name);

    static void UseTexts(std::string_view language);  // "en" or "ko"; without this the game shows keys

    // An error in the log fails the test, unless the test says that it belongs there. So does a missing picture, sound
    // or text, and a stand-in for a template.
    void ExpectLog(ELog level, std::string_view part);
    void AllowMissing(std::string_view name);  // content that this test is not about, and that may come one day

private:
    Log::Recorder _log;
    std::vector<std::string> _expected, _mayBeMissing;
};
