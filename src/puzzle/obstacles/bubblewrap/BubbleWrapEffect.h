#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A bubble that pops.
// Not built: bubble wrap
class BubbleWrapEffect : public QORBehaviour {
public:
    void Clear() {}
};

inline const bool knowsBubbleWrapEffect = ComponentClasses::Add<BubbleWrapEffect>("BubbleWrapEffect");
