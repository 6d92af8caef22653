/*
 * Registers the rules popup under the race popup's own path.
 */
#include "events/taco_racing/PopupTacoRacingDetail.h"

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupTacoRacingDetail, "Event/TacoRacing", PopupAttribute::NO_BARS);
