#include "events/mission_event/PopupMissionEventFinalReward.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupMissionEventFinalReward);
