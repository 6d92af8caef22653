#pragma once

#include "core/QORBehaviour.h"

// The camera of a stage. It begins a little farther away, and comes closer when the stage opens.
class InGameCamera : public QORBehaviour {
protected:
    void Awake() override;
};
