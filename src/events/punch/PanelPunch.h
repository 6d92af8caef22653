#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PanelBase.h"

// The power of the punch, beside the popup before a stage.
// Not built: punch
class PanelPunch : public PanelBase {
public:
    void Setup(int /*subeventId*/) {}
};

COMPONENT(PanelPunch);
