#include "engine/drawing/Veil.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(Veil);
