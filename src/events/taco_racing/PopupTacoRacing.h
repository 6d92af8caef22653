#pragma once

#include "ui/popup/QorPopup.h"

// The standings of the taco race.
// Not built: taco_racing
class PopupTacoRacing : public QorPopup {};
