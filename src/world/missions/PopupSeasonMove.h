#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Asks whether the player wants to travel to the other world.
// Not built: the popup
class PopupSeasonMove : public QorPopup {};

inline const bool isPopupSeasonMoveUnbuilt = UnbuiltPopup::Add(typeid(PopupSeasonMove));
