#pragma once

#include "engine/Math.h"

class Component;
class Image;
class Label;

// Where up to four things that a product gives stand in their panel, and what each looks like there. A shop has one for
// one thing, one for two, and so on.
struct RewardPlaces {
    static constexpr int MOST = 4;

    float iconX, iconSize, countX, countSize, fontSize;  // of each
    Vector2 places[MOST];

    void Put(Component& reward, Image& icon, Label& count, int index) const;
};
