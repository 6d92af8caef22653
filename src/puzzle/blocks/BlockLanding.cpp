/*
 * Finds a cell where a block can come down while the board may still be moving. Ask judges one
 * cell, and Find turns such answers into a cell, a wish to wait (nullopt) or a refusal (-1).
 * Co_Find repeats Find once a frame until it no longer has to wait.
 */
#include "puzzle/blocks/BlockLanding.h"

#include <algorithm>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "puzzle/obstacles/water/WaterwayController.h"
#include "stage/InGameController.h"

namespace BlockLanding {

EAnswer Ask(int cell, const BlockRule& isReplaced) {
    const LayerManager& layers = LayerManager::it();
    // Checked before all that moves, since waiting wouldn't help: a locked cell is TAKEN even
    // during a swap.
    if (!layers.BoardLayer()->IsBlockPlaceablePosition(cell) || layers.ObstacleLayer()->HasLockingBlockObstacleAt(cell))
        return EAnswer::TAKEN;
    if (BlockSwapManager::it().IsSwappingBlock(cell) ||
        BlockSlidingManager::it().IsAllStoppedBy(BlockStopper::EStoppedBy::RAINBOW_BLOCK))
        return EAnswer::MOVING;
    const WaterwayController* water = InGameController::Instance().Facility()->Waterway();
    if (water && water->IsFlowingAt(cell)) return EAnswer::MOVING;

    const Ref<Block> block = layers.BlockLayer()->GetBlockAtOrMovingTo(cell);
    if (!block) return EAnswer::FREE;
    // Comes before the question of type, since a block that is about to leave doesn't hold the
    // cell, whatever it is.
    if (block->IsRemoving() || block->IsCreatingSpecial() || block->IsSliding()) return EAnswer::MOVING;
    if (!isReplaced(block->Type())) return EAnswer::TAKEN;
    return block->IsStable() ? EAnswer::FREE : EAnswer::MOVING;
}

std::optional<int> Find(int cell, int type, const std::vector<int>& preferred) {
    const EAnswer answer = Ask(cell);
    if (answer == EAnswer::FREE) return cell;
    // Waits for the wanted cell to settle and doesn't look for another one yet.
    if (answer == EAnswer::MOVING) return std::nullopt;

    const auto isFree = [](int other) { return Ask(other) == EAnswer::FREE; };
    const auto cells = InGameController::Instance().PoppingBlockController()->GetTargetIndice(type, 0, preferred, {});
    if (const auto other = std::ranges::find_if(cells, isFree); other != cells.end()) return *other;
    const auto isMoving = [](int other) { return Ask(other) == EAnswer::MOVING; };
    // Reached when no candidate is free. One moving cell anywhere is reason enough to wait, so -1
    // means that nothing is left to wait for.
    if (std::ranges::any_of(IndexUtil::GetIndiceList(0, BoardSize::cells), isMoving)) return std::nullopt;
    return -1;
}

Routine Co_Find(int cell, int type, std::function<void(int cell)> onFound) {
    std::optional<int> landing;
    while (!(landing = Find(cell, type))) co_await NextFrame();
    // Called once, possibly with -1, which the receiver must handle. If the first try has an
    // answer, no frame passes before it.
    onFound(*landing);
}

}  // namespace BlockLanding
