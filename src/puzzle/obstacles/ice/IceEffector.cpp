/*
 * Takes ice effects from the pool, starts them over their cells and returns them after a fixed
 * time. The timing routines run on the effect itself, so each one keeps its own clock. Init must
 * come before any display, because the container is used unchecked.
 */
#include "puzzle/obstacles/ice/IceEffector.h"

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ice/IceEffectFactory.h"

static constexpr float BREAK_TIME = 2, SHINE_TIME = 0.4f;  // seconds

static IceEffectFactory& IceEffects() { return InGameObjectPoolManager::it().IceEffectFactory(); }

void IceEffector::Clear() { IceEffects().Clear(); }

void IceEffector::Display(int cell, int oldType, int newType) {
    const Ref<IceEffect> effect = IceEffects().GetEffect();
    if (!effect) return;
    effect->Display(*_container, cell, oldType, newType);
    effect->StartRoutine(Co_PushAfter(effect, BREAK_TIME));
}

Routine IceEffector::Co_PushAfter(Ref<IceEffect> effect, float seconds) {
    co_await Seconds(seconds);
    IceEffects().PushEffect(effect);
}

void IceEffector::DisplayIdleFlowEffect() {
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        // Only ice on its last level shines.
        if (LayerManager::it().BoardLayer()->GetTypeAt(cell) != EBoardTileType::ICE_LV_1) continue;
        const Ref<IceEffect> effect = IceEffects().GetEffect();
        if (!effect) return;
        // The delay grows with row plus column, so a whole diagonal shines together. On a board
        // nine columns wide, cell 20 lies in row 2, column 2 and waits 4 * 0.2 = 0.8 seconds.
        const float delay = float(cell / BoardSize::columns + cell % BoardSize::columns) * IDLE_EFFECT_DELAY;
        effect->StartRoutine(Co_DisplayIdle(effect, _container, cell, delay));
    }
}

// Until its turn it waits out of sight.
Routine IceEffector::Co_DisplayIdle(Ref<IceEffect> effect, Ref<Transform> container, int cell, float delay) {
    effect->transform->SetLocalPosition(EffectPool::OFF_SCREEN);
    if (delay > 0) co_await Seconds(delay);
    // The ice may have gone during the delay, so the cell is asked again. Without ice the effect
    // goes straight back to the pool, unseen.
    if (EBoardTileTypeUtil::IsIceTile(LayerManager::it().BoardLayer()->GetTypeAt(cell))) {
        effect->DisplayIdle(*container, cell);
        co_await Seconds(SHINE_TIME);
    }
    IceEffects().PushEffect(effect);
}
