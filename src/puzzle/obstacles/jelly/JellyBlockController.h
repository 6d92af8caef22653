#pragma once

#include <functional>

// The jelly of a stage. It spreads to another cell after a turn in which none of it was removed.
// Not built: jelly
class JellyBlockController {
public:
    void Init() {}
    void Clear() {}

    int CountToAttack() const { return 0; }  // how often it has yet to spread
    bool IsJellyAttackingAt(int /*cell*/) const { return false; }

    void Proliferate(std::function<void()> onSpread) {
        if (onSpread) onSpread();
    }
};
