#include "world/missions/PopupTimeMissionInfo.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupTimeMissionInfoKnown =
    ComponentClasses::Add<PopupTimeMissionInfo>("PopupTimeMissionInfo");
