#pragma once

#include <functional>

#include "core/QORBehaviour.h"

// Hands over the reward of Quillon's quests, after the celebration of a cleared stage.
// Not built: quillon
class InGameQuillonClearReward : public QORBehaviour {
public:
    void Display(std::function<void()> inCallback) {
        if (inCallback) inCallback();
    }
};
