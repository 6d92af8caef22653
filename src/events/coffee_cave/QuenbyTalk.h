#pragma once

#include <functional>

// Quenby says one line in a talk box, which then closes. The callback comes once, also when the player skips her. The
// box needs no darkness of its own where there is one already.
namespace QuenbyTalk {

void Say(const char* textKey, std::function<void()> onEnd, bool isDark = true);

}
