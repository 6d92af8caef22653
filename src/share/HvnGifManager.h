#pragma once

#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/Object.h"

class Camera;

// Records a few seconds of the world map as an animated picture.
// Not built: the recording
class HvnGifManager {
public:
    static HvnGifManager& Instance() { return Single<HvnGifManager>(); }

    void Cancel() {}

    int _width = 0, _height = 0, _framePerSec = 0;
    std::string _gifPath, _pngPath;
    std::vector<Ref<Camera>> _cameraList;  // in the order of drawing
};
