#pragma once

#include "puzzle/board/BoardTile.h"

// Ice on a cell, one to five levels thick.
class IceTile : public BoardTile {
public:
    void InitData(int cell, int type) override;
    void GetAttacked() override;
    void Remove() override;

private:
    Routine Co_Remove();
};
