/*
 * Ties the general stage pool to the one prefab its leaves are made from.
 */
#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/water/FloatingObject.h"

// Makes and keeps leaves.
class FloatingObjectFactory : public StagePool<FloatingObject> {
public:
    FloatingObjectFactory() : StagePool("Prefabs/Effects/InGame/FloatingObject/FloatingObject") {}
};
