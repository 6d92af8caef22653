/*
 * Hands out trails from two pools and takes them back. Get stamps each trail with a type, and Push
 * reads that type to find the pool it belongs to, so it must not change while the trail is in use.
 */
#include "puzzle/blocks/effects/BlockTrailFactory.h"

#include "puzzle/stage/StageDataManager.h"

void BlockTrailFactory::Init(Ref<Transform> container) {
    _defaultTrails.Init(*container);
    _droneTrails.Init(*container);
    _defaultTrails.Preload(DEFAULT_PRELOAD_COUNT);
    // Both pools get their container, but drone trails are made ahead just for stages with drone
    // blocks.
    if (StageDataManager::it().stageData.HasDroneBlock()) _droneTrails.Preload(DRONE_PRELOAD_COUNT);
}

Ref<BlockAnimator> BlockTrailFactory::Get(StagePool<BlockAnimator>& trails, int type) {
    const Ref<BlockAnimator> trail = trails.GetObject();
    // The pool's answer may be empty; it is then passed on as it is.
    if (trail) trail->SetType(type);
    return trail;
}

void BlockTrailFactory::Push(Ref<BlockAnimator> effect) {
    if (!effect) return;
    const bool isDrones = effect->Type() == EBlockAnimatorType::BLOCK_TRAIL_DRONE;
    (isDrones ? _droneTrails : _defaultTrails).Push(effect);
}

void BlockTrailFactory::ReleasePool() {
    _defaultTrails.ReleasePool();
    _droneTrails.ReleasePool();
}
