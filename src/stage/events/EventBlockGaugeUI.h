#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The gauge of an event on the stage display.
// Not built: events in a stage
class EventBlockGaugeUI : public QORBehaviour {
public:
    bool IsFull() const { return false; }
};

COMPONENT(EventBlockGaugeUI);
