#pragma once

#include "engine/objects/Object.h"

class Camera;

// The camera that looks at the world map.
// Not built: the world map
class CameraUtil {
public:
    static Ref<::Camera> Camera() { return nullptr; }  // none outside the world map
    static void SetOrthoSize(float /*size*/) {}
};
