#include "world/WorldMapWeatherManager.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isWorldMapWeatherManagerKnown =
    ComponentClasses::Add<WorldMapWeatherManager>("WorldMapWeatherManager");
