/*
 * Registers the list, whose ranks and timing the constructor sets.
 */
#include "events/punch/PunchTableView.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PunchTableView);
