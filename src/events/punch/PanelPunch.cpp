#include "events/punch/PanelPunch.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PanelPunch);
