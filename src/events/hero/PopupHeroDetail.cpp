#include "events/hero/PopupHeroDetail.h"

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupHeroDetail, "Event/Hero", PopupAttribute::NO_BARS);
