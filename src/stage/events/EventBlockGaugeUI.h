#pragma once

#include "core/QORBehaviour.h"

// The gauge of an event on the stage display.
class EventBlockGaugeUI : public QORBehaviour {
public:
    bool IsFull() const { return false; }
};
