/*
 * Sends the blocks of a removal to its source cell and then has the special block created. For
 * each cell a drone may take the block first; otherwise a resting block sets off at once, and one
 * that is still sliding does so when it has been stopped.
 */
#include "puzzle/cycle/removal/BlockMerger.h"

#include <cstdlib>

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/drones/DroneController.h"
#include "stage/InGameController.h"

namespace BlockMerger {

// A drone that collects the block's type takes it away from the match.
static bool CheckDroneBlock(int cell, const DroneController& drones) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const Ref<Block> block = blocks.GetBlockAtOrMovingTo(cell);
    // False leaves the block to the merge; true means that it is already removed and the merge
    // must skip its cell.
    if (!block || LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell)) return false;
    if (!drones.GetDroneByBlockType(block->Type())) return false;
    blocks.RemoveBlock(block, nullptr);
    return true;
}

// Towards the cell that it moves to. None when the two are far apart in both directions.
static int GetStretchAnimation(int from, int to) {
    // With 9 columns and target 40, cell 30 is 10 away (STRETCH_LT), 32 is 8 (STRETCH_RT), 22 is
    // 18 (vertical) and 38 is 2 (horizontal). Cell 33 is 7 away, more than half a row, and gets
    // IDLE. The block on the target itself has distance 0 and counts as vertical.
    const int distance = std::abs(from - to), columns = BoardSize::columns;
    if (distance == columns + 1) return EBlockAnimationType::STRETCH_LT;
    if (distance == columns - 1) return EBlockAnimationType::STRETCH_RT;
    if (distance % columns == 0) return EBlockAnimationType::STRETCH_VERTICAL;
    return distance * 2 <= columns ? int(EBlockAnimationType::STRETCH_HORIZONTAL) : int(EBlockAnimationType::IDLE);
}

static void RemoveAfterMoveTo(Block& block, int cell) {
    const int stretch = GetStretchAnimation(block.Index(), cell);
    if (stretch != EBlockAnimationType::IDLE) block.Animate(stretch);
    block.RemoveAfterMove(Coordinate::ToBlockPosition(cell));
}

void MergeBlocks(const RemovalRecord& info) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    DroneController* drones = InGameController::Instance().Facility()->Drone();
    for (const int cell : info->indice) {
        if (drones && CheckDroneBlock(cell, *drones)) continue;
        if (const Ref<Block> block = blocks.GetBlockAt(cell)) {
            if (LayerManager::it().ObstacleLayer()->CheckPretzel(block)) continue;
            block->SetRemoving(true);
            RemoveAfterMoveTo(*block, info->srcIndex);
        } else if (const Ref<Block> moving = BlockSlidingManager::it().GetBlockMovingTo(cell)) {
            // Marked before the stop, so that the match search refuses the block in the meantime.
            // The callback holds its own Ref and a copy of the source cell, and so doesn't depend
            // on info.
            moving->SetRemoving(true);
            moving->StopSliding([moving, source = info->srcIndex](int) { RemoveAfterMoveTo(*moving, source); });
        }
    }
    blocks.CreateSpecialBlock(info);
    // Calling front() on an empty list is undefined, hence the test.
    if (drones && !info->indice.empty())
        drones->UpdateCreatingSpecalBlock(blocks.GetBlockTypeAtOrMovingTo(info->indice.front()));
}

}  // namespace BlockMerger
