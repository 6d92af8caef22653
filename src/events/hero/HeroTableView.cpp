#include "events/hero/HeroTableView.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(HeroTableView);
