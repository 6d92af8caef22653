#include "events/hero/UIBannerHero.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerHero);
