#pragma once

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class GameObject;
class Image;

namespace RewardFlight {

// A reward swings sideways and up to a point in the world, where it swells and fades. Ends as it arrives.
Routine Co_Fly(Ref<Image> reward, Vector2 target, Ref<GameObject> trail, Ref<GameObject> arrival);

}  // namespace RewardFlight
