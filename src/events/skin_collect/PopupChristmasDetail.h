#pragma once

#include "ui/popup/QorPopup.h"

// Tells how the points of the Christmas event are won.
// Not built: skin_collect
class PopupChristmasDetail : public QorPopup {};
