#include "events/taco_racing/PopupTacoRacing.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupTacoRacing);
