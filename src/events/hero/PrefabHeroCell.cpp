#include "events/hero/PrefabHeroCell.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PrefabHeroCell);
