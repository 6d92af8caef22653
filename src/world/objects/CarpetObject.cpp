/*
 * Picks the sorting layer of flat things: the upper one if they have a name.
 */
#include "world/objects/CarpetObject.h"

#include "core/GameConfig.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(CarpetObject);

int CarpetObject::SortingLayer() const {
    return HasName() ? GameConfig::WORLD_LAYER_CARPET_UPPER : GameConfig::WORLD_LAYER_CARPET;
}
