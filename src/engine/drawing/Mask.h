#pragma once

#include "engine/objects/Component.h"

// Shows what lies below its object only within the object's rectangle, like the window of a scroll view.
class Mask : public Component {
public:
    EDrawn Drawn() const override { return EDrawn::MASK; }
};
