/*
 * Carries a piece of popcorn from its machine to the board and plays its end. MovePopcorn throws
 * it, Co_OnMoved waits for the target cell to come to rest and reports the landing, and the
 * machine calls UpdateBlock once its whole batch is down. Until then the piece lies above the cell
 * without being its block. Pieces are pooled, so InitData and Clear both reset the explosion flag.
 */
#include "puzzle/obstacles/popcorn/PopcornBlock.h"

#include "engine/Single.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/blocks/effects/ParticleStagger.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "puzzle/obstacles/popcorn/PopcornController.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(PopcornBlock);
static const bool loadsPopcorn = StageSheets::Add("popcorn", EBlockType::POPCORN, EBlockType::POPCORN_MACHINE);

void PopcornBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _particleHit, _particleTrail);
}

void PopcornBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _isAnimatingExplosion = false;
    _animator->SetRenderer(type);
    Animate(EBlockAnimationType::IDLE);
}

void PopcornBlock::Clear() {
    Block::Clear();
    _particleHit->Clear();
    _particleTrail->Clear();
    _animator->Clear();
    _isAnimatingExplosion = false;
}

// Out of the machine

void PopcornBlock::MovePopcorn(int target, OnPopcornCreated onLanded) {
    Animate(EBlockAnimationType::TRAIL);
    const float height = InGamePoppingBlockController::GetRandomJumpHeight(Index());
    Tween::Jump(*transform, Coordinate::ToBlockPosition(target), height, 1, FLYING_TIME)
        .Ease(EEase::LINEAR)
        .OnComplete([this, target, onLanded = std::move(onLanded)] { StartRoutine(Co_OnMoved(target, onLanded)); });
}

// The controller calls this before it pools a piece in flight; a jump that ran on would move the
// pooled object.
void PopcornBlock::StopToMove() {
    Tween::Kill(*transform);
    Animate(EBlockAnimationType::IDLE);
}

Routine PopcornBlock::Co_OnMoved(int target, OnPopcornCreated onLanded) {
    while (BlockLanding::Ask(target) == BlockLanding::EAnswer::MOVING) co_await NextFrame();
    // The index has to be set before the callback, since the machine and UpdateBlock both use it
    // to ask about the cell below.
    SetIndex(target);
    onLanded(this);
    co_await Seconds(TRAIL_REMAIN_TIME);
    // The piece may have been put on the board and matched during these 0.6 seconds, and idling
    // would then cut into its explosion.
    if (!IsRemoving()) Animate(EBlockAnimationType::IDLE);
}

// Both ways out call OnArrived, because the cell would otherwise stay reserved and get no more
// popcorn.
void PopcornBlock::UpdateBlock() {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    if (BlockLanding::Ask(Index()) == BlockLanding::EAnswer::TAKEN) {  // something else has got here first
        MissionBlockManager::it().PopcornController().OnArrived(Index());
        return blocks.RemoveBlock(this, nullptr);
    }

    blocks.RemoveBlockAtWithoutAnimation(Index(), [this] {
        // The cell is read before the slide, which may give the piece another index; the
        // reservation to free is that of the landing cell.
        const int cell = Index();
        InGamePoppingBlockController::PutOnBoard(*this, cell);
        BlockSlidingManager::it().SlideBlock(this, -1, 0);
        MissionBlockManager::it().PopcornController().OnArrived(cell);
    });
}

// Its end

void PopcornBlock::Remove(const RemovalRecord& /*source*/) {
    // A second removal during the explosion would slide the blocks above and push the piece to the
    // pool twice.
    if (_isAnimatingExplosion) return;
    _isAnimatingExplosion = true;
    GetMainRenderer()->SetVisible(false);
    LiftToEffectLayer(*this);
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, DELAY_FOR_EXPLOSION);
    Animate(EBlockAnimationType::EXPLOSION_DEFAULT);
    SoundManager::Instance().PlaySFX("Block_Popcorn_Remove");
}

void PopcornBlock::Animate(int animationType) {
    static const BlockStateNames names("FX1_PopcornFX_0_");
    if (animationType == EBlockAnimationType::SHOCK || EBlockAnimationTypeUtil::IsCutionAnimation(animationType))
        return;
    // Once the explosion has begun, no other kind of animation may replace it, not even a late
    // IDLE from Co_OnMoved.
    if (_isAnimatingExplosion && !EBlockAnimationTypeUtil::IsExplosionAnimation(animationType)) return;
    DisplayParticleEffect(animationType);
    _animator->Animate(names[animationType]);
}

void PopcornBlock::DisplayParticleEffect(int animationType) {
    // The local type gives popcorn a stagger of its own, shared by all pieces, so a batch thrown
    // at once has its particle effects spaced by one common object.
    struct PopcornParticles : ParticleStagger {
        PopcornParticles() : ParticleStagger(0.05f) {}
    };
    ParticleStagger& allPopcorn = Single<PopcornParticles>();
    if (animationType == EBlockAnimationType::EXPLOSION_DEFAULT) allPopcorn.Play(_particleHit);
    if (animationType == EBlockAnimationType::TRAIL) allPopcorn.Play(_particleTrail);
}
