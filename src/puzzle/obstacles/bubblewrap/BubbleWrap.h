#pragma once

#include "core/QORBehaviour.h"

// The bubble wrap over one cell.
class BubbleWrap : public QORBehaviour {
public:
    void Clear() {}
    bool Removed() const { return false; }              // it has been popped
};
