#pragma once

#include <vector>

#include "engine/objects/Object.h"

class RobotCleaner;

// Makes the runners of robot cleaners, and keeps those that the end of a stage has cut short.
class RobotCleanerFactory {
public:
    static Ref<RobotCleaner> GetObject();
    static void ReturnToPool(Ref<RobotCleaner> target);
    static void ReleasePool();

private:
    static constexpr const char* TEMPLATE_PATH = "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/RobotCleaner";

    std::vector<Ref<RobotCleaner>> _pool;
};
