#include "puzzle/obstacles/ice/IceEffector.h"

#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ice/IceEffect.h"
#include "puzzle/obstacles/ice/IceEffectFactory.h"

static constexpr float BREAK_TIME = 2, SHINE_TIME = 0.4f;  // seconds

void IceEffector::Clear() {
    for (const Ref<IceEffect>& effect : std::exchange(_activeEffects, {}))
        InGameObjectPoolManager::it().IceEffectFactory().PushEffect(effect);
}

void IceEffector::PushBack(const Ref<IceEffector>& effector, const Ref<IceEffect>& effect) {
    if (effector) std::erase(effector->_activeEffects, effect);
    InGameObjectPoolManager::it().IceEffectFactory().PushEffect(effect);
}

void IceEffector::Display(int cell, int oldType, int newType) {
    const Ref<IceEffect> effect = InGameObjectPoolManager::it().IceEffectFactory().GetEffect();
    if (!effect) return;
    effect->Display(*_container, cell, oldType, newType);
    _activeEffects.push_back(effect);
    effect->StartRoutine(Co_Display(this, effect));
}

Routine IceEffector::Co_Display(Ref<IceEffector> effector, Ref<IceEffect> effect) {
    co_await Seconds(BREAK_TIME);
    PushBack(effector, effect);
}

void IceEffector::DisplayIdleFlowEffect() {
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (LayerManager::it().BoardLayer()->GetTypeAt(cell) == EBoardTileType::ICE_LV_1)
            FadeBlockAfterDelay(cell, float(cell / BoardSize::columns + cell % BoardSize::columns) * IDLE_EFFECT_DELAY);
}

// It waits off its place, and is taken back with the others when the stage ends before its turn.
void IceEffector::FadeBlockAfterDelay(int cell, float delay) {
    const Ref<IceEffect> effect = InGameObjectPoolManager::it().IceEffectFactory().GetEffect();
    if (!effect) return;
    effect->gameObject->SetActive(true);
    effect->transform->SetLocalPosition({5000, 5000, -1000});
    _activeEffects.push_back(effect);
    effect->StartRoutine(Co_DisplayIdle(this, effect, cell, delay));
}

Routine IceEffector::Co_DisplayIdle(Ref<IceEffector> effector, Ref<IceEffect> effect, int cell, float delay) {
    if (delay > 0) co_await Seconds(delay);
    const Ref<BoardLayer> board = LayerManager::it().BoardLayer();
    if (effector && board && EBoardTileTypeUtil::IsIceTile(board->GetTypeAt(cell))) {
        effect->DisplayIdle(*effector->_container, cell);
        co_await Seconds(SHINE_TIME);
    }
    PushBack(effector, effect);
}
