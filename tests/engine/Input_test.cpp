#include "engine/Input.h"

#include <string>

#include "Headless.h"
#include "engine/Application.h"

namespace {

// What each frame shows of the hands, for example "0b" for finger 0 that began, and "|P" while the pointer goes down,
// is held or goes up (P, H, R).
std::string Show() {
    std::string shown;
    for (const Touch& touch : Input::Touches()) shown += std::to_string(touch.finger) + "bmsec"[int(touch.phase)];
    if (Input::PointerPressed()) return shown + "|P";
    if (Input::PointerReleased()) return shown + "|R";
    return Input::PointerHeld() ? shown + "|H" : shown;
}

class InputTest : public Headless {
protected:
    std::string FramesUntilRest() {
        std::string shown;
        for (std::string frame;; shown += frame + " ") {
            Frames(1);
            frame = Show();
            if (frame.empty()) return shown;
        }
    }
};

TEST_F(InputTest, EachFingerShowsOnePhaseAFrame) {
    Input::Press({100, 50});
    Input::MoveTo({130, 50});
    Input::Release();
    Frames(1);
    EXPECT_EQ(Show(), "0b|P");
    EXPECT_EQ(Input::PointerPosition(), Vector2(100, 50));
    Frames(1);
    EXPECT_EQ(Show(), "0e|R");
    EXPECT_EQ(Input::Touches()[0].delta, Vector2(30, 0));
    EXPECT_EQ(Input::PointerPosition(), Vector2(130, 50));
    EXPECT_EQ(FramesUntilRest(), "");

    Input::Press({100, 50});
    Frames(1);
    Input::MoveTo({101, 50});
    Input::MoveTo({104, 52});
    Frames(1);
    EXPECT_EQ(Show(), "0m|H");
    EXPECT_EQ(Input::Touches()[0].delta, Vector2(4, 2));
    Frames(1);
    EXPECT_EQ(Show(), "0s|H");
    EXPECT_EQ(Input::Touches()[0].delta, Vector2());
}

TEST_F(InputTest, NoTapIsLostInASlowFrame) {
    for (int tap = 0; tap < 2; ++tap) {
        Input::Press({float(tap), 0});
        Input::Release();
    }
    EXPECT_EQ(FramesUntilRest(), "0b|P 0e|R 0b|P 0e|R ");

    Input::Press({0, 0}, 0);  // two thumbs in turn
    Input::Release(0);
    Input::Press({9, 0}, 1);
    Input::Release(1);
    EXPECT_EQ(FramesUntilRest(), "0b|P 0e|R 1b|P 1e|R ");
}

TEST_F(InputTest, ASecondFingerIsLeftOutWhereOneIsEnough) {
    Input::multiTouch = false;
    Input::Press({0, 0}, 0);
    Frames(1);
    Input::Press({9, 0}, 1);
    Input::MoveTo({5, 0}, 1);
    Frames(1);
    EXPECT_EQ(Show(), "0s|H");
    Input::Release(0);
    Input::Release(1);
    EXPECT_EQ(FramesUntilRest(), "0e|R ");
    Input::Press({9, 0}, 1);
    Frames(1);
    EXPECT_EQ(Show(), "1b|P");
}

TEST_F(InputTest, ThePointerFollowsTheFirstFingerAndTheMouse) {
    Input::Press({1, 0}, 0);
    Input::Press({2, 0}, 1);
    Frames(1);
    EXPECT_EQ(Show(), "0b1b|P");
    EXPECT_EQ(Input::PointerPosition(), Vector2(1, 0));
    Input::Release(0);
    Frames(1);
    EXPECT_EQ(Show(), "0e1s|R");
    Input::Press({3, 0}, 0);  // comes back while the other still rests
    Input::Release(0);
    Input::Release(1);
    EXPECT_EQ(FramesUntilRest(), "1s0b 1e0e ");

    Input::MoveTo({5, 5}, Input::MOUSE);
    EXPECT_EQ(FramesUntilRest(), "");
    EXPECT_EQ(Input::PointerPosition(), Vector2(5, 5));
    Input::Press({5, 6}, Input::MOUSE);
    Input::Release(Input::MOUSE);
    EXPECT_EQ(FramesUntilRest(), "|P |R ");  // no touch
}

TEST_F(InputTest, AHandThatTheSystemTakesAwayGoesUp) {
    Input::Press({1, 0});
    Frames(1);
    Input::Press({2, 0}, 1);
    Application::SetFocused(false);
    EXPECT_EQ(FramesUntilRest(), "0c1b|R 1c ");
    EXPECT_FALSE(Input::AnyHeld());
}

TEST_F(InputTest, TheKeyboardKeepsItsOrder) {
    Input::Type("ab");
    Input::PressKey(EKey::BACKSPACE);
    Input::PressKey(EKey::BACKSPACE);
    Input::Type("한");
    std::string text;
    for (int frame = 0; frame < 4; ++frame) {
        Frames(1);
        text += Input::Typed() + (Input::KeyPressed(EKey::BACKSPACE) ? "< " : " ");
    }
    EXPECT_EQ(text, "ab < < 한 ");
}

}  // namespace
