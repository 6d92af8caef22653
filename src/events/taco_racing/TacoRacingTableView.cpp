/*
 * Registers the ranking list as a component; its timing is in the header.
 */
#include "events/taco_racing/TacoRacingTableView.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(TacoRacingTableView);
