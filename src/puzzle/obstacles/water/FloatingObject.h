#pragma once

#include "core/QORBehaviour.h"

// A leaf on the water. It carries the block of its cell.
class FloatingObject : public QORBehaviour {
public:
    bool Sinked() const { return false; }
};
