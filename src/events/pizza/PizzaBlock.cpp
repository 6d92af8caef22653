/*
 * Bursts a special block into four slices. Remove starts Co_Remove, which lifts the block into the
 * effect layer, plays the explosion, and after half a second creates the slices and hands them to
 * CrossBlockManager. Meanwhile the block is registered there as a thrower, until the slices are
 * out or Clear is called.
 */
#include "events/pizza/PizzaBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"
#include "sound/SoundManager.h"

COMPONENT(PizzaBlock);

void PizzaBlock::InitData(int index, int type) {
    SpecialBlock::InitData(index, type);
    transform->SetLocalRotation(0);
}

void PizzaBlock::Clear() {
    SpecialBlock::Clear();
    // Covers a block that is cleared before Co_Remove gets to its own ForgetThrower.
    CrossBlockManager::it().ForgetThrower(*this);
}

// The drone has shown how it came.
const std::string& PizzaBlock::GetLabel(int animationType) const {
    static const BlockStateNames NAMES("");
    static const std::string NONE;
    return animationType == EBlockAnimationType::CREATE ? NONE : NAMES[animationType];
}

void PizzaBlock::Remove(const RemovalRecord&) {
    // A second hit during the explosion must not start another burst.
    if (!_isExplosing) StartRoutine(Co_Remove());
}

Routine PizzaBlock::Co_Remove() {
    constexpr float IN_FRONT_OF_THE_BOARD = -31, SECONDS_TO_POOL = 1.7f, SECONDS_TO_BURST = 0.5f;
    const Vector2 place = transform->LocalPosition();
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalPosition({place, IN_FRONT_OF_THE_BOARD});
    _isExplosing = true;
    if (_animator) _animator->Animate("explode1");
    SoundManager::Instance().PlaySFX("pizza_explode");
    // The push back comes 1.7 seconds after the sliding delay, well after the slices leave at 0.5.
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, GameConfig::DELAY_SLIDING_BLOCK + SECONDS_TO_POOL);
    CrossBlockManager::it().AddThrower(*this);
    co_await Seconds(SECONDS_TO_BURST);
    CreateChildAttackers();
    CrossBlockManager::it().ForgetThrower(*this);
}

void PizzaBlock::CreateChildAttackers() {
    struct Slice {
        float x, y, angle;
    };
    constexpr float X = GameConfig::BLOCK_WIDTH / 2.f, Y = GameConfig::BLOCK_HEIGHT / 2.f;
    // One slice for each corner, half a block from the centre and turned to match: (X, Y) gets 135
    // degrees, (-X, -Y) gets -45.
    constexpr Slice SLICES[] = {{X, Y, 135}, {X, -Y, 45}, {-X, -Y, -45}, {-X, Y, -135}};
    for (const Slice& slice : SLICES) {
        const Ref<Block> child = InGameObjectPoolManager::it().GetBlockAt(Index(), EBlockType::SPECIAL_PIZZA_PIECE);
        // When the pool gives no piece, the burst ends with the slices made so far.
        if (!child) return;
        child->transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
        child->transform->SetLocalScale(1);
        child->transform->SetLocalRotation(slice.angle);
        CrossBlockManager::it().Add(child, slice.x, slice.y);
    }
}
