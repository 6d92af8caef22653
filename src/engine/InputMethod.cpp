#include "engine/InputMethod.h"

#include <optional>
#include <utility>

#include "engine/Input.h"

namespace {

std::string settled;  // what the game has written by itself, and the method will write once more
std::optional<SystemKey> offered;
SDL_Keycode reported = SDLK_UNKNOWN;  // by SDL, while nobody had offered it yet
std::string openAtOffer, writtenSince;

}  // namespace

void InputMethod::Begin() { reported = SDLK_UNKNOWN; }

void InputMethod::Compose(std::string text) {
    if (!text.empty()) settled.clear();
    Input::Compose(std::move(text));
}

void InputMethod::Write(const std::string& text) {
    writtenSince += text;
    if (!text.empty() && settled.starts_with(text)) settled.erase(0, text.size());
    else Input::Type(text);
}

void InputMethod::Settle() {
    if (Input::Composed().empty()) return;
    settled = Input::Composed();
    Input::Type(settled);
    Input::Compose("");
}

void InputMethod::Offer(SystemKey key) {
    if (key.code == SDLK_UNKNOWN) return;
    const bool isKnown = key.code == std::exchange(reported, SDLK_UNKNOWN);
    offered = isKnown ? SystemKey() : std::move(key);
    openAtOffer = Input::Composed();
    writtenSince.clear();
}

void InputMethod::Withdraw(SDL_Keycode code) {
    if (!offered) reported = code;
    offered.reset();
}

// A key that was of no use has at most ended the syllable.
SystemKey InputMethod::TakeUnused() {
    const SystemKey key = std::exchange(offered, std::nullopt).value_or(SystemKey());
    const bool isSwitch = key.code == SDLK_SPACE && key.held;  // between Hangul and Latin letters
    return Input::Composed().empty() && writtenSince == openAtOffer && !isSwitch ? key : SystemKey();
}
