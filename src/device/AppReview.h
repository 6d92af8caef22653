#pragma once

#include <functional>

// Asks the player now and then to rate the game.
// Not built: the review prompt
class AppReview {
public:
    static void ShowPopupReview(const std::function<void()>& onDone) { onDone(); }
};
