#include "events/skin_collect/PopupChristmasDetail.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupChristmasDetailKnown =
    ComponentClasses::Add<PopupChristmasDetail>("PopupChristmasDetail");
