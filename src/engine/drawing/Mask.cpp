/*
 * Hands Mask to the COMPONENT macro; its behaviour stands in the class.
 */
#include "engine/drawing/Mask.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(Mask);
