#pragma once

#include "ui/popup/QorPopup.h"

// Tells how the points of the Christmas event are won.
// Not built: the live events
class PopupChristmasDetail : public QorPopup {};
