#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

// Moves the view of the world map after the player's fingers.
class WorldCameraController : public QORBehaviour {
public:
    void StartDrag() {}
    void UpdateDrag(Vector3 /*start*/, Vector3 /*current*/, Vector3 /*offset*/) {}
    void StopDrag() {}
    void CancelDrag() {}

    void StartPinch(Vector3 /*centre*/, float /*distance*/) {}
    void UpdatePinch(Vector3 /*centre*/, float /*distance*/, float /*startDistance*/) {}
    void StopPinch() {}
};
