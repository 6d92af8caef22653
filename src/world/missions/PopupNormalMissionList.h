#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The missions of the player's chapter. Its answer has S_MISSION_ID and I_AREA_ID when he has chosen one.
// Not built: the mission list
class PopupNormalMissionList : public QorPopup {
public:
    enum class EParam { I_AREA_ID, S_MISSION_ID, B_TUTORIAL, ASSETBUNDLE_URL, WORLD_ID };  // WORLD_ID is an int

    int animationDelay = 0;  // motions of rewards that are still to end
};

inline const bool isPopupNormalMissionListUnbuilt = UnbuiltPopup::Add(typeid(PopupNormalMissionList));
