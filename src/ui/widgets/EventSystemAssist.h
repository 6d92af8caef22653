#pragma once

#include "engine/objects/Component.h"

// In a scene: fingers drag only once they have moved half a centimetre, however fine the screen is.
class EventSystemAssist : public Component {
public:
    static int CalcPixelDragThreshold();

protected:
    void Awake() override;
};
