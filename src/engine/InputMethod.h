#pragma once

#include <string>

#include "engine/platform/SystemKey.h"

// The program with which players put letters together, such as those of Hangul. It gets each key first, and what it
// writes reaches the game behind the key or the press that has ended the syllable. The game wants them in the player's
// order, so it writes an open syllable by itself, and drops the copy that follows.
class InputMethod {
public:
    static void Begin();                         // keys are heard from now on
    static void Compose(std::string text);       // these letters are still being put together
    static void Write(const std::string& text);  // these are done
    static void Settle();                        // the player goes on: the open syllable is done

    // Some methods hand back the keys that they have no use for, such as a space or Enter, in a way that SDL doesn't
    // know. So whoever hears of a key before the method does offers it, and withdraws it when SDL reports it as usual.
    static void Offer(SystemKey key);
    static void Withdraw(SDL_Keycode code);
    static SystemKey TakeUnused();  // once all that the method has answered is heard; empty when it has used the key
};
