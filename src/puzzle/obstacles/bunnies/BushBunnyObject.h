#pragma once

#include "core/QORBehaviour.h"

// A bunny that hides under a bush.
class BushBunnyObject : public QORBehaviour {
public:
    void Clear() {}
};
