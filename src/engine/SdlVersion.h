#pragma once

#include <SDL.h>

// Where SDL 3 takes the place of SDL 2, the last part of the version is at least 50.
inline bool IsSdl3() {
    SDL_version version;
    SDL_GetVersion(&version);
    return version.patch >= 50;
}
