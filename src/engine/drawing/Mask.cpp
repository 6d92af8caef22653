#include "engine/drawing/Mask.h"

#include "engine/objects/ComponentClasses.h"

static const bool maskEntered = ComponentClasses::Add<Mask>("Mask");
