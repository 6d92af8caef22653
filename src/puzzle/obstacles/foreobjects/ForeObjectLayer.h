#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// What stands in front of the blocks: the ends of warps, and the places where baby blocks want to go.
// Not built: the markers in front of the blocks
class ForeObjectLayer : public QORBehaviour {
public:
    void Init() {}
    void Clear() {}
    void DisplayWarpEffect(int /*entrance*/, int /*entranceDirection*/, int /*exit*/, int /*exitDirection*/) {}
};

inline const bool knowsForeObjectLayer = ComponentClasses::Add<ForeObjectLayer>("ForeObjectLayer");
