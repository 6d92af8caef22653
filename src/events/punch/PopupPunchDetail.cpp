#include "events/punch/PopupPunchDetail.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupPunchDetail);
