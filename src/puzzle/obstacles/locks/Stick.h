#pragma once

#include "core/QORBehaviour.h"

// A wall between two cells.
class Stick : public QORBehaviour {
public:
    void Clear() {}
};
