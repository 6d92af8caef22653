#pragma once

#include "world/objects/WorldObject.h"

// A building or a thing that stands upright. Characters sort among those that have a name.
class StructureObject : public WorldObject {
public:
    int SortingLayer() const override;
};
