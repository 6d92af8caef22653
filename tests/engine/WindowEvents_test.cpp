#include <SDL.h>
#include <dlfcn.h>

#include <deque>

#include "Headless.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/InputMethod.h"
#include "engine/SdlPatch.h"
#include "engine/drawing/Screen.h"

// These stand in for SDL's. On SDL 3 it takes no text that a program sends itself.
static std::deque<SDL_Event> sentEvents;
extern "C" int SDL_PushEvent(SDL_Event* event) {
    sentEvents.push_back(*event);
    return 1;
}
extern "C" int SDL_PollEvent(SDL_Event* event) {
    static const auto real = reinterpret_cast<decltype(&SDL_PollEvent)>(dlsym(RTLD_NEXT, "SDL_PollEvent"));
    if (sentEvents.empty()) return real(event);
    *event = sentEvents.front();
    sentEvents.pop_front();
    return 1;
}
extern "C" void SDL_GetVersion(SDL_version* version) { *version = {2, 32, sdlPatch}; }

namespace {

// A window of 400 × 300 points to which the test sends what a system sends.
class WindowEventsTest : public Headless {
protected:
    WindowEventsTest() {
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        _window = SDL_CreateWindow("", 0, 0, 400, 300, SDL_WINDOW_HIDDEN);
        Frames(1);  // what the window itself reports at its start
    }
    ~WindowEventsTest() override {
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void SendButton(Uint32 type, int x, int y, Uint8 button = SDL_BUTTON_LEFT, Uint32 mouse = 0) {
        SDL_Event event{.button = {.type = type, .windowID = Id(), .which = mouse, .button = button, .x = x, .y = y}};
        SDL_PushEvent(&event);
    }
    void SendFinger(Uint32 type, SDL_FingerID finger, float x, float y) {
        SDL_Event event{.tfinger = {.type = type, .fingerId = finger, .x = x, .y = y, .windowID = Id()}};
        SDL_PushEvent(&event);
    }
    void SendKey(SDL_Keycode key, Uint8 repeat = 0) {
        SDL_Event event{.key = {.type = SDL_KEYDOWN, .windowID = Id(), .repeat = repeat, .keysym = {.sym = key}}};
        SDL_PushEvent(&event);
    }
    void SendComposed(const char* text) {
        SDL_Event event{.edit = {.type = SDL_TEXTEDITING, .windowID = Id()}};
        SDL_strlcpy(event.edit.text, text, sizeof event.edit.text);
        SDL_PushEvent(&event);
    }
    void SendWritten(const char* text) {
        SDL_Event event{.text = {.type = SDL_TEXTINPUT, .windowID = Id()}};
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
    }
    // An input method writes an open syllable when the key or the press behind it has long been reported.
    void SendLateSyllable(const char* text) {
        SendComposed("");
        SendWritten(text);
        SendComposed("");
    }
    // What a field sees in the next frames, in its order: texts, "<" for backspace, "|" for a press
    static std::string Heard() {
        std::string heard;
        for (int i = 0; i < 6; ++i) {
            Frames(1);
            heard += Input::Typed();
            if (Input::KeyPressed(EKey::BACKSPACE)) heard += "<";
            if (Input::PointerPressed()) heard += "|";
        }
        return heard;
    }
    void SendWindow(Uint8 what) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .windowID = Id(), .event = what}};
        SDL_PushEvent(&event);
    }
    Uint32 Id() const { return SDL_GetWindowID(_window); }

    SDL_Window* _window;
};

TEST_F(WindowEventsTest, PlacesCountFromTheLowerLeft) {
    SendButton(SDL_MOUSEBUTTONDOWN, 100, 0);
    Frames(1);
    EXPECT_TRUE(Input::PointerPressed());
    EXPECT_EQ(Input::PointerPosition(), Vector2(100.5f, 299.5f));
    EXPECT_TRUE(Input::Touches().empty());
    SendButton(SDL_MOUSEBUTTONUP, 100, 0);
    Frames(2);

    SendButton(SDL_MOUSEBUTTONDOWN, 1, 1, SDL_BUTTON_RIGHT);
    SendFinger(SDL_FINGERDOWN, 7001, 0.25f, 0.1f);
    SendButton(SDL_MOUSEBUTTONDOWN, 1, 1, SDL_BUTTON_LEFT, SDL_TOUCH_MOUSEID);  // the same finger once more
    SendFinger(SDL_FINGERDOWN, 7002, 0.5f, 1);
    Frames(1);
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[0].finger, 0);
    EXPECT_EQ(Input::PointerPosition(), Vector2(100, 270));
    SendFinger(SDL_FINGERUP, 7001, 0.25f, 0.1f);
    Frames(2);
    SendFinger(SDL_FINGERDOWN, 7003, 0, 0);
    Frames(1);
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[0].finger, 1);
    EXPECT_EQ(Input::Touches()[1].finger, 0);
}

TEST_F(WindowEventsTest, EscapeGoesBackOnceAndEditingKeysRepeat) {
    SendKey(SDLK_ESCAPE);
    SendKey(SDLK_ESCAPE, 1);
    SendKey(SDLK_BACKSPACE);
    SendKey(SDLK_BACKSPACE, 1);
    int back = 0, erased = 0;
    for (int i = 0; i < 4; ++i) {
        Frames(1);
        back += Input::KeyPressed(EKey::BACK);
        erased += Input::KeyPressed(EKey::BACKSPACE);
    }
    EXPECT_EQ(back, 1);
    EXPECT_EQ(erased, 2);
}

TEST_F(WindowEventsTest, HangulIsComposedBeforeItIsWritten) {
    Input::StartTyping({10, 10, 100, 30});
    Frames(1);
    EXPECT_TRUE(SDL_IsTextInputActive());
    SDL_Event event{.edit = {.type = SDL_TEXTEDITING, .windowID = Id(), .text = "하"}};
    SDL_PushEvent(&event);
    Frames(1);
    EXPECT_EQ(Input::Composed(), "하");
    EXPECT_EQ(Input::Typed(), "");
    event = {.edit = {.type = SDL_TEXTEDITING, .windowID = Id(), .text = ""}};
    SDL_PushEvent(&event);
    event = {.text = {.type = SDL_TEXTINPUT, .windowID = Id(), .text = "한"}};
    SDL_PushEvent(&event);
    Frames(1);
    EXPECT_EQ(Input::Composed(), "");
    EXPECT_EQ(Input::Typed(), "한");
    Input::StopTyping();
    Frames(1);
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(WindowEventsTest, AnOpenSyllableComesBeforeWhatHasEndedIt) {
    Input::StartTyping({});
    Frames(1);

    SendComposed("빛");
    SendKey(SDLK_SPACE);
    SendWritten(" ");
    SendLateSyllable("빛");
    EXPECT_EQ(Heard(), "빛 ");

    SendComposed("빛");
    SendButton(SDL_MOUSEBUTTONDOWN, 9, 9);
    SendButton(SDL_MOUSEBUTTONUP, 9, 9);
    EXPECT_EQ(Heard(), "빛|");
    SendLateSyllable("빛");  // perhaps in another field
    EXPECT_EQ(Heard(), "");

    SendComposed("비");  // the same syllable again, by the player
    SendComposed("빛");
    SendKey(SDLK_LSHIFT);
    SendLateSyllable("빛");
    EXPECT_EQ(Heard(), "빛");
    Input::StopTyping();
}

TEST_F(WindowEventsTest, KeysThatTheInputMethodHasNoUseForAreTheGames) {
    const SystemKey space{SDLK_SPACE, KMOD_NONE, " "}, backspace{SDLK_BACKSPACE, KMOD_NONE, ""};
    Input::StartTyping({});
    Frames(1);

    InputMethod::Offer(backspace);
    EXPECT_EQ(Heard(), "<");
    SendComposed("빛");
    Frames(1);
    InputMethod::Offer(space);
    SendLateSyllable("빛");
    EXPECT_EQ(Heard(), "빛 ");

    SendComposed("ㅂ");
    Frames(1);
    InputMethod::Offer(backspace);  // takes the open letter away
    SendComposed("");
    EXPECT_EQ(Heard(), "");
    InputMethod::Offer({SDLK_SPACE, KMOD_LSHIFT, " "});  // changes to Latin letters
    EXPECT_EQ(Heard(), "");
    InputMethod::Offer(backspace);  // and without an input method
    SendKey(SDLK_BACKSPACE);
    EXPECT_EQ(Heard(), "<");
    SendKey(SDLK_BACKSPACE);  // some windows report it twice
    Frames(1);
    InputMethod::Offer(backspace);
    EXPECT_EQ(Heard(), "");
    Input::StopTyping();
}

TEST_F(WindowEventsTest, KeysAreOnlyOfferedWhereSdlMissesThoseThatComeBack) {
    for (const auto& [patch, areOffered] : {std::pair(10, SDL_ENABLE), {74, SDL_DISABLE}}) {
        sdlPatch = Uint8(patch);
        Input::StartTyping({});
        Frames(1);
        EXPECT_EQ(SDL_GetEventState(SDL_SYSWMEVENT), areOffered) << patch;
        Input::StopTyping();
        Frames(1);
    }
    sdlPatch = 0;
}

TEST_F(WindowEventsTest, FocusAndTheCloseButton) {
    SendButton(SDL_MOUSEBUTTONDOWN, 9, 9);
    Frames(1);
    SendWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    Frames(1);
    EXPECT_FALSE(Application::IsFocused());
    EXPECT_TRUE(Input::PointerReleased());
    SendWindow(SDL_WINDOWEVENT_FOCUS_GAINED);
    Frames(1);
    EXPECT_TRUE(Application::IsFocused());

    SDL_Event event{.type = SDL_QUIT};
    SDL_PushEvent(&event);
    EXPECT_EQ(Engine::Run(5, true), 0);
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(WindowEventsTest, AMinimisedWindowThatIsCalledMaximisedOnceMoreRests) {
    SendWindow(SDL_WINDOWEVENT_HIDDEN);
    SendWindow(SDL_WINDOWEVENT_MAXIMIZED);
    Frames(1);
    EXPECT_TRUE(Application::IsPaused());
    SendWindow(SDL_WINDOWEVENT_SHOWN);
    Frames(1);
    EXPECT_FALSE(Application::IsPaused());
}

TEST_F(WindowEventsTest, PastesOneLineWhileAFieldHasTheKeyboard) {
    SDL_SetClipboardText("Team\r\n사과");
    Input::StartTyping({});
    SDL_Event event{.key = {.type = SDL_KEYDOWN, .windowID = Id(), .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}}};
    SDL_PushEvent(&event);
    Frames(1);
    EXPECT_EQ(Input::Typed(), "Team 사과");
    Input::StopTyping();
}

TEST_F(WindowEventsTest, PlacesCountFromThePictureBetweenTheBars) {
    ASSERT_TRUE(Screen::Open({.width = 1200, .height = 1500, .hidden = true, .keepsShape = true}));
    SDL_Event event{
        .button = {.type = SDL_MOUSEBUTTONDOWN, .windowID = Id() + 1, .button = SDL_BUTTON_LEFT, .x = 10, .y = 1199}};
    SDL_PushEvent(&event);
    Frames(1);
    EXPECT_EQ(Input::PointerPosition(), Vector2(10.5f, 0.5f));
    Screen::Close();
}

}  // namespace
