#pragma once

#include "engine/objects/Object.h"

class Camera;

// The camera that looks at the world map.
// Not built: the camera's zoom and limits
class CameraUtil {
public:
    static Ref<::Camera> Camera() { return _camera; }  // none outside the world map
    static void SetCamera(Ref<::Camera> camera) { _camera = camera; }
    static void SetOrthoSize(float /*size*/) {}

private:
    static inline Ref<::Camera> _camera;
};
