/*
 * Swaps two blocks in two stages. SwapBlocks checks the pair, marks both cells and starts the
 * tweens; when they end, OnBlockSwapComplete exchanges the blocks in the layer, frees the cells
 * and reports the result. In between, the layer still has each block in its old cell although it
 * is seen moving. The marks in _swappingBlocks keep a second swap away from both cells during that
 * time.
 */
#include "puzzle/cycle/BlockSwapManager.h"

#include <algorithm>
#include <utility>

#include "engine/motion/Tween.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "stage/items/InGameItemManager.h"

bool BlockSwapManager::IsSwappingBlock(int cell) const {
    return std::ranges::find(_swappingBlocks, cell) != _swappingBlocks.end();
}

// Something may have chosen one of the cells during the swap. It waits until the blocks are back.
bool BlockSwapManager::CheckSwappable(const Ref<Block>& source, const Ref<Block>& destination, bool isReturn) const {
    // Either cell may be without a block. This has to come first, as the lines below read both
    // blocks.
    if (!source || !destination) return false;
    const BlockStableJudgeManager& judge = BlockStableJudgeManager::it();
    const int from = source->Index(), to = destination->Index();
    // A return skips only the judge's test. The other conditions can still refuse it, and then the
    // blocks stay in each other's cells.
    return !IsSwappingBlock(from) && !IsSwappingBlock(to) && source->IsStable() && destination->IsStable() &&
           EBlockTypeUtil::IsSwappableType(source->Type()) && EBlockTypeUtil::IsSwappableType(destination->Type()) &&
           (isReturn || (judge.IsStableAt(from) && judge.IsStableAt(to))) &&
           LayerManager::it().ObstacleLayer()->CanMoveBetween(from, to);
}

static void BulgeInPassing(Transform& block, float scale, float seconds) {
    // Each half of the bulge takes half the time: with 0.2 seconds, 0.1 to reach the scale and 0.1
    // to come back to 1.
    Tween::Scale(block, Vector3(scale, scale, scale), seconds / 2).Ease(EEase::OUT_QUAD).OnComplete([&block, seconds] {
        Tween::Scale(block, Vector3(1, 1, 1), seconds / 2).Ease(EEase::OUT_QUAD);
    });
}

// The block under the finger passes in front of the other one.
static void ChangePlaces(Transform& front, Transform& back, float seconds, std::function<void()> onArrived) {
    const Vector3 from = front.LocalPosition(), to = back.LocalPosition();
    // Smaller z is nearer to the viewer. With depths -1 and -2 the front block moves at -2.01,
    // just before both.
    const float frontDepth = std::min(from.z, to.z) - 0.01f;
    front.SetLocalPosition({from.x, from.y, frontDepth});
    // Older tweens have to end before the new ones are started, or they would pull the same block
    // two ways.
    Tween::Kill(front);
    Tween::Kill(back);

    BulgeInPassing(front, 1.2f, seconds);
    BulgeInPassing(back, 0.7f, seconds);
    Tween::MoveLocal(front, {to.x, to.y, frontDepth}, seconds).Ease(EEase::OUT_QUAD);
    Tween::MoveLocal(back, {from.x, from.y, to.z}, seconds)
        .Ease(EEase::OUT_QUAD)
        .OnComplete([=, lifted = Ref(&front), onArrived = std::move(onArrived)] {
            // Only x and y change hands; each block ends with the depth it had before. The front
            // block may be gone by now, but the arrival is reported all the same, since otherwise
            // the two cells would stay marked.
            if (lifted) lifted->SetLocalPosition({to.x, to.y, from.z});
            onArrived();
        });
}

void BlockSwapManager::SwapBlocks(int source, int destination, bool isReturn, Callback onSwapped) {
    const LayerManager& layers = LayerManager::it();
    const Ref<Block> lifted = layers.BlockLayer()->GetBlockAt(source);
    const Ref<Block> passed = layers.BlockLayer()->GetBlockAt(destination);
    if (!CheckSwappable(lifted, passed, isReturn)) {
        if (onSwapped) onSwapped(source, destination, EBlockSwapResult::NOT_SWAPPABLE);
        if (lifted) lifted->ShowNotSwappable(source, destination);
        return;
    }

    layers.EffectLayer()->StopHint();
    if (InGameItemManager::it().ActiveItem() >= 0) InGameItemManager::it().CancelClickPangEffect();
    _swappingBlocks.insert(_swappingBlocks.end(), {source, destination});

    ChangePlaces(
        *lifted->transform, *passed->transform, isReturn ? RESWAPPING_TIME : SWAPPING_TIME,
        [=, this, onSwapped = std::move(onSwapped)] { OnBlockSwapComplete(source, destination, isReturn, onSwapped); });
    const Ref<BlockEffector> effector = layers.BlockLayer()->Effector();
    if (isReturn) effector->DisplayBlockSwipeEffect(destination, source);
    else effector->DisplayBlockSwipeEffect(source, destination);
}

void BlockSwapManager::OnBlockSwapComplete(int source, int destination, bool isReturn, const Callback& onSwapped) {
    // The order matters. The layer is exchanged first, so that the callback finds the blocks in
    // their new cells when it looks for a match. The marks go before the callback too, because it
    // may ask at once for the return swap of the same cells, which CheckSwappable would refuse
    // while they are marked.
    LayerManager::it().BlockLayer()->SwapBlock(source, destination);
    std::erase_if(_swappingBlocks, [=](int cell) { return cell == source || cell == destination; });
    if (onSwapped) onSwapped(source, destination, isReturn ? EBlockSwapResult::RETURN : EBlockSwapResult::SWAPPED);
}
