#pragma once

#include "core/QORBehaviour.h"
#include "ui/input/IMapGestures.h"

// Moves the view of the world map after the player's fingers.
// Not built: the world map
class WorldCameraController : public QORBehaviour, public IMapGestures {
public:
    void StartDrag() override {}
    void UpdateDrag(Vector3, Vector3, Vector3) override {}
    void StopDrag() override {}
    void CancelDrag() override {}

    void StartPinch(Vector3, float) override {}
    void UpdatePinch(Vector3, float, float) override {}
    void StopPinch() override {}
};
