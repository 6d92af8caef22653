#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PanelBase.h"

// The power of the punch, beside the popup before a stage.
// Not built: punch
class PanelPunch : public PanelBase {
public:
    void Setup(int /*subeventId*/) {}
};

inline const bool knowsPanelPunch = ComponentClasses::Add<PanelPunch>("PanelPunch");
