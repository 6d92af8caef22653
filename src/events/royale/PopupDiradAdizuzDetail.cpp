#include "events/royale/PopupDiradAdizuzDetail.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupDiradAdizuzDetail);
