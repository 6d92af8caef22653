/*
 * Registers the table component; its settings are in the header.
 */
#include "events/royale/DiradAdizuzTableView.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(DiradAdizuzTableView);
