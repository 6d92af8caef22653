#pragma once

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "ui/input/IMapGestures.h"

// Moves the map's camera with one finger. Its owner calls Drag in every frame in which the map takes touches, and tells
// it where a finger came down.
class DragHandler {
public:
    void Init(Ref<IMapGestures> cameraController);

    // Whether two fingers were pinching and whether any was down in the frame before, and when it came down.
    void Drag(bool wasPinching, bool wasClicked, double lastFingerDownTimeReal);
    void DragCancel();

    bool IsDragging = false;
    Vector3 DragStartPos;             // where the finger came down, then where the drag began
    bool LongTouchProcessed = false;  // the finger rested for long; its owner clears it when the finger goes

private:
    static constexpr int NO_FINGER = -1;
    static constexpr float START_DISTANCE = 0.01f;  // of the window
    static constexpr double START_TIME = 0.01;      // seconds after the finger came down
    static constexpr double LONG_TOUCH_TIME = 0.5;

    void DragStart(Vector3 position);
    void DragStop();

    Ref<IMapGestures> _cameraController;
    int _lastFingerId = NO_FINGER;  // in the frame before
};
