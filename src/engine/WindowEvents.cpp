#include "engine/WindowEvents.h"

#include <SDL.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/InputMethod.h"
#include "engine/SdlVersion.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/Screen.h"
#include "engine/objects/MessageBroker.h"
#include "engine/sound/AudioDevice.h"

namespace {

bool isTyping = false;
bool isHidden = false;                                    // from "hidden" to "shown"
std::vector<std::pair<SDL_FingerID, int>> deviceFingers;  // with the numbers that the game knows them by

struct WindowPixels {
    float width = 0, height = 0;
    float perPoint = 1;  // the mouse counts in points, and a point of a fine screen has several pixels
};

WindowPixels PixelsOf(SDL_Window* window) {
    if (!window) return {};
    int points, width, height;
    SDL_GetWindowSize(window, &points, nullptr);
    SDL_GetWindowSizeInPixels(window, &width, &height);
    return {float(width), float(height), float(width) / float(std::max(points, 1))};
}

Vector2 MousePosition(Uint32 window, int x, int y) {
    const WindowPixels pixels = PixelsOf(SDL_GetWindowFromID(window));
    const Vector2 inWindow{(float(x) + 0.5f) * pixels.perPoint, pixels.height - (float(y) + 0.5f) * pixels.perPoint};
    return inWindow - DrawingDevice::Margin();
}

// Devices count their fingers through; the game wants the smallest free number.
int NumberOf(SDL_FingerID device) {
    auto known = std::find_if(deviceFingers.begin(), deviceFingers.end(), [&](auto& f) { return f.first == device; });
    if (known != deviceFingers.end()) return known->second;
    int number = 0;
    while (std::any_of(deviceFingers.begin(), deviceFingers.end(), [&](auto& f) { return f.second == number; }))
        ++number;
    deviceFingers.emplace_back(device, number);
    return number;
}

struct KeyName {
    SDL_Keycode code;
    EKey key;
    bool repeats;  // while it is held; the rest acts once a stroke
};

constexpr KeyName KEY_NAMES[] = {{SDLK_ESCAPE, EKey::BACK, false},  {SDLK_AC_BACK, EKey::BACK, false},
                                 {SDLK_RETURN, EKey::ENTER, false}, {SDLK_KP_ENTER, EKey::ENTER, false},
                                 {SDLK_TAB, EKey::TAB, false},      {SDLK_SPACE, EKey::SPACE, false},
                                 {SDLK_DELETE, EKey::DELETE, true}, {SDLK_BACKSPACE, EKey::BACKSPACE, true},
                                 {SDLK_LEFT, EKey::LEFT, true},     {SDLK_RIGHT, EKey::RIGHT, true},
                                 {SDLK_UP, EKey::UP, true},         {SDLK_DOWN, EKey::DOWN, true},
                                 {SDLK_HOME, EKey::HOME, false},    {SDLK_END, EKey::END, false},
                                 {SDLK_F1, EKey::F1, false},        {SDLK_F2, EKey::F2, false},
                                 {SDLK_F3, EKey::F3, false},        {SDLK_F4, EKey::F4, false},
                                 {SDLK_F7, EKey::F7, true}};

// The clipboard's text is typed as one line.
void Paste() {
    char* copied = SDL_GetClipboardText();
    std::string text = copied;
    SDL_free(copied);
    std::erase(text, '\r');
    std::ranges::replace_if(
        text, [](unsigned char c) { return c < ' '; }, ' ');
    Input::Type(std::move(text));
}

void HearKey(SDL_Keycode code, Uint16 held, bool isRepeated) {
    if (isTyping && ((code == SDLK_v && held & KMOD_CTRL) || (code == SDLK_INSERT && held & KMOD_SHIFT)))
        return Paste();
    for (const KeyName& name : KEY_NAMES)
        if (name.code == code && (name.repeats || !isRepeated)) Input::PressKey(name.key);
}

// Ends a syllable, unlike the shift key and its like.
bool GoesOn(SDL_Keycode code) {
    return (code >= SDLK_SPACE && code < SDLK_DELETE) ||
           std::ranges::find(KEY_NAMES, code, &KeyName::code) != std::end(KEY_NAMES);
}

void HearUnusedKey() {
    const SystemKey key = InputMethod::TakeUnused();
    HearKey(key.code, key.held, false);
    if (!key.text.empty()) Input::Type(key.text);
}

// The input method begins anew with the next key.
void SettleLetters() {
    if (Input::Composed().empty()) return;
    InputMethod::Settle();
    SDL_StopTextInput();
    SDL_StartTextInput();
}

void HearFinger(const SDL_TouchFingerEvent& event) {
    if (event.type == SDL_FINGERDOWN) SettleLetters();
    const int finger = NumberOf(event.fingerId);
    SDL_Window* window = SDL_GetWindowFromID(event.windowID);
    const WindowPixels pixels = PixelsOf(window ? window : SDL_GetMouseFocus());
    const Vector2 position = Vector2(event.x * pixels.width, (1 - event.y) * pixels.height) - DrawingDevice::Margin();
    if (event.type == SDL_FINGERDOWN) return Input::Press(position, finger);
    Input::MoveTo(position, finger);
    if (event.type != SDL_FINGERUP) return;
    Input::Release(finger);
    std::erase_if(deviceFingers, [&](auto& known) { return known.first == event.fingerId; });
}

void HearWindow(const SDL_WindowEvent& event) {
    Screen::Invalidate();
    if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED) Application::SetFocused(true);
    if (event.event == SDL_WINDOWEVENT_FOCUS_LOST) Application::SetFocused(false);
    // Some window managers call a minimised window maximised once more, and its flags then say no more than that. Nor
    // does the flag for a hidden one, which a game without a window always has.
    if (event.event == SDL_WINDOWEVENT_HIDDEN) isHidden = true;
    if (event.event == SDL_WINDOWEVENT_SHOWN) isHidden = false;
    SDL_Window* window = SDL_GetWindowFromID(event.windowID);  // none when it has been closed
    Application::SetPaused(window && (isHidden || SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED));
}

void HearEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: Application::Quit(); break;
        case SDL_APP_LOWMEMORY: MessageBroker::Publish(Application::LowMemory{}); break;
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;  // a finger, heard below
            Input::MoveTo(MousePosition(event.motion.windowID, event.motion.x, event.motion.y), Input::MOUSE);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
            if (event.type == SDL_MOUSEBUTTONDOWN) SettleLetters();
            if (event.type == SDL_MOUSEBUTTONUP) Input::Release(Input::MOUSE);
            else Input::Press(MousePosition(event.button.windowID, event.button.x, event.button.y), Input::MOUSE);
            break;
        case SDL_MOUSEWHEEL: Input::TurnWheel(event.wheel.preciseY); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: HearFinger(event.tfinger); break;
        case SDL_SYSWMEVENT: InputMethod::Offer(SystemKey::Of(event.syswm)); break;
        case SDL_KEYDOWN:
            InputMethod::Withdraw(event.key.keysym.sym);
            if (GoesOn(event.key.keysym.sym)) InputMethod::Settle();
            HearKey(event.key.keysym.sym, event.key.keysym.mod, event.key.repeat);
            break;
        case SDL_TEXTINPUT: InputMethod::Write(event.text.text); break;
        case SDL_TEXTEDITING: InputMethod::Compose(event.edit.text); break;
        case SDL_WINDOWEVENT: HearWindow(event.window); break;
        case SDL_AUDIODEVICEREMOVED:
            if (!event.adevice.iscapture) AudioDevice::NoticeLoss(event.adevice.which);
            break;
        default: break;
    }
}

}  // namespace

void WindowEvents::Poll() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (isTyping != bool(SDL_IsTextInputActive())) {
        isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
        // SDL 3 reports the keys that an input method hands back, and each would be heard twice.
        SDL_EventState(SDL_SYSWMEVENT, isTyping && !IsSdl3() ? SDL_ENABLE : SDL_DISABLE);
        InputMethod::Begin();
    }
    for (SDL_Event event; SDL_PollEvent(&event);) HearEvent(event);
    HearUnusedKey();
    AudioDevice::Watch();
}

void WindowEvents::Wait(double seconds) {
    SDL_WaitEventTimeout(nullptr, int(seconds * 1000));
    Poll();
}

bool WindowEvents::IsAnyKeyOrButtonHeld() {
    int count = 0;
    const Uint8* keys = SDL_GetKeyboardState(&count);
    return SDL_GetMouseState(nullptr, nullptr) != 0 || std::any_of(keys, keys + count, [](Uint8 held) { return held; });
}

void WindowEvents::StartTyping(Rect field) {
    isTyping = true;
    const WindowPixels pixels = PixelsOf(SDL_GetKeyboardFocus());
    field.x += DrawingDevice::Margin().x;
    field.y += DrawingDevice::Margin().y;
    const SDL_Rect place{int(field.x / pixels.perPoint), int((pixels.height - field.Top()) / pixels.perPoint),
                         int(field.width / pixels.perPoint), int(field.height / pixels.perPoint)};
    SDL_SetTextInputRect(&place);
}

void WindowEvents::StopTyping() { isTyping = false; }
