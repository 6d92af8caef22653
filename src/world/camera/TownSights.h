#pragma once

#include "engine/Math.h"

// Keeps the player's hand from dragging the map until only sea or dark fields are left: one of the buildings that
// belong to the open part of the town stays well inside the view. The story may look wherever it wants.
namespace TownSights {

// The nearest place of the camera, at its present zoom, from which one is seen.
Vector2 Keep(Vector2 centre);

}  // namespace TownSights
