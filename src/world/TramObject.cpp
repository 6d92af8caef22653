#include "world/TramObject.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isTramObjectKnown = ComponentClasses::Add<TramObject>("TramObject");
