#pragma once

#include <string>
#include <vector>

#include "engine/objects/Object.h"

class BlockAnimator;
class Transform;

// Keeps the trails of flying blocks.
class BlockTrailFactory {
public:
    BlockTrailFactory();

    void Init(Ref<Transform> container);
    Ref<BlockAnimator> GetDefaultEffect();
    Ref<BlockAnimator> GetDroneTrailEffect();  // behind what a drone carries
    void Push(Ref<BlockAnimator> effect);
    void ReleasePool();

    static constexpr int DEFAULT_PRELOAD_COUNT = 15, DRONE_PRELOAD_COUNT = 5;
    static constexpr const char* PREFAB_PATH_NORMAL_TRAIL =
        "Prefabs/Effects/InGame/Blocks/FX1_blocktrail1/FX1_blocktrail1";
    static constexpr const char* PREFAB_PATH_DRONE_TRAIL =
        "Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_DroneGaugeTrail_1";

private:
    struct Kind {
        int type;  // EBlockAnimatorType
        const char* path;
        std::vector<Ref<BlockAnimator>> idle;  // a stack
    };
    void Preload(Kind& kind, int count);
    Ref<BlockAnimator> Get(Kind& kind);
    Ref<BlockAnimator> CreateEffect(const Kind& kind);

    Ref<Transform> _container;
    Kind _defaultTrails, _droneTrails;
};
