/*
 * Names the prefab with which the general StagePool code supplies HiddenWendelObject instances to
 * HiddenObjectLayer.
 */
#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/obstacles/hidden/HiddenWendelObject.h"

// Makes and keeps hidden objects.
class HiddenObjectFactory : public StagePool<HiddenWendelObject> {
public:
    HiddenObjectFactory() : StagePool("Prefabs/Effects/InGame/MissionObjects/WendelObject/WendelObject") {}
};
