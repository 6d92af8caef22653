#include "events/taco_racing/PopupTacoRacing.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupTacoRacingKnown = ComponentClasses::Add<PopupTacoRacing>("PopupTacoRacing");
