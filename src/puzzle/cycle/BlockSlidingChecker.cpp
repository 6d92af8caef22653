/*
 * Answers where a block may go next, from gravity, obstacles, plants, warps and the blocks that
 * stand or head somewhere, and changes none of them. Check picks one step for a block: into a
 * warp, else straight ahead, else diagonally. CanSlide judges a single step and CanSlideTo its
 * target alone, while HasBlockComingTo repeats CanSlide cell by cell against the gravity. An
 * answer holds only until a block, an obstacle or the gravity changes.
 */
#include "puzzle/cycle/BlockSlidingChecker.h"

#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/warps/WarpController.h"
#include "stage/InGameController.h"

namespace BlockSlidingChecker {

namespace {

constexpr int LONGEST_WAY = 99;  // gravity and warps can lead in a ring

bool IsPlaceable(int cell) { return LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell); }
const InGameFacilityController& Facility() { return *InGameController::Instance().Facility(); }

int Gravity4At(int cell) {
    return EDirection4Util::ConvertEDirectionToEDirection4(GravityManager::it().GetGravityAt(cell));
}

// The cell into which the warp in this cell releases blocks.
int WarpedTo(int cell) {
    const WarpLinkInfo exit = Facility().Warp()->GetDstWarpIndex(cell, Gravity4At(cell));
    return IndexUtil::GetIndexByDirectionIncludingPlant(
        exit.index, EDirection4Util::ConvertEDirection4ToEDirection(exit.direction));
}

// The relative direction is seen along the gravity of the cell that is left, so BOTTOM means
// straight on; the result carries it turned into a direction on the board.
SlidingCheckerResult Move(int from, int to, int relativeDirection) {
    return {to, GravityManager::GetMovingDirection(GravityManager::it().GetGravityAt(from), relativeDirection)};
}

// The exit decides whether the block may go, but the step returned leads to the place just beyond
// this cell along its gravity, not to the exit.
SlidingCheckerResult CheckIntoWarp(int cell) {
    if (LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell)) return {};
    const int exit = WarpedTo(cell);
    if (!CanSlideTo(exit) || LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(exit)) return {};
    const int entrance = IndexUtil::GetIndexByDirectionIncludingPlant(cell, GravityManager::it().GetGravityAt(cell));
    return Move(cell, entrance, EDirection::BOTTOM);
}

// A block at the exit that is being removed counts as room.
bool CanLeaveBoard(int from, int to) {
    if (!Facility().CheckWarpToSlide(from, BlockPlantManager::GetExternalPlantSide(to) - 1)) return false;
    const Ref<Block> ahead = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(WarpedTo(from));
    return !ahead || ahead->IsRemoving();
}

}  // namespace

// A cell with a warp entrance never tries the cells ahead: while the exit is taken, the block
// stays.
SlidingCheckerResult Check(int cell) {
    if (Facility().HasSrcWarpAt(cell, Gravity4At(cell))) return CheckIntoWarp(cell);

    const GravityManager& gravity = GravityManager::it();
    if (const int ahead = gravity.GetNextIndex(cell); CheckSlidable(cell, ahead))
        return Move(cell, ahead, EDirection::BOTTOM);
    // A diagonal step gives way to a block that can come straight into the same cell; otherwise
    // the two would compete for it.
    for (const int diagonal : {EDirection::BOTTOM_LEFT, EDirection::BOTTOM_RIGHT})
        if (const int next = gravity.GetNextIndex(cell, diagonal); CheckSlidable(cell, next) && !HasBlockComingTo(next))
            return Move(cell, next, diagonal);
    return {};
}

bool CheckSlidable(int from, int to) {
    return to >= 0 && !LayerManager::it().BlockLayer()->GetBlockAt(to) && CanSlide(from, to);
}

// The tests go by kind of step: out of an unplaceable cell the plants alone decide, out of the
// board or into a warp the warp does, and an ordinary step needs everything in the last condition.
bool CanSlide(int from, int to) {
    const BlockPlantManager& plants = BlockPlantManager::it();
    if (!BlockPlantManager::IsExternalPlantIndex(from) && !IsPlaceable(from)) return plants.CanSlideTo(from, to);
    if (BlockPlantManager::IsExternalPlantIndex(to)) return CanLeaveBoard(from, to);
    if (Facility().IsMovingToSrcWarp(from, to))  // nothing falls past a warp whose exit is taken
        return Facility().CheckWarpToSlide(from, EDirection4Util::GetDirectionAToB(from, to));
    return LayerManager::it().ObstacleLayer()->CanMoveBetween(from, to) &&
           !LayerManager::it().BlockLayer()->HasUnslidableBlockAt(from) && plants.CanSlideTo(from, to) &&
           GravityManager::it().CanSlideTo(from, to) && BlockStableJudgeManager::it().IsStableAt(from) &&
           CanSlideTo(to);
}

bool CanSlideTo(int to) {
    if (!BlockPlantManager::IsExternalPlantIndex(to) && !IsPlaceable(to)) return false;
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    return !blocks.GetBlockAtOrMovingTo(to) && !LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(to) &&
           BlockStableJudgeManager::it().IsStableAt(to);
}

// Follows the way upstream until the first block, whose type decides. A way that is empty up to a
// negative index gives true: with nine columns and gravity down, cell 13 leads to 4 and then to
// -5, which ends the loop.
bool HasBlockComingTo(int cell) {
    const InGameFacilityController& facility = Facility();
    int way = cell, upper = GetUpperIndex(cell);
    for (int steps = 0; upper >= 0; ++steps) {
        if (steps == LONGEST_WAY || !IsPlaceable(upper) || !CanSlide(upper, way)) return false;
        const int type = LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(upper);
        if (type >= 0) return EBlockTypeUtil::IsSlidableBlock(type);
        way = upper;
        if (facility.IsWarpCradleIndex(upper)) {
            upper = facility.GetSrcWarpIndexByDstCradleIndex(upper);
            // Behind a cradle the way goes on at the warp's entrance, so the next CanSlide must
            // test the step from there out of the board.
            way = IndexUtil::GetIndexByDirectionIncludingPlant(upper, GravityManager::it().GetGravityAt(upper));
        } else {
            upper = GetUpperIndex(upper);
        }
    }
    return true;
}

int GetUpperIndex(int cell) {
    int gravity = GravityManager::it().GetGravityAt(cell);
    // An end point direction is its plain direction plus a fixed delta, so taking that off lets
    // the switch handle both.
    if (EDirectionUtil::IsEndPointDirection(gravity)) gravity -= EDirection::END_POINT_DELTA;
    switch (gravity) {
        case EDirection::TOP: return cell + BoardSize::columns;
        case EDirection::BOTTOM: return cell - BoardSize::columns;
        case EDirection::RIGHT: return IndexUtil::GetIndexByDirection(cell, EDirection::LEFT);
        case EDirection::LEFT: return IndexUtil::GetIndexByDirection(cell, EDirection::RIGHT);
        default: return -1;
    }
}

}  // namespace BlockSlidingChecker
