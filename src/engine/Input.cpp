#include "engine/Input.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/WindowEvents.h"

namespace {

struct HandEvent {
    enum EKind { PRESS, MOVE, RELEASE, CANCEL, KEY, TEXT } kind;
    int finger = 0;
    Vector2 position = {};
    EKey key = {};
    std::string text = {};
};

std::vector<HandEvent> waitingEvents;  // what no frame has shown yet, in order

// What this frame shows.
std::vector<Touch> hands;  // fingers and the mouse
std::vector<Touch> fingersOnly;
Touch pointerHand;  // of the hand that came down on an untouched screen
constexpr int NO_HAND = -2;
std::optional<EKey> pressedKey;
std::string typedText, composedText;
float wheelTurns = 0, wheelTurnsToCome = 0;

bool IsUp(const Touch& touch) { return touch.phase == ETouchPhase::ENDED || touch.phase == ETouchPhase::CANCELLED; }

Touch* FindHand(int finger) {
    auto hand = std::find_if(hands.begin(), hands.end(), [&](auto& touch) { return touch.finger == finger; });
    return hand == hands.end() ? nullptr : &*hand;
}

// Each takes an event into this frame, or answers false when it has to wait for the next one. All that came later
// waits as well, so the order is kept.

bool TakePress(const HandEvent& event) {
    if (pressedKey || !typedText.empty()) return false;  // the field may lose the focus by it
    if (FindHand(event.finger)) return false;
    const bool isFirst = std::all_of(hands.begin(), hands.end(), IsUp);
    if (!isFirst && !Input::multiTouch) return true;
    if (isFirst && FindHand(pointerHand.finger)) return false;  // the pointer just went up
    hands.push_back({event.finger, event.position, {}, ETouchPhase::BEGAN});
    if (isFirst) pointerHand.finger = event.finger;
    return true;
}

bool TakeMotion(const HandEvent& event) {
    Touch* hand = FindHand(event.finger);
    if (!hand) {
        const bool isHovering = event.finger == Input::MOUSE && hands.empty() && event.kind == HandEvent::MOVE;
        if (isHovering) pointerHand.position = event.position;
        return true;
    }
    if (hand->phase == ETouchPhase::BEGAN || IsUp(*hand)) return false;
    if (event.kind == HandEvent::MOVE) {
        hand->delta += event.position - hand->position;
        hand->position = event.position;
        hand->phase = hand->delta == Vector2() ? ETouchPhase::STATIONARY : ETouchPhase::MOVED;
    } else {
        hand->phase = event.kind == HandEvent::RELEASE ? ETouchPhase::ENDED : ETouchPhase::CANCELLED;
    }
    return true;
}

// A frame shows one key or one text, so that a field takes them in the right order.
bool TakeKey(const HandEvent& event) {
    if (pressedKey || !typedText.empty()) return false;
    pressedKey = event.key;
    return true;
}

bool TakeText(const HandEvent& event) {
    if (pressedKey) return false;
    typedText += event.text;
    return true;
}

bool TakeEvent(const HandEvent& event) {
    switch (event.kind) {
        case HandEvent::PRESS: return TakePress(event);
        case HandEvent::KEY: return TakeKey(event);
        case HandEvent::TEXT: return TakeText(event);
        default: return TakeMotion(event);
    }
}

void StartFrame() {
    std::erase_if(hands, IsUp);
    if (!FindHand(pointerHand.finger)) pointerHand.finger = NO_HAND;
    for (Touch& hand : hands) {
        hand.phase = ETouchPhase::STATIONARY;
        hand.delta = {};
    }
    pressedKey.reset();
    typedText.clear();

    size_t taken = 0;
    while (taken < waitingEvents.size() && TakeEvent(waitingEvents[taken])) ++taken;
    waitingEvents.erase(waitingEvents.begin(), waitingEvents.begin() + long(taken));

    if (const Touch* hand = FindHand(pointerHand.finger)) pointerHand = *hand;
    fingersOnly.clear();
    for (const Touch& hand : hands)
        if (hand.finger != Input::MOUSE) fingersOnly.push_back(hand);
}

}  // namespace

const std::vector<Touch>& Input::Touches() { return fingersOnly; }

Vector2 Input::PointerPosition() { return pointerHand.position; }
bool Input::PointerPressed() { return PointerHeld() && pointerHand.phase == ETouchPhase::BEGAN; }
bool Input::PointerReleased() { return FindHand(pointerHand.finger) && IsUp(pointerHand); }
bool Input::PointerCancelled() { return PointerReleased() && pointerHand.phase == ETouchPhase::CANCELLED; }
bool Input::PointerHeld() { return FindHand(pointerHand.finger) && !IsUp(pointerHand); }

bool Input::KeyPressed(EKey key) { return pressedKey == key; }
float Input::Wheel() { return wheelTurns; }

bool Input::AnyHeld() {
    return pressedKey || !std::all_of(hands.begin(), hands.end(), IsUp) || WindowEvents::IsAnyKeyOrButtonHeld();
}

const std::string& Input::Typed() { return typedText; }
const std::string& Input::Composed() { return composedText; }

void Input::StartTyping(Rect field) { WindowEvents::StartTyping(field); }

void Input::StopTyping() {
    WindowEvents::StopTyping();
    composedText.clear();
}

void Input::Press(Vector2 position, int finger) { waitingEvents.push_back({HandEvent::PRESS, finger, position}); }
void Input::MoveTo(Vector2 position, int finger) { waitingEvents.push_back({HandEvent::MOVE, finger, position}); }
void Input::Release(int finger) { waitingEvents.push_back({HandEvent::RELEASE, finger}); }
void Input::Cancel(int finger) { waitingEvents.push_back({HandEvent::CANCEL, finger}); }
void Input::PressKey(EKey key) { waitingEvents.push_back({HandEvent::KEY, 0, {}, key}); }
void Input::Type(std::string text) { waitingEvents.push_back({HandEvent::TEXT, 0, {}, {}, std::move(text)}); }
void Input::Compose(std::string text) { composedText = std::move(text); }

void Input::TurnWheel(float turns) { wheelTurnsToCome += turns; }

// Where the focus went, nobody hears the hand go up.
void Input::CancelAll() {
    std::vector<int> down;
    for (const Touch& hand : hands) down.push_back(hand.finger);
    for (const HandEvent& event : waitingEvents)
        if (event.kind == HandEvent::PRESS) down.push_back(event.finger);
    for (int finger : down) Cancel(finger);
}

void Input::Step() {
    StartFrame();
    wheelTurns = std::exchange(wheelTurnsToCome, 0.0f);
}

void Input::Reset() {
    multiTouch = true;
    waitingEvents.clear();
    Step();
    hands.clear();
    fingersOnly.clear();
    pointerHand = {NO_HAND, {}, {}, {}};
    StopTyping();
}
