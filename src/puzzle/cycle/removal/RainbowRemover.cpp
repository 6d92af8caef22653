/*
 * Runs the blast of a rainbow in stages: it halts the sliding blocks, draws a link to each target,
 * and removes all targets together once the last link has had its time. The stages are chained by
 * callbacks that share the removal record, so the record has to outlive RemoveBlocks. The halt
 * must be lifted under the same reason, RAINBOW_BLOCK, after the removal.
 */
#include "puzzle/cycle/removal/RainbowRemover.h"

#include <algorithm>

#include "core/routines/DelayedCall.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/removal/AroundBlockRemover.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"

namespace RainbowRemover {

// Seconds until the last link begins.
static float DisplayLinks(const BlockRemovalInfo& info) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    BlockEffector& effector = *blocks.Effector();
    effector.PrepareRainbowLinkEffect(info.srcIndex);
    float lastLink = 0;
    for (const int cell : info.indice) {
        if (cell == info.srcIndex) continue;
        const float delay = info.GetDelayTimeAt(cell);
        // Counted before the target is checked, so a block that has gone meanwhile leaves the
        // timing as it was.
        lastLink = std::max(lastLink, delay);
        if (const Ref<Block> target = blocks.GetBlockAt(cell); target && !target->IsRemoving())
            effector.DisplayRainbowLinkEffect(delay, info.srcIndex, cell);
    }
    return lastLink;
}

static void RemoveLinkedBlocks(const RemovalRecord& info) {
    AroundBlockRemover::RemoveAroundBlockByRainbow(info);
    LayerManager::it().BoardLayer()->RemoveTiles(*info);
    for (const int cell : info->indice) BlockRemovalManager::it().RemoveBlockAtOrMovingTo(cell, info, false);
    // Comes after the removal, so that blocks start to slide again with the gaps already made.
    BlockSlidingManager::it().SlideAllStoppedBlock(BlockStopper::EStoppedBy::RAINBOW_BLOCK);
    LayerManager::it().BlockLayer()->Effector()->ClearRainbowAnimation(info->srcIndex);
    CleanerEnergyManager::it().CreateGaugeEnergy(*info);
}

void RemoveBlocks(const RemovalRecord& info) {
    static constexpr float SECONDS_AFTER_LAST_LINK = 0.4f;
    const Ref<Block> rainbow = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(info->srcIndex);
    // Without a rainbow nothing has been stopped yet, so leaving here needs no clean-up.
    if (!rainbow) return;
    rainbow->SetAttacking(true);
    BlockSlidingManager::it().StopAllBlock(BlockStopper::EStoppedBy::RAINBOW_BLOCK, [rainbow, info] {
        if (rainbow) rainbow->Animate(EBlockAnimationType::CAST);
        const float lastLink = DisplayLinks(*info);
        // With the last link at 1.2 seconds, the blocks go at 1.6. The captured record keeps the
        // cells alive until then.
        DelayedCall::Instance().Call(lastLink + SECONDS_AFTER_LAST_LINK, [info] { RemoveLinkedBlocks(info); });
    });
}

}  // namespace RainbowRemover
