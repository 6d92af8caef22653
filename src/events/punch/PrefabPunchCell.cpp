/*
 * Registers the list row, whose content comes from RaceRow.
 */
#include "events/punch/PrefabPunchCell.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PrefabPunchCell);
