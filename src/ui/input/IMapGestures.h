#pragma once

#include "engine/Math.h"

// The camera that the player moves and zooms with the fingers. Positions are pixels of the window, distances parts of
// it.
class IMapGestures {
public:
    virtual ~IMapGestures() = default;

    virtual void StartDrag() = 0;
    virtual void UpdateDrag(Vector3 start, Vector3 current, Vector3 offset) = 0;
    virtual void StopDrag() = 0;    // glides on
    virtual void CancelDrag() = 0;  // stands still

    virtual void StartPinch(Vector3 centre, float distance) = 0;
    virtual void UpdatePinch(Vector3 centre, float distance, float startDistance) = 0;
    virtual void StopPinch() = 0;
};
