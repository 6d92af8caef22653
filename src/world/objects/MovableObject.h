#pragma once

#include "world/objects/WorldObject.h"

// A world object that sorts among the scenery, whatever its row says. No world has one yet.
class MovableObject : public WorldObject {};
