#include "events/taco_racing/PopupTacoRacingDetail.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupTacoRacingDetail);
