#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Lets the player choose the world to travel to.
// Not built: the choice of worlds
class PopupChangeWorld : public QorPopup {};

inline const bool isPopupChangeWorldUnbuilt = UnbuiltPopup::Add(typeid(PopupChangeWorld));
