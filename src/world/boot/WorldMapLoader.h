#pragma once

#include "core/QORBehaviour.h"

// All that the scene of the world map holds. It wakes the map, which outlives scenes, and carries the player's arrival
// there, since a sleeping map runs no routines. When there is no map yet it has one built first.
class WorldMapLoader : public QORBehaviour {
protected:
    void Start() override;

private:
    Routine Co_Enter();
};
