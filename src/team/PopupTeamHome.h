#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The player's team, or the search for one.
// Not built: teams
class PopupTeamHome : public QorPopup {};

inline const bool isPopupTeamHomeUnbuilt = UnbuiltPopup::Add(typeid(PopupTeamHome));
