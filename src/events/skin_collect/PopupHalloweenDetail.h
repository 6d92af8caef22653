#pragma once

#include "ui/popup/QorPopup.h"

// Tells how the points of the Halloween event are won.
// Not built: skin_collect
class PopupHalloweenDetail : public QorPopup {};
