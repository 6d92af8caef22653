#include "events/mission_event/PopupMissionEventFinalReward.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupMissionEventFinalRewardKnown =
    ComponentClasses::Add<PopupMissionEventFinalReward>("PopupMissionEventFinalReward");
