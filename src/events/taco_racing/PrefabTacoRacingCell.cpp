/*
 * Registers the ranking row as a component; the header defines its behaviour.
 */
#include "events/taco_racing/PrefabTacoRacingCell.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PrefabTacoRacingCell);
