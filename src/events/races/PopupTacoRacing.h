#pragma once

#include "ui/popup/QorPopup.h"

// The standings of the taco race.
// Not built: the live events
class PopupTacoRacing : public QorPopup {};
