#pragma once

#include <SDL.h>

#include <string>

// A key as the window system reports it, before any input method.
struct SystemKey {
    SDL_Keycode code = SDLK_UNKNOWN;
    Uint16 held = KMOD_NONE;
    std::string text;  // what it writes on a keyboard for English

    static SystemKey Of(const SDL_SysWMEvent& event);  // with SDLK_UNKNOWN for whatever isn't a key that goes down
};
