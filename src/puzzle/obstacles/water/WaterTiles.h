#pragma once

#include "core/QORBehaviour.h"

// Tiles on which water is drawn over the board.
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
