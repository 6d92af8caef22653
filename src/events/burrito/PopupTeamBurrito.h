#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The team's burrito, and who has brought what.
// Not built: burrito
class PopupTeamBurrito : public QorPopup {
public:
    enum class PARAM_KEY { IS_FIRST_TIME_IN_THIS_RACE, LAST_POINT, HAS_REWARD };  // a number, and item ids
};

inline const bool isPopupTeamBurritoUnbuilt = UnbuiltPopup::Add(typeid(PopupTeamBurrito));
