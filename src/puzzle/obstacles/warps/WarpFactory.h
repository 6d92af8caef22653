#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/warps/WarpObject.h"

// Makes and keeps the ends of warps.
class WarpFactory : public StagePool<WarpObject> {
public:
    WarpFactory() : StagePool("Prefabs/Effects/InGame/MissionObjects/WarpObject/WarpObject") {}
};
