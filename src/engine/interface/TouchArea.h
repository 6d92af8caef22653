#pragma once

#include "engine/interface/Graphic.h"

// A rectangle that takes touches and shows nothing.
class TouchArea : public Graphic {
public:
    void Draw(DrawList&, float) override {}
};
