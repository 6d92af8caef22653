#include "events/coffee_cave/CoffeeCaveTapArea.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(CoffeeCaveTapArea);
