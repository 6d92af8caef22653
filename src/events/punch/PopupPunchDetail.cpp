/*
 * Registers the popup with the rules, which RulesPopup fills for Punch.
 */
#include "events/punch/PopupPunchDetail.h"

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupPunchDetail, "Event/Punch", PopupAttribute::NO_BARS);
