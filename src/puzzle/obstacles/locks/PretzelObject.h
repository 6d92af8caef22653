#pragma once

#include "core/QORBehaviour.h"

// A pretzel that holds the block of its cell.
class PretzelObject : public QORBehaviour {
public:
    void Clear() {}
};
