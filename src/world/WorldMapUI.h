#pragma once

#include "core/QORBehaviour.h"

// The bars at the top and the bottom of the world map.
// Not built: the world map
class WorldMapUI : public QORBehaviour {
public:
    void SetWorldMapUI(bool /*topShow*/, bool /*bottomShow*/, bool /*force*/) {}
};
