#pragma once

#include <functional>

#include "engine/objects/Component.h"
#include "stage/items/InGameItemManager.h"

// What happens on a stage between its opening and the first move: characters and boosters come onto the board.
// Not built: the opening motions
class InGameInitialMotionHandler {
public:
    void Init(Component& /*parent*/) {}  // runs the motions
    void Clear() {}

    void ShowFirstStep(std::function<void()> onShown) {
        if (onShown) onShown();
    }
    // After the tutorial.
    void ShowSecondStep(std::function<void()> onShown) {
        InGameItemManager::it().SetEquippedPassiveItem(std::move(onShown));
    }
    void SetDoubleBombGaugeComingMotionAfterTutorial() {}

    bool IsPlaying() const { return false; }
    bool IsTouchable() const { return true; }
    int GetSmashHandLevel() const { return 0; }
};
