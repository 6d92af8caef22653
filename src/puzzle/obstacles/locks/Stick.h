#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A wall between two cells.
// Not built: sticks
class Stick : public QORBehaviour {
public:
    void Clear() {}
};

inline const bool knowsStick = ComponentClasses::Add<Stick>("Stick");
