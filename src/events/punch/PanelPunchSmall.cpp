/*
 * Registers the panel of a lost stage, which PunchMachinePanel runs.
 */
#include "events/punch/PanelPunchSmall.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PanelPunchSmall);
