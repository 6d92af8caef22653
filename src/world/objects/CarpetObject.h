#pragma once

#include "world/objects/WorldObject.h"

// Something flat, which lies under all structures and under the darkness of closed areas.
class CarpetObject : public WorldObject {
public:
    int SortingLayer() const override;
};
