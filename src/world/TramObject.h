#pragma once

#include "core/QORBehaviour.h"

class WorldGrid;

// The tram that crosses the second world.
// Not built: the tram
class TramObject : public QORBehaviour {
public:
    void Init(WorldGrid* /*grid*/) {}
    void MoveAuto() {}
    void HideTram() {}
    void ShowTram() {}
};
