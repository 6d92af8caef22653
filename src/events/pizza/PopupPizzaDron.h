#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/QorPopup.h"

// Explains the pizza drone.
// Not built: pizza
class PopupPizzaDron : public QorPopup {};

COMPONENT(PopupPizzaDron);
