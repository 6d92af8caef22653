#pragma once

#include "engine/objects/Object.h"
#include "ui/input/IMapGestures.h"

// Zooms the map's camera with two fingers. Its owner calls Pinch in every frame in which the map takes touches.
class PinchHandler {
public:
    void Init(Ref<IMapGestures> cameraController) { _cameraController = cameraController; }
    void Pinch();
    void StopPinch();
    bool IsPinching() const { return _isPinching; }

private:
    void StartPinch();
    void UpdatePinch();

    Ref<IMapGestures> _cameraController;
    bool _isPinching = false;
    float _startDistance = 0;
    int _fingerId0 = -1, _fingerId1 = -1;
};
