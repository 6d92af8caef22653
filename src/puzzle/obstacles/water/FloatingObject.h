#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A leaf on the water. It carries the block of its cell.
// Not built: leaves
class FloatingObject : public QORBehaviour {
public:
    bool Sinked() const { return false; }
};

inline const bool knowsFloatingObject = ComponentClasses::Add<FloatingObject>("FloatingObject");
