#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// The bubble wrap over one cell.
// Not built: bubble wrap
class BubbleWrap : public QORBehaviour {
public:
    void Clear() {}
    bool Removed() const { return false; }  // it has been popped
};

inline const bool knowsBubbleWrap = ComponentClasses::Add<BubbleWrap>("BubbleWrap");
