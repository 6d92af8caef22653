/*
 * Registers the group's ranking table as a component for the engine.
 */
#include "events/tube/EveryoneTubeTableView.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(EveryoneTubeTableView);
