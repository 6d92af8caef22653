/*
 * Pairs each kind of trail with its own pool and type, so callers ask for a kind and give
 * everything back through one Push. Init comes first, as it gives the pools their container.
 */
#pragma once

#include "puzzle/StagePool.h"
#include "puzzle/blocks/BlockAnimator.h"

// Keeps the trails of flying blocks.
class BlockTrailFactory {
public:
    void Init(Ref<Transform> container);
    void ReleasePool();

    Ref<BlockAnimator> GetDefaultEffect() { return Get(_defaultTrails, EBlockAnimatorType::BLOCK_TRAIL_DEFAULT); }
    Ref<BlockAnimator> GetDroneTrailEffect() { return Get(_droneTrails, EBlockAnimatorType::BLOCK_TRAIL_DRONE); }
    void Push(Ref<BlockAnimator> effect);

    // Trails made ahead in Init, not an upper limit.
    static constexpr size_t DEFAULT_PRELOAD_COUNT = 15, DRONE_PRELOAD_COUNT = 5;

private:
    // Shared by both getters; the type has to match the pool, or Push would return the trail to
    // the other one.
    static Ref<BlockAnimator> Get(StagePool<BlockAnimator>& trails, int type);

    StagePool<BlockAnimator> _defaultTrails{"Prefabs/Effects/InGame/Blocks/FX1_blocktrail1/FX1_blocktrail1"};
    // Behind what a drone carries.
    StagePool<BlockAnimator> _droneTrails{"Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_DroneGaugeTrail_1"};
};
