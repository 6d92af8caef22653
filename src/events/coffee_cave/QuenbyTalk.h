#pragma once

#include <functional>

// Quenby says one line in a talk box, which then closes. The callback comes once, also when the player skips her. It
// brings no darkness: what she talks about has its own.
namespace QuenbyTalk {

void Say(const char* textKey, std::function<void()> onEnd);

}
