#pragma once

#include "ui/popup/QorPopup.h"

// How long a mission still takes, and what it costs to finish it now.
// Not built: the popup
class PopupTimeMissionInfo : public QorPopup {
public:
    enum class EParam {
        S_MISSION_ID,
        S_COMPLETE_MISSION_ID,  // the answer when it is to be completed now
        B_NOT_ENOUGH_BILL,      // the answer when the player lacks the coins
    };
};
