#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// What lies hidden below the board until the tiles above it are gone.
// Not built: hidden objects
class HiddenObjectLayer : public QORBehaviour {
public:
    void Init() {}
    void Clear() {}
    void Attack(int /*cell*/) {}  // uncovers a cell
};

inline const bool knowsHiddenObjectLayer = ComponentClasses::Add<HiddenObjectLayer>("HiddenObjectLayer");
