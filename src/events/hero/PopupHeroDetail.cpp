#include "events/hero/PopupHeroDetail.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupHeroDetail);
