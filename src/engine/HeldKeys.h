#pragma once

// Keys that are down, for developers' tools. The game itself only hears of presses, from Input.
enum class EHeldKey { EQUALS, MINUS, KEYPAD_PLUS, KEYPAD_MINUS };

namespace HeldKeys {

bool Has(EHeldKey key);
void Hold(EHeldKey key, bool isDown);  // what tests do in place of a hand

}  // namespace HeldKeys
