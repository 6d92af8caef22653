#include "world/objects/CarpetObject.h"

#include "core/GameConfig.h"
#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isCarpetObjectKnown = ComponentClasses::Add<CarpetObject>("CarpetObject");

int CarpetObject::SortingLayer() const {
    return HasName() ? GameConfig::WORLD_LAYER_CARPET_UPPER : GameConfig::WORLD_LAYER_CARPET;
}
