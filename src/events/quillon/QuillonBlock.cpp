#include "events/quillon/QuillonBlock.h"

#include <algorithm>

#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/quillon/InGameQuillonController.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"

COMPONENT(QuillonBlock);

static int TurnsLeft() { return InGameController::Instance().TurnCounter()->RemainTurn(); }

void QuillonBlock::Describe(Fields& field) {
    SpecialBlock::Describe(field);
    FIELDS(field, _count);
}

// The countdown

// For a turn below none there is only the one case that the player buys more of them.
void QuillonBlock::SetQuillonBlockData(int inTurnToRemove) {
    _turnToRemove = inTurnToRemove;
    _isArmed = true;
    if (_turnToRemove >= TurnsLeft()) {
        ReadyToAttack();
        return Attack();
    }
    auto* quillon = InGameQuillonController::InStage();
    const int patience = quillon ? quillon->QuillonBlockTurnToRemove() : 1;
    if (_turnToRemove < 0) _turnToRemove = std::max(0, InGameTurnCounter::PLUS_TURN_COUNT_PLAY_ON - patience);
    if (quillon) quillon->AddQuillonBlock(*this);
    ShowCountdown();
    SoundManager::Instance().PlaySFX("Object_Nooklingsbomb_Appear");
}

void QuillonBlock::ShowCountdown() {
    const int turns = TurnsLeft() - _turnToRemove;
    if (turns <= 1) return ReadyToAttack();
    _animator->Animate("FX1_Quillon_0_create1");
    BlockPainter::DrawSpriteByName(_count, Text::Format("quillon_count_{0}", std::min(turns, MOST_SHOWN)));
}

void QuillonBlock::ReadyToAttack() { _animator->Animate("FX1_Quillon_0_create2"); }

void QuillonBlock::Animate(int animationType) {
    if (!_isArmed || EBlockAnimationTypeUtil::IsExplosionAnimation(animationType)) SpecialBlock::Animate(animationType);
}

// A bomb that leaves through a warp comes out as another one.
void QuillonBlock::CloneData(Block& inOldBlock) {
    if (const auto old = Cast<QuillonBlock>(Ref(&inOldBlock)); old && old->_isArmed)
        SetQuillonBlockData(old->_turnToRemove);
}

// The blast

void QuillonBlock::Attack() {
    SetAttacking(true);
    StartRoutine(Co_Attack());
}

Routine QuillonBlock::Co_Attack() {
    co_await Seconds(FUSE_TIME);
    while (IsSliding() || BlockSlidingManager::it().IsAllStopped()) co_await Seconds(CHECK_TIME);
    EffectPool::it().Play(EInGameEffect::QUILLON_BLOCK_EXPLOSION, *LayerManager::it().EffectLayer()->transform,
                          {Coordinate::ToBlockPosition(Index()), 0}, "FX1_QuillonBlock_explode1");
    BlockRemovalManager::it().RemoveAt(Index(), EBlockRemovalType::NOT_DEFINED);
    SoundManager::Instance().PlaySFX("Object_Nooklingsbomb_Explo");

    // What holds a block down takes its blast. The board must not wait for that: the next turn lights it again.
    co_await Seconds(CHECK_TIME);
    if (IsRemoving()) co_return;
    SetAttacking(false);
    if (auto* quillon = InGameQuillonController::InStage()) quillon->AddQuillonBlock(*this);
    BlockStableJudgeManager::it().Look();
}

void QuillonBlock::Remove(const RemovalRecord&) {
    if (_isExplosing) return;
    _isExplosing = true;
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, GetExplosionAnimationTime());
    _animator->Animate("FX1_Quillon_0_explode1");
}

void QuillonBlock::Clear() {
    SpecialBlock::Clear();
    _isArmed = false;
    if (auto* quillon = InGameQuillonController::InStage()) quillon->RemoveQuillonBlock(*this);
}
