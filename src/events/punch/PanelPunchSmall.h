#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PanelBase.h"

// The power of the punch, beside the popup of a lost stage.
// Not built: punch
class PanelPunchSmall : public PanelBase {
public:
    void Setup(int /*subeventId*/) {}
};

COMPONENT(PanelPunchSmall);
