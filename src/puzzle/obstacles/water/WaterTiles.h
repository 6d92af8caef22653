#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// Tiles on which water is drawn over the board.
// Not built: water on the board
class SealSeaTile : public QORBehaviour {
public:
    void Clear(bool /*keepsShape*/ = false) {}
    void Draw() {}
};

class WaterWayTile : public QORBehaviour {
public:
    void Clear() {}
};

class GullyTile : public QORBehaviour {
public:
    void Clear(bool /*keepsShape*/ = false) {}
};

inline const bool knowsSealSeaTile = ComponentClasses::Add<SealSeaTile>("SealSeaTile");
inline const bool knowsWaterWayTile = ComponentClasses::Add<WaterWayTile>("WaterWayTile");
inline const bool knowsGullyTile = ComponentClasses::Add<GullyTile>("GullyTile");
