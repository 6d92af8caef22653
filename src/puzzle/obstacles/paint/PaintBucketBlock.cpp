/*
 * Switches a paint bucket between closed, PAINT_BUCKET_LV_2, and open, PAINT_BUCKET_LV_1.
 * GetAttacked moves it to its next type, and BecomeWeak notes the turn and enters it in the list
 * of PaintBucketController. The controller later asks IsDue and calls Recover to shut it, unless
 * Remove comes first, which takes it off that list and spreads its paint.
 */
#include "puzzle/obstacles/paint/PaintBucketBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/paint/PaintBucketController.h"
#include "puzzle/obstacles/paint/PaintTileController.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"

COMPONENT(PaintBucketBlock);

void PaintBucketBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    // ReInit comes through here too, so the mark of an earlier use has to go.
    _turnGotAttacked = -1;
    const bool isOpen = type == EBlockType::PAINT_BUCKET_LV_1;
    // A bucket that starts open is listed like one opened by a hit, and shuts in the same way.
    if (isOpen) BecomeWeak();
    _animator->Animate(isOpen ? "FX1_Paint_0_idle2" : "FX1_Paint_0_idle1");
}

void PaintBucketBlock::BecomeWeak() {
    _turnGotAttacked = InGameController::Instance().TurnCounter()->UsedTurn() - 1;
    MissionBlockManager::it().PaintBucketController().AddWeakBlock(*this);
}

void PaintBucketBlock::GetAttacked(const RemovalRecord& /*source*/) {
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    BecomeWeak();
    _animator->Animate("FX1_Paint_0_open1");
    SoundManager::Instance().PlaySFX("Paintbucket_1");
}

void PaintBucketBlock::Remove(const RemovalRecord& /*source*/) {
    // Once off the list, the bucket can't be shut by RecoverWeakBlocks while it bursts.
    MissionBlockManager::it().PaintBucketController().RemoveWeakBlock(*this);
    if (PaintTileController* paint = LayerManager::it().BoardLayer()->PaintController())
        paint->DrawByPaintBucket(Index());  // only stages that ask for paint get any

    _animator->Animate("FX1_Paint_0_explode1");
    EffectPool::it().Play(EInGameEffect::PAINT_BUCKET_EXPLOSION, *LayerManager::it().EffectLayer()->transform,
                          Coordinate::ToBlockPosition(Index()), "FX1_Paint_fx_explode1");
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, SECONDS_TO_POOL);
    SoundManager::Instance().PlaySFX("Paintbucket_3");
}

bool PaintBucketBlock::IsDue() const {
    // Opened when UsedTurn is 5, a bucket stores 4. During that move 5 - 4 = 1 is not enough;
    // after the next one 6 - 4 = 2 makes it due.
    return InGameController::Instance().TurnCounter()->UsedTurn() - _turnGotAttacked > 1;
}

// The turn mark stays as it is: RecoverWeakBlocks asks IsDue once more after this call to find the
// buckets that it has to take off its list.
void PaintBucketBlock::Recover() {
    SetType(EBlockType::PAINT_BUCKET_LV_2);
    _animator->Animate("FX1_Paint_0_closed1");
}
