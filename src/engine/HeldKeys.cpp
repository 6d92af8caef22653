#include "engine/HeldKeys.h"

#include <SDL.h>

#include <set>

#include "engine/Single.h"

using KeysHeldByTests = std::set<EHeldKey>;

bool HeldKeys::Has(EHeldKey key) {
    static constexpr SDL_Keycode CODES[] = {SDLK_EQUALS, SDLK_MINUS, SDLK_KP_PLUS, SDLK_KP_MINUS};
    return Single<KeysHeldByTests>().contains(key) ||
           SDL_GetKeyboardState(nullptr)[SDL_GetScancodeFromKey(CODES[int(key)])];
}

void HeldKeys::Hold(EHeldKey key, bool isDown) {
    if (isDown) Single<KeysHeldByTests>().insert(key);
    else Single<KeysHeldByTests>().erase(key);
}
