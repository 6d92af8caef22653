/*
 * Registers Mask under its name while static objects are set up.
 */
#include "engine/Mask.h"

#include "engine/ComponentClasses.h"

static const bool maskEntered = ComponentClasses::Add<Mask>("Mask");
