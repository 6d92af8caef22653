#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/QorPopup.h"

// The ranking of the players who have cleared all stages.
// Not built: the live events
class PopupHighLevel : public QorPopup {};

inline const bool knowsPopupHighLevel = ComponentClasses::Add<PopupHighLevel>("PopupHighLevel");
