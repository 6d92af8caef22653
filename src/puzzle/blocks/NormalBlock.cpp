/*
 * Draws a coloured block, plays its animations and takes it off the board. InitData picks the
 * sprites for the type and starts the idle state. A block leaves in one of two ways: Remove bursts
 * it where it is, while RemoveAfterMove slides it into the place of a new block. Both respect
 * _isExplosing, which Animate raises with an explosion and Clear lowers again, so that a block is
 * not removed twice.
 */
#include "puzzle/blocks/NormalBlock.h"

#include "core/GameConfig.h"
#include "core/SortingLayerName.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/records/InGameDataManager.h"

COMPONENT(NormalBlock);

void NormalBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _additiveRenderer, _sliceRenderer1, _sliceRenderer1Fx, _sliceRenderer2, _sliceRenderer2Fx);
}

void NormalBlock::Init(int index, int type) { InitData(index, type); }
void NormalBlock::ReInit(int index, int type) { InitData(index, type); }

void NormalBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    StopAnimateBlock();
    DrawBlock(type);
    transform->SetLocalRotation(0);
    // This comes last, after the sprites are set. Animate ignores it while _isExplosing is up, so
    // a block that has burst has to go through Clear before it is used again.
    Animate(EBlockAnimationType::IDLE);
}

void NormalBlock::Clear() {
    Block::Clear();
    if (_animator) _animator->Clear();
    transform->SetLocalRotation(0);
    _isExplosing = false;
}

void NormalBlock::DrawBlock(int type) {
    // The idle animation shows it.
    if (const auto renderer = GetMainRenderer()) renderer->SetAlpha(0);
    if (_animator) _animator->SetRenderer(type);

    const auto draw = [type](std::initializer_list<Ref<SpriteRenderer>> renderers, BlockPainter::EPart part) {
        const Ref<Sprite> sprite = BlockPainter::GetSprite(type, part);
        for (const auto& renderer : renderers)
            if (renderer) renderer->sprite = sprite;
    };
    draw({_additiveRenderer}, BlockPainter::EPart::WHOLE);
    // Types without slice images leave here, and the slice renderers keep the sprites they had.
    if (!EBlockTypeUtil::HasSliceBlockImage(type)) return;
    draw({_sliceRenderer1, _sliceRenderer1Fx}, BlockPainter::EPart::SLICE_TOP);
    draw({_sliceRenderer2, _sliceRenderer2Fx}, BlockPainter::EPart::SLICE_BOTTOM);
}

const std::string& NormalBlock::GetLabel(int animationType) {
    // The table of names is built on the first call and shared by all blocks, so the returned
    // reference stays valid.
    static const BlockStateNames names(ANIMATION_STATENAME_PREFIX);
    return names[animationType];
}

void NormalBlock::Animate(int animationType) {
    if (!_animator || _isExplosing) return;
    // The flag goes up before the explosion starts, and the test above then turns away whatever
    // comes later, such as an idle or a lean. Without an animator the flag is not raised.
    if (EBlockAnimationTypeUtil::IsExplosionAnimation(animationType)) _isExplosing = true;
    if (animationType == EBlockAnimationType::JUMP)
        if (const auto renderer = GetMainRenderer()) renderer->SetSortingLayer(SortingLayerName::EFFECT);
    _animator->Animate(GetLabel(animationType));
}

// A null source counts as an ordinary removal and gives energy; the two steps of the double bomb
// do not.
bool NormalBlock::DoubleBombEnergyCreatable(const BlockRemovalInfo* source) {
    return !source || (source->type != EBlockRemovalType::SPECIAL_DOUBLE_BOMB_STEP_1 &&
                       source->type != EBlockRemovalType::SPECIAL_DOUBLE_BOMB_STEP_2);
}

void NormalBlock::DisplayEventBlockEnergy() {
    if (InGameEventManager::it().IsEventGaugeBlockRunning())
        InGameEventManager::it().DisplayEventBlockEnergy(transform->LocalPosition());
}

void NormalBlock::Remove(const RemovalRecord& source) {
    if (_isExplosing) return;
    // The energy starts from the block's local position, so it is shown before the block changes
    // its parent.
    if (DoubleBombEnergyCreatable(source.get())) DisplayEventBlockEnergy();
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    const int animation = BlockRemovalManager::it().GetRemovalAnimationType(source, Index());
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, SECONDS_TO_POOL);
    // Starting the explosion raises _isExplosing, which makes a second Remove return at its first
    // line instead of pushing the block back twice.
    Animate(animation);
}

void NormalBlock::RemoveAfterMove(Vector3 destination) { StartRoutine(Co_RemoveAfterMove(destination)); }

// The three waits add up to BLOCK_COMPOSITION_LOCK_TIME, since the last one is that time less the
// other two. This holds as long as the lock time is not shorter than the stretch delay and the
// move together.
Routine NormalBlock::Co_RemoveAfterMove(Vector3 destination) {
    using namespace GameConfig;
    co_await Seconds(BLOCK_COMPOSITION_STRETCH_ANI_DELAY);
    if (_isExplosing) co_return;
    MoveTo(destination, BLOCK_COMPOSITION_TIME);
    co_await Seconds(BLOCK_COMPOSITION_TIME);
    transform->SetLocalScale(0);  // it is part of the new block now
    co_await Seconds(BLOCK_COMPOSITION_LOCK_TIME - BLOCK_COMPOSITION_TIME - BLOCK_COMPOSITION_STRETCH_ANI_DELAY);
    // Remove may have burst the block during the waits. It has then shown the energy and arranged
    // the way to the pool itself, so going on would do both again.
    if (_isExplosing) co_return;
    InGameDataManager::it().AddRemovedBlockType(Type());
    DisplayEventBlockEnergy();
    SlideOnThisAndPushBack(0, 0);
}
