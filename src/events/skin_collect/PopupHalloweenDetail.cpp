#include "events/skin_collect/PopupHalloweenDetail.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupHalloweenDetailKnown =
    ComponentClasses::Add<PopupHalloweenDetail>("PopupHalloweenDetail");
