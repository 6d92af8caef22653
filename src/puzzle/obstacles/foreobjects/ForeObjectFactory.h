#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/babies/BabyBlockDstEffect.h"

// Makes and keeps the signs for baby blocks.
class ForeObjectFactory : public StagePool<BabyBlockDstEffect> {
public:
    ForeObjectFactory() : StagePool("Prefabs/Effects/InGame/Blocks/FX1_sign1/TriggerDstObject") {}
};
