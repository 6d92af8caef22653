/*
 * Picks the sorting layer of upright things: the upper one if they have a name.
 */
#include "world/objects/StructureObject.h"

#include "core/GameConfig.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(StructureObject);

int StructureObject::SortingLayer() const {
    return HasName() ? GameConfig::WORLD_LAYER_STRUCTURE_UPPER : GameConfig::WORLD_LAYER_STRUCTURE;
}
