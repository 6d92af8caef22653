#include "puzzle/blocks/effects/BlockTrailFactory.h"

#include <utility>

#include "engine/objects/Transform.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/StandInFigure.h"
#include "puzzle/stage/StageDataManager.h"

BlockTrailFactory::BlockTrailFactory()
    : _defaultTrails{EBlockAnimatorType::BLOCK_TRAIL_DEFAULT, PREFAB_PATH_NORMAL_TRAIL, {}},
      _droneTrails{EBlockAnimatorType::BLOCK_TRAIL_DRONE, PREFAB_PATH_DRONE_TRAIL, {}} {}

void BlockTrailFactory::Init(Ref<Transform> container) {
    _container = container;
    Preload(_defaultTrails, DEFAULT_PRELOAD_COUNT);
    if (StageDataManager::it().stageData.HasDroneBlock()) Preload(_droneTrails, DRONE_PRELOAD_COUNT);
}

void BlockTrailFactory::Preload(Kind& kind, int count) {
    std::erase(kind.idle, nullptr);
    while (int(kind.idle.size()) < count) kind.idle.push_back(CreateEffect(kind));
}

Ref<BlockAnimator> BlockTrailFactory::GetDefaultEffect() { return Get(_defaultTrails); }
Ref<BlockAnimator> BlockTrailFactory::GetDroneTrailEffect() { return Get(_droneTrails); }

Ref<BlockAnimator> BlockTrailFactory::Get(Kind& kind) {
    while (!kind.idle.empty()) {
        const Ref<BlockAnimator> trail = kind.idle.back();
        kind.idle.pop_back();
        if (trail) return trail;
    }
    return CreateEffect(kind);
}

Ref<BlockAnimator> BlockTrailFactory::CreateEffect(const Kind& kind) {
    const auto trail =
        StandInFigure::LoadOrMake(kind.path, "BlockAnimator")->Instantiate<BlockAnimator>(_container.Get());
    trail->SetType(kind.type);
    trail->transform->SetLocalPosition({});
    trail->gameObject->SetActive(false);
    return trail;
}

void BlockTrailFactory::Push(Ref<BlockAnimator> effect) {
    if (!effect) return;
    effect->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    for (Kind* kind : {&_defaultTrails, &_droneTrails})
        if (effect->Type() == kind->type) kind->idle.push_back(effect);
}

void BlockTrailFactory::ReleasePool() {
    for (Kind* kind : {&_defaultTrails, &_droneTrails})
        for (const Ref<BlockAnimator>& trail : std::exchange(kind->idle, {}))
            if (trail) GameObject::Destroy(trail->gameObject);
}
