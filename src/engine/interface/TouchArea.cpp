/*
 * Enters TouchArea as a component; its empty Draw is in the header.
 */
#include "engine/interface/TouchArea.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(TouchArea);
