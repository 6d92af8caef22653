#include "puzzle/cycle/special/DoubleBombBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "sound/SoundManager.h"

COMPONENT(DoubleBombBlock);

static void PlayBombEffect(EInGameEffect effect, int cell, const char* state) {
    EffectPool::it().Play(effect, *LayerManager::it().EffectLayer()->transform, {Coordinate::ToBlockPosition(cell), 0},
                          state);
}

void DoubleBombBlock::Clear() {
    SpecialBlock::Clear();
    _gotAttackAndSliding = false;
}

bool DoubleBombBlock::IsStable() const {
    return Type() != EBlockType::SPECIAL_DOUBLE_BOMB_LV_1 && SpecialBlock::IsStable();
}

bool DoubleBombBlock::IsRemovableNow(const RemovalRecord&) const { return !_gotAttackAndSliding; }

const std::string& DoubleBombBlock::GetLabel(int animationType) const {
    static const BlockStateNames STATES("FX_halloween_pumpkin_");
    return STATES[animationType];
}

void DoubleBombBlock::GetAttacked(const RemovalRecord&) {
    if (_isExplosing) return;
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    _gotAttackAndSliding = true;
    if (_animator) _animator->Animate("FX_halloween_pumpkin_explode1");
    PlayBombEffect(EInGameEffect::HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_1, Index(), "FX_halloween_castfx1");
    StartRoutine(Co_WaitAndRemoveSelf(true));
    SoundManager::Instance().PlaySFX("Object_Pumpkin_Explo_1");
}

Routine DoubleBombBlock::Co_WaitAndRemoveSelf(bool waitRequired) {
    if (waitRequired) co_await Seconds(1);
    if (_animator) _animator->Animate("FX_halloween_pumpkin_idle2");
    co_await Seconds(0.5);
    if (IsSliding()) StopSliding([this](int) { RemoveSelf(); });
    else RemoveSelf();
}

void DoubleBombBlock::RemoveSelf() {
    _gotAttackAndSliding = false;
    BlockRemovalManager::it().RemoveAt(Index(), EBlockRemovalType::NOT_DEFINED);
    SoundManager::Instance().PlaySFX("Object_Pumpkin_Explo_2");
}

void DoubleBombBlock::KeepRemoving() {
    if (_isExplosing) return;
    StopAllRoutines();
    StartRoutine(Co_WaitAndRemoveSelf(false));
}

void DoubleBombBlock::Remove(const RemovalRecord&) {
    static constexpr float SECONDS_TO_POOL = 2.1f;
    if (_isExplosing) return;
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    _isExplosing = true;
    if (_animator) _animator->Animate("FX_halloween_pumpkin_explode2");
    PlayBombEffect(EInGameEffect::HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_2, Index(), "FX_halloween_castfx2");
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, SECONDS_TO_POOL);
}
