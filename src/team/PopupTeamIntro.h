#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Tells what teams are, and asks the player to agree to their rules.
// Not built: teams
class PopupTeamIntro : public QorPopup {};

inline const bool isPopupTeamIntroUnbuilt = UnbuiltPopup::Add(typeid(PopupTeamIntro));
