#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PanelBase.h"

// The level-up event's gauge, beside the popup before a stage.
// Not built: levelup
class PanelLevelUp : public PanelBase {
public:
    void Setup(int /*subeventId*/) {}
    bool IsProcessing() const { return false; }  // its gauge moves
};

COMPONENT(PanelLevelUp);
