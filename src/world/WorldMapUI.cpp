#include "world/WorldMapUI.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isWorldMapUIKnown = ComponentClasses::Add<WorldMapUI>("WorldMapUI");
