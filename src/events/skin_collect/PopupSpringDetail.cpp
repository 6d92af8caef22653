/*
 * Hands PopupSpringDetail to COMPONENT; the class adds nothing to QorPopup.
 */
#include "events/skin_collect/PopupSpringDetail.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupSpringDetail);
