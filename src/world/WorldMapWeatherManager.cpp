#include "world/WorldMapWeatherManager.h"

#include "engine/drawing/Material.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

[[maybe_unused]] static const bool isWorldMapWeatherManagerKnown =
    ComponentClasses::Add<WorldMapWeatherManager>("WorldMapWeatherManager");

void WorldMapWeatherManager::Describe(Fields& field) { field("lightMaterial", _lightMaterial); }
