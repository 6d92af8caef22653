#include "events/skin_collect/PopupSpringDetail.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupSpringDetailKnown =
    ComponentClasses::Add<PopupSpringDetail>("PopupSpringDetail");
