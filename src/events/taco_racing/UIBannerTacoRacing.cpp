#include "events/taco_racing/UIBannerTacoRacing.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerTacoRacing);
