#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PanelBase.h"

// Tells, beside the button that starts a stage, that Tamsin will help.
// Not built: Tamsin's help
class PanelTamsinHelp : public PanelBase {
public:
    void Setup() {}
};

inline const bool knowsPanelTamsinHelp = ComponentClasses::Add<PanelTamsinHelp>("PanelTamsinHelp");
