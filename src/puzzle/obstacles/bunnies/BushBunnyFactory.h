/*
 * Ties the stage pool to the bunny prefab by handing over its path.
 */
#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/bunnies/BushBunnyObject.h"

// Makes and keeps bunnies.
class BushBunnyFactory : public StagePool<BushBunnyObject> {
public:
    BushBunnyFactory() : StagePool("Prefabs/Effects/InGame/MissionObjects/BunnyObject/BushBunnyObject") {}
};
