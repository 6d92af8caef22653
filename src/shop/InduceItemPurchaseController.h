#pragma once

#include <functional>

// Offers help in the shop after a stage was lost a few times.
// Not built: the offer after lost stages
class InduceItemPurchaseController {
public:
    bool SetItem() { return false; }  // true when there is an offer for this player
    void OpenPopup(std::function<void()> onClosed) {
        if (onClosed) onClosed();
    }
};
