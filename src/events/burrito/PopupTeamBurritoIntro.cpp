#include "events/burrito/PopupTeamBurritoIntro.h"

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupTeamBurritoIntro, "Event/TeamBurrito");
