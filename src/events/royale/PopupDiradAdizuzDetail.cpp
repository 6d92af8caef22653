#include "events/royale/PopupDiradAdizuzDetail.h"

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupDiradAdizuzDetail, "Event/DiradAdizuz", PopupAttribute::NO_BARS);
