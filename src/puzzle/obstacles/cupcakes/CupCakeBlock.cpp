/*
 * Plays a cupcake through its three levels, from CUP_CAKE_LV_3 down to CUP_CAKE_LV_1. GetAttacked
 * starts a routine that either takes off a layer or makes the cake rise, which creates cover
 * blocks for the four neighbouring cells. At the last level FlyToMissionUI or Remove calls Burst,
 * which frees those cells, and the block then goes back to the pool. The getting-attack flag keeps
 * hits from overlapping, while _childBlockIndice, _childBlocks and _hasPlacedChildren tell Burst
 * how far the rising got.
 */
#include "puzzle/obstacles/cupcakes/CupCakeBlock.h"

#include <algorithm>

#include "core/SortingLayerName.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionItem.h"
#include "puzzle/obstacles/cupcakes/CupCakeEffectHelper.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(CupCakeBlock);
static const bool loadsCupCakes = StageSheets::Add("cupcakes", EBlockType::CUP_CAKE_LV_1, EBlockType::CUP_CAKE_LV_3);

void CupCakeBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _cakeObject, _cakeEffectHelper, _sides);
}

void CupCakeBlock::ReInit(int index, int type) { InitData(index, type); }

void CupCakeBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    // The jump to the goal panel moves the cake away from its block, so a reused block has to
    // bring it back to the middle.
    _cakeObject->transform->SetLocalPosition({});
    ShowSides();
    ShowIdle();
}

void CupCakeBlock::Clear() {
    Block::Clear();
    // The jump may still be running when the block is cleared, and it would go on moving the cake
    // of a reused block.
    Tween::Kill(*_cakeObject->transform);
    _childBlocks.clear();
    _childBlockIndice.clear();
    // Has to fall together with the two lists, because Burst reads it to decide what to do with
    // the covers.
    _hasPlacedChildren = false;
    _cakeObject->gameObject->SetActive(false);
    _cakeEffectHelper->ChangeSortingLayer(SortingLayerName::DEFAULT);
}

// The first two hits

int CupCakeBlock::HasObstacleAroundAt() const {
    const std::vector<int> sides = IndexUtil::GetCross4Indice(Index());
    // Looks for the first neighbour that ChildBlockManager cannot cover. The answer is a cell
    // index, so 0 is a real obstacle and callers test for below 0.
    const auto side = std::ranges::find_if_not(sides, ChildBlockManager::CanCover);
    return side == sides.end() ? -1 : *side;
}

bool CupCakeBlock::ReactsToHit() const {
    // Only level 2 needs room, since that is the hit that spreads the cake. Levels 3 and 1 react
    // whatever stands beside them.
    return Block::ReactsToHit() && (Type() != EBlockType::CUP_CAKE_LV_2 || HasObstacleAroundAt() < 0);
}

void CupCakeBlock::GetAttacked(const RemovalRecord& /*source*/) {
    const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer();
    // A hit that comes while an earlier one is still playing is dropped, not queued, so one volley
    // cannot take two layers.
    if (!blocks || !blocks->Effector() || IsGettingAttack()) return;
    SetGettingAttack(true);
    StartRoutine(Co_GetAttacked());
}

Routine CupCakeBlock::Co_GetAttacked() {
    co_await Seconds(DELAY_GETTING_ATTACK);
    // The type is read after the delay. Level 3 only loses its cover and needs no look at the
    // neighbours.
    if (Type() == EBlockType::CUP_CAKE_LV_3) co_return co_await Co_RemoveOneLayer();

    const std::vector<int> sides = IndexUtil::GetCross4Indice(Index());
    while (ChildBlockManager::it().WaitRequired(sides)) co_await NextFrame();
    // ReactsToHit asked the same before the hit, but the board may have changed during the delay
    // and the wait above, so it is asked again just before rising.
    if (HasObstacleAroundAt() < 0) co_return co_await Co_Rise();

    SoundManager::Instance().PlaySFX("Cupcake_Hitted2_Fail");
    _animator->Animate(GetAniLabel(Type(), ANI_POSTFIX_TENSION));
    // A failed rise leaves the type as it was. Without this reset the cake would ignore later
    // hits.
    SetGettingAttack(false);
}

Routine CupCakeBlock::Co_RemoveOneLayer() {
    // The picture changes at once, but the type stays at level 3 until the animation is over, so
    // the label below still names the level that is being lost.
    _animator->SetRenderer(EBlockType::CUP_CAKE_LV_2);  // the glass flies off
    _animator->Animate(GetAniLabel(Type(), ANI_POSTFIX_EXPLODE));
    SoundManager::Instance().PlaySFX("Cupcake_Hitted1");
    co_await Seconds(UNCOVERING_TIME);

    // The new level and its idle look come before the flag is cleared, so the next hit finds a
    // finished level 2.
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    ShowIdle();
    SetGettingAttack(false);
}

// It can be collected from now on, also before its covers are in their cells.
Routine CupCakeBlock::Co_Rise() {
    // Kept across the wait, so that the cells set busy here are the same ones released 0.4 seconds
    // later.
    const std::vector<int> sides = IndexUtil::GetCross4Indice(Index());
    for (const int side : sides)
        BlockStableJudgeManager::it().SetAsBusy(side, true, EBlockBusyBy::UPDATE_CUPCAKE_COVER);
    // Runs beside this routine, because it waits for the neighbours to be cleared and may take
    // longer than the rising time.
    StartRoutine(Co_RemoveCrossBlocks());
    // From here a hit may burst the cake in the middle of its rise. That is why the later steps of
    // both routines ask IsRemoving first.
    SetType(EBlockType::CUP_CAKE_LV_1);
    SetGettingAttack(false);
    co_await Seconds(RISING_TIME);

    for (const int side : sides)
        BlockStableJudgeManager::it().SetAsBusy(side, false, EBlockBusyBy::UPDATE_CUPCAKE_COVER);
    if (!IsRemoving()) ShowIdle();
}

Routine CupCakeBlock::Co_RemoveCrossBlocks() {
    _childBlockIndice = IndexUtil::GetCross4Indice(Index());
    // The covers exist from here on but are not in their cells yet. PlaceChild does that at the
    // end, after the old blocks have been told to go.
    _childBlocks = ChildBlockManager::it().CreateChildBlocks(Index(), _childBlockIndice, EBlockType::CUP_CAKE_LV_1,
                                                             EBlockType::CUP_CAKE_COVER);
    for (const int side : _childBlockIndice)
        if (LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(side))
            BlockRemovalManager::it().RemoveAt(side, EBlockRemovalType::REMOVED_BY_BLOCK_EMPTY_CHILD);
    while (BlockSlidingManager::it().IsAllStopped()) co_await NextFrame();
    // Burst has already dealt with the covers if the cake was hit meanwhile, so they must not be
    // shown or placed after that.
    if (IsRemoving()) co_return;

    SoundManager::Instance().PlaySFX("Cupcake_Hitted2");
    ShowSides();
    _animator->SetRenderer(EBlockType::CUP_CAKE_LV_1);
    // Names level 2 outright, since Co_Rise has already set the type to level 1 and Type() would
    // pick the wrong animation.
    _animator->Animate(GetAniLabel(EBlockType::CUP_CAKE_LV_2, ANI_POSTFIX_EXPLODE));
    co_await Seconds(RISING_TIME);
    if (IsRemoving()) co_return;

    for (const Ref<EmptyChildBlock>& cover : _childBlocks) ChildBlockManager::it().PlaceChild(*cover);
    // Set with no wait after the placing, so Burst sees either all covers in their cells or none.
    _hasPlacedChildren = true;
}

// The last one

void CupCakeBlock::FlyToMissionUI() {
    // A hit that is still playing owns the cake's state, so the flight does not start on top of
    // it.
    if (IsGettingAttack()) return;
    Burst();
    _cakeObject->Animate("CupCakeObject_remove1");
    StartRoutine(Co_MoveToUI());
}

void CupCakeBlock::Remove(const RemovalRecord& /*source*/) {
    Burst();
    _cakeObject->Animate("CupCakeObject_settle1");
    // This second outlasts the 0.5 seconds until the covers go and the 0.3 seconds until the
    // explosion. Both routines run on this block and read its Index(), so a shorter delay could
    // pull it away under them.
    InGameObjectPoolManager::it().PushBlock(this, DELAY_JUMP);
}

void CupCakeBlock::Burst() {
    LiftToEffectLayer(*this);
    // Done before the cells are cleared, so that they no longer count as covered by this cake.
    for (const int side : _childBlockIndice) ChildBlockManager::it().RemoveChildIndex(side);
    for (const Ref<EmptyChildBlock>& cover : _childBlocks) {
        // Placed covers stay on the board for now and Co_RemoveChildBlocks takes them off later.
        // Unplaced ones are in no cell, so nothing else would return them to the pool.
        if (_hasPlacedChildren) cover->SetParetBlockIndex(Index(), EBlockType::NOT_DEFINED);  // passes no more hits on
        else InGameObjectPoolManager::it().PushBlock(cover, 0);
    }
    StartRoutine(Co_RemoveChildBlocks());
    // The same 0.5 seconds as the removal of the covers, so that blocks start to slide into all
    // five cells together.
    SlideOnThis(DELAY_ABOVE_BLOCK_SLIDING);

    _animator->Animate(GetAniLabel(Type(), ANI_POSTFIX_EXPLODE));
    // Clear hides the cake object, and it is first shown here, when it has to part from the
    // block's own animation.
    _cakeObject->gameObject->SetActive(true);
    _cakeEffectHelper->ChangeSortingLayer(SortingLayerName::EFFECT);
    StartRoutine(Co_DisplayExplosion());
    SoundManager::Instance().PlaySFX("Cupcake_Remove");
}

// A cover that was hit meanwhile, or never came, may have left its cell to another block.
Routine CupCakeBlock::Co_RemoveChildBlocks() {
    co_await Seconds(DELAY_ABOVE_BLOCK_SLIDING);
    for (const int side : _childBlockIndice) {
        const auto cover = Cast<EmptyChildBlock>(LayerManager::it().BlockLayer()->GetBlockAt(side));
        // The parent's index tells this cake's cover from that of a neighbouring cake. For
        // anything else the cell is only reported as freed, and the block in it stays.
        if (cover && cover->ParentIndex() == Index())
            BlockRemovalManager::it().RemoveAt(side, EBlockRemovalType::CUP_CAKE_EXPLOSION);
        else BlockRemovalManager::it().OnBlockRemoved(side);
    }
}

Routine CupCakeBlock::Co_DisplayExplosion() {
    co_await Seconds(DELAY_EXPLOSION);
    EffectPool::it().Play(EInGameEffect::CUP_CAKE_BLOCK_EXPLOSION, *LayerManager::it().EffectLayer()->transform,
                          Coordinate::ToBlockPosition(Index()), "FX1_blockcupcake_explode1");
}

Routine CupCakeBlock::Co_MoveToUI() {
    co_await Seconds(DELAY_JUMP);
    _cakeObject->Animate("CupCakeObject_move1");
    InGameMissionUI& panel = *LayerManager::it().InGameMissionUI();
    // The cake moves within its block, so the jump needs the way from the block to the panel, not
    // the panel's own position.
    const Vector2 way = panel.GetMissionUIPosition(EBlockType::CUP_CAKE_LV_1) - transform->Position();
    // Each cake in flight gets its own depth: with two already on their way this one flies at -2.
    // The count goes up only after the depth has been taken from it.
    const float depth = -float(panel.FlyingBlockCount());
    _cakeObject->transform->SetLocalPosition({0, 0, depth});
    Tween::Jump(*_cakeObject->transform, {way, depth}, InGamePoppingBlockController::GetJumpHeight(Index()), 1,
                JUMP_TIME)
        .Ease(EEase::LINEAR)
        .OnComplete([this] { OnMovedToUI(); });
    panel.SetFlyingBlockCount(panel.FlyingBlockCount() + 1);
}

void CupCakeBlock::OnMovedToUI() {
    InGameMissionUI& panel = *LayerManager::it().InGameMissionUI();
    // Pairs with the increment in Co_MoveToUI. A missed decrement would push later cakes to ever
    // greater depths.
    panel.SetFlyingBlockCount(panel.FlyingBlockCount() - 1);
    _cakeObject->Animate("CupCakeObject_settle1");
    if (const auto item = MissionItem::Of(EBlockType::CUP_CAKE_LV_1)) item->Land();
    panel.DisplayBlockSettleEffect(EBlockType::CUP_CAKE_LV_1);
    // Tied to the goal's icon, so the cake follows it during the 0.65 seconds that the settling
    // animation still plays.
    transform->SetParent(panel.GetMissionItemTransform(EBlockType::CUP_CAKE_LV_1).Get());
    InGameObjectPoolManager::it().PushBlock(this, SETTLE_TIME);
}

// Looks

std::string CupCakeBlock::GetAniLabel(int type, std::string_view postfix) {
    // The tension animation is shared by all levels, so its label carries no level:
    // FX1_CupCake_0_tension1.
    if (postfix == ANI_POSTFIX_TENSION) return Text::Format("FX1_CupCake_0_{0}", postfix);
    return Text::Format("FX1_CupCake_0_lv{0}_{1}", EBlockTypeUtil::GetLayerCount(type), postfix);
}

void CupCakeBlock::ShowIdle() {
    _animator->SetRenderer(Type());
    _animator->Animate(GetAniLabel(Type(), ANI_POSTFIX_IDLE));
}

// No cream hangs over a gap in the board.
void CupCakeBlock::ShowSides() {
    for (int side = 0; side < int(_sides.size()); ++side) {
        const int cell = IndexUtil::GetIndexByDirection(Index(), EDirection4Util::ConvertEDirection4ToEDirection(side));
        // A new cake has an empty list, so its sides are all hidden. They appear once
        // Co_RemoveCrossBlocks has filled the list and calls this again.
        const bool isCovered = std::ranges::find(_childBlockIndice, cell) != _childBlockIndice.end();
        _sides[size_t(side)]->SetVisible(isCovered && LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell));
    }
}
