/*
 * A cross block doesn't vanish in its cell when it is removed: it hands itself to
 * CrossBlockManager, whose carrier flies it to a target and then puts it back into the pool. Two
 * flags keep its animation in the order of cast and move until a clear resets them.
 */
#include "puzzle/obstacles/cross/CrossBlock.h"

#include "engine/drawing/TrailRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"

COMPONENT(CrossBlock);

void CrossBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _trailRenderer);
}

void CrossBlock::Init(int index, int type) { InitData(index, type); }
void CrossBlock::ReInit(int index, int type) { InitData(index, type); }

void CrossBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    if (_animator) _animator->SetRenderer(type);
    transform->SetLocalRotation(0);
    // IDLE is dropped while either flag is up, so a block used again must have been through Clear
    // first.
    Animate(EBlockAnimationType::IDLE);
}

void CrossBlock::Clear() {
    Block::Clear();
    if (_animator) _animator->Clear();
    _isCasted = _isMoving = false;
}

void CrossBlock::ClearTrail() {
    if (_trailRenderer) _trailRenderer->Clear();
}

void CrossBlock::Remove(const RemovalRecord& /*source*/) { CrossBlockManager::it().Add(this); }

const std::string& CrossBlock::GetLabel(int animationType) {
    static const BlockStateNames names(CROSS_BLOCK_STATENAME_PREFIX);
    return names[animationType];
}

// Once it has wound up it only takes off, and in flight nothing distracts it.
void CrossBlock::Animate(int animationType) {
    if (!_animator) return;
    // A CLEAR lowers the flags before the next line reads them, so it gets through even in flight.
    if (animationType == EBlockAnimationType::CLEAR) _isCasted = _isMoving = false;
    if (_isMoving || (_isCasted && animationType != EBlockAnimationType::MOVE)) return;

    // The explosions share one state here, as do the two cautions below.
    if (EBlockAnimationTypeUtil::IsExplosionAnimation(animationType))
        animationType = EBlockAnimationType::EXPLOSION_DEFAULT;
    if (animationType == EBlockAnimationType::CUTION_HORIZONTAL) animationType = EBlockAnimationType::CUTION_VERTICAL;
    if (animationType == EBlockAnimationType::MOVE) _isMoving = true;
    if (animationType == EBlockAnimationType::CAST) _isCasted = true;
    _animator->Animate(GetLabel(animationType));
}
