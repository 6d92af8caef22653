#pragma once

#include "ui/popup/QorPopup.h"

// Tells how the points of the spring event are won.
// Not built: skin_collect
class PopupSpringDetail : public QorPopup {};
