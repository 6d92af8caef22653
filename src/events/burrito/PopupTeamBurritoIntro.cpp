#include "events/burrito/PopupTeamBurritoIntro.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupTeamBurritoIntro);
