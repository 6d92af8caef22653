/*
 * Hands PopupChristmasDetail to COMPONENT; the class adds nothing to QorPopup.
 */
#include "events/skin_collect/PopupChristmasDetail.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupChristmasDetail);
