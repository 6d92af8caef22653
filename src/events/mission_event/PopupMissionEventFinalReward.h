#pragma once

#include "ui/popup/QorPopup.h"

// The picture that the player gets for finishing an event's world.
// Not built: mission_event
class PopupMissionEventFinalReward : public QorPopup {
public:
    enum class EParam { bundle, sprite_name };
};
