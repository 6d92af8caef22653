#pragma once

#include "engine/Single.h"
#include "puzzle/StagePool.h"
#include "puzzle/obstacles/cleaner/RobotCleaner.h"

// Makes the runners of robot cleaners, and keeps those that the end of a stage has cut short.
class RobotCleanerFactory : public StagePool<RobotCleaner> {
public:
    RobotCleanerFactory() : StagePool("Prefabs/Effects/InGame/MissionObjects/ScavengerObject/RobotCleaner") {}
    static RobotCleanerFactory& it() { return Single<RobotCleanerFactory>(); }
};
