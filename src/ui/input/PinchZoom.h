#pragma once

#include "engine/objects/Component.h"

// Two fingers zoom the main camera while this is switched on.
class PinchZoom : public Component {
public:
    static inline float orthoZoomSpeed = 0.05f;  // units of the camera's size for each pixel

    static void ApplyZoom();

protected:
    void Update() override { ApplyZoom(); }

private:
    static constexpr float SMALLEST_SIZE = 1;  // below 0 the world would stand on its head
};
