/*
 * Hands PopupHalloweenDetail to COMPONENT; the class adds nothing to QorPopup.
 */
#include "events/skin_collect/PopupHalloweenDetail.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupHalloweenDetail);
