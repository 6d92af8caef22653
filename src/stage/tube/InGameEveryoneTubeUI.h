#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The live ranking beside the board during a run.
// Not built: tube
class InGameEveryoneTubeUI : public QORBehaviour {
public:
    void Init() {}
    bool IsTableUpdating() const { return false; }
};

COMPONENT(InGameEveryoneTubeUI);
