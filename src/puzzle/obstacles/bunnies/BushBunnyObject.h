#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A bunny that hides under a bush.
// Not built: bunnies
class BushBunnyObject : public QORBehaviour {
public:
    void Clear() {}
};

inline const bool knowsBushBunnyObject = ComponentClasses::Add<BushBunnyObject>("BushBunnyObject");
