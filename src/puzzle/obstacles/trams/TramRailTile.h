#pragma once

#include "puzzle/board/BoardTile.h"

// A piece of a tram's track. It is only a picture: where the trains go, their line says.
class TramRailTile : public BoardTile {
public:
    void InitData(int cell, int type) override;

    bool ZPosChangeRequired() const;  // the floor of a tunnel lies in front of the cars, and hides those inside

private:
    static constexpr float DEPTH_BEHIND_TUNNELS = 30;
};
