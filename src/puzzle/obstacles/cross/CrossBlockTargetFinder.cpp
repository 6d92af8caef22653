/*
 * Chooses the cell that a flight should hit and counts the flights that are heading for each cell.
 * A Search walks the board in random order and sorts what can be hit into goals of the stage,
 * other worthwhile things and the rest. The first list that isn't empty gives the target, and in
 * the first two the highest priority wins. A goal may pass the hit on to another cell, such as the
 * one under a baby. The chosen cell is claimed at once, so that a volley spreads out, and the
 * manager gives claims back on landing.
 */
#include "puzzle/obstacles/cross/CrossBlockTargetFinder.h"

#include <algorithm>

#include "core/lists/RandomUtil.h"
#include "engine/values/Random.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/books/BookBlock.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/cupcakes/CupCakeBlock.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"
#include "puzzle/obstacles/warps/WarpController.h"
#include "puzzle/stage/MissionData.h"
#include "stage/InGameController.h"

using namespace EBlockType;

static BlockLayer& Blocks() { return *LayerManager::it().BlockLayer(); }
static ObstacleLayer& Obstacles() { return *LayerManager::it().ObstacleLayer(); }

CrossBlockTargetFinder::CrossBlockTargetFinder() : _claims(size_t(BoardSize::cells)) {}

void CrossBlockTargetFinder::ClearCurrentTarget() { std::ranges::fill(_claims, 0); }

void CrossBlockTargetFinder::RemoveCurrentTarget(int index) {
    // A carrier that followed its target can land on a cell it never claimed, so there may be
    // nothing to take back.
    if (IsClaimed(index)) --_claims[size_t(index)];
}

// One hit is enough for most blocks, and others take as many as they have levels.
bool CrossBlockTargetFinder::IsAttackableTarget(int index) const {
    // Callers may pass -1 for no cell, so the board has to be asked before _claims is indexed.
    if (!LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(index) || Obstacles().HasTramTunnelAt(index) ||
        Obstacles().HasBubbleWrapGotAttackedAt(index))
        return false;
    const Ref<Block> block = Blocks().GetBlockAtOrMovingTo(index);
    if (!block || block->IsRemoving() || !block->IsBeingAttackableByCrossBlock()) return false;
    const int type = block->Type();
    // A part of a larger block is a target only while its parent can be hit.
    if (type == EMPTY_BLOCK || EBlockTypeUtil::IsChildBlockRemovedByParent(type))
        if (const Ref<EmptyChildBlock> child = Cast<EmptyChildBlock>(block)) {
            const Ref<Block> parent = Blocks().GetBlockAt(child->ParentIndex());
            if (!parent || parent->IsRemoving() || !EBlockTypeUtil::IsAttackableByCrossBlock(parent->Type()))
                return false;
        }
    // With three layers, a cell that has 2 claims can still be a target, and one that has 3 can't.
    const int hits = EBlockTypeUtil::IsRemovalbleByOneShot(type) ? 1 : EBlockTypeUtil::GetLayerCount(type);
    return _claims[size_t(index)] < hits && EBlockTypeUtil::IsAttackableByCrossBlock(type) &&
           block->IsRemovableNow(nullptr);
}

// Looks at all cells in random order and sorts out what is worth a hit.
class CrossBlockTargetFinder::Search {
public:
    Search(const CrossBlockTargetFinder& finder, bool hasPaint) : _finder(finder), _hasPaint(hasPaint) {}

    CrossBlockTargetInfo Run(const std::vector<int>& adjacentRemovingIndice);

private:
    using Targets = std::vector<CrossBlockTargetInfo>;

    void LookAt(int cell, bool isBeingRemoved);
    void AddGoal(int cell, int type, int goal);
    void AddCupCake(int cell, int type);
    void AddBook(int cell);
    void AddTram(int cell);
    void AddFirst(int cell, int goal, bool follows);
    void AddFirstInstead(int cell, int goal);  // of another cell, which isn't looked at any more
    void AddSecond(int cell);

    int GetTriggerBlockNextIndex(int cell) const;
    static int GetTargetPriority(int cell, int goal);
    bool IsOutOf(int machineType) const;
    // The list must not be empty. Of equal priorities the first wins, which is a random one
    // because the cells were shuffled.
    static const CrossBlockTargetInfo& GetHighest(const Targets& targets) {
        return *std::ranges::max_element(targets, {}, &CrossBlockTargetInfo::priority);
    }

    const CrossBlockTargetFinder& _finder;
    const bool _hasPaint;
    std::vector<int> _left;  // cells still to look at
    Targets _first;          // goals of the stage
    Targets _second;         // obstacles and the like
    // what can be hit but has no more than the default priority
    std::vector<int> _last;
};

CrossBlockTargetInfo CrossBlockTargetFinder::GetAttackTarget(bool hasPaint,
                                                             const std::vector<int>& adjacentRemovingIndice) {
    const CrossBlockTargetInfo target = Search(*this, hasPaint).Run(adjacentRemovingIndice);
    // Done also for a cell where nothing can be hit. The next search depends on it to see how much
    // of a block is already taken.
    ++_claims[size_t(target.index)];
    return target;
}

CrossBlockTargetInfo CrossBlockTargetFinder::Search::Run(const std::vector<int>& adjacentRemovingIndice) {
    _left = RandomUtil::GetIntList(0, BoardSize::cells);
    std::ranges::reverse(_left);  // the next one is the last
    // LookAt may take further cells out of _left, so this can't be a plain walk over the list.
    while (!_left.empty()) {
        const int cell = _left.back();
        _left.pop_back();
        LookAt(cell, std::ranges::find(adjacentRemovingIndice, cell) != adjacentRemovingIndice.end());
    }
    // A goal of low priority still beats an obstacle of high priority, as the lists aren't
    // compared with each other.
    if (!_first.empty()) return GetHighest(_first);
    if (!_second.empty()) return GetHighest(_second);
    if (!_last.empty()) return {_last.front(), 0, nullptr};

    // Nothing can be hit. It still has to land somewhere.
    for (const int cell : RandomUtil::GetIntList(0, BoardSize::cells))
        if (LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell)) return {cell, 0, nullptr};
    return {Random::Int(0, BoardSize::cells), 0, nullptr};
}

void CrossBlockTargetFinder::Search::LookAt(int cell, bool isBeingRemoved) {
    // A neighbour that one hit removes goes with the cross block anyway, so it doesn't count as a
    // goal. One that needs more hits still does.
    if (isBeingRemoved && Blocks().GetBlockAt(cell) &&
        EBlockTypeUtil::IsRemovalbleByOneShot(Blocks().GetBlockTypeAt(cell)))
        return AddSecond(cell);
    const int type = Blocks().GetBlockTypeAtOrMovingTo(cell);
    // This is the type of the goal, not a yes or no, and below 1 there is none.
    const int goal = MissionManager::it().HasMissionItemAt(cell, true);
    if (type >= BLOCK_TYPE_START && goal >= 1) AddGoal(cell, type, goal);
    else AddSecond(cell);
}

void CrossBlockTargetFinder::Search::AddGoal(int cell, int type, int goal) {
    static constexpr int PAINT = MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT;
    if (EBlockTypeUtil::IsBabyBlock(goal)) {  // a baby isn't hit, but what it stands on
        const int below = GetTriggerBlockNextIndex(cell);
        // Two babies can depend on the same cell, which is then listed once.
        if (std::ranges::find(_first, below, &CrossBlockTargetInfo::index) == _first.end())
            AddFirstInstead(below, goal);
        return;
    }
    if (EBlockTypeUtil::IsCupCakeBlock(goal)) return AddCupCake(cell, type);
    if (type == BOOK_LV_2) return AddBook(cell);
    if (goal == PAINT) {
        // Takes a paint bucket, or a plain block when the flight comes from a painted cell. The
        // priority then goes by the block, not by the goal.
        const bool spreadsPaint =
            EBlockTypeUtil::IsPaintBucketBlock(type) || (EBlockTypeUtil::IsNormalBlock(type) && _hasPaint);
        return spreadsPaint ? AddFirst(cell, type, false) : AddSecond(cell);
    }
    if (goal == TRAM) return AddTram(cell);
    if (!_finder.IsAttackableTarget(cell)) return;
    // While some of its bread or popcorn is still unclaimed, the machine counts only as second.
    if ((type == TOASTER || type == POPCORN_MACHINE) && !IsOutOf(type)) return AddSecond(cell);
    // Goals from TYPE_BOARD_TILE_DELTA up are tiles. These don't fall, so the flight keeps to the
    // cell even if the block on it does.
    AddFirst(cell, goal, goal < MissionData::TYPE_BOARD_TILE_DELTA && EBlockTypeUtil::IsCrossBlockTrackingTarget(type));
}

// A cupcake of two levels grows when nothing stands around it.
void CrossBlockTargetFinder::Search::AddCupCake(int cell, int type) {
    if (type == CUP_CAKE_COVER) return AddSecond(cell);
    const Ref<CupCakeBlock> cupcake = type == CUP_CAKE_LV_2 ? Cast<CupCakeBlock>(Blocks().GetBlockAt(cell)) : nullptr;
    // This is a cell, so 0 is a valid answer, and -1 stands for no obstacle.
    const int obstacle = cupcake ? cupcake->HasObstacleAroundAt() : -1;
    if (obstacle >= 0) AddFirstInstead(obstacle, CUP_CAKE_LV_1);
    else AddFirst(cell, CUP_CAKE_LV_1, true);
}

// A book opens when there is room beside it.
void CrossBlockTargetFinder::Search::AddBook(int cell) {
    const Ref<BookBlock> book = Cast<BookBlock>(Blocks().GetBlockAt(cell));
    if (!book) return;
    if (book->IsUnfoldable()) return AddFirst(cell, BOOK_LV_2, true);
    const int direction = EDirection4Util::ConvertEDirection4ToEDirection(book->CoverDirection());
    const int beside = IndexUtil::GetIndexByDirection(cell, direction);
    // Asked here too, because AddFirstInstead strikes the cell from _left even if it can't be hit.
    // In that case the book is passed over.
    if (_finder.IsAttackableTarget(beside)) AddFirstInstead(beside, BOOK_LV_2);
}

// A tram that can drive is hit where it will be; one that can't needs its way cleared.
void CrossBlockTargetFinder::Search::AddTram(int cell) {
    const Ref<TramBlock> tram = Cast<TramBlock>(Blocks().GetBlockAt(cell));
    if (!tram) return;
    const TramTowingTractor* tractor = tram->Tractor();
    if (!tractor || tractor->IsMovingToDstTunnel()) return AddSecond(cell);
    // When the tractor is blocked, what counts is the cell ahead of its tram 0, whichever of its
    // trams is looked at.
    const int next = tractor->IsMovable() ? tram->MovingIndex() : tractor->GetNextIndex(tractor->GetTramIndex(0));
    if (!tractor->IsMovable() && !_finder.IsAttackableTarget(next)) return;
    // A tram in 20 that moves to 21 puts 21 on the list with the priority of a tram. Without
    // another cell to go to, it is hit and followed itself.
    if (next >= 0 && next != cell) AddFirstInstead(next, TRAM);
    else AddFirst(cell, TRAM, true);
}

void CrossBlockTargetFinder::Search::AddFirst(int cell, int goal, bool follows) {
    if (!_finder.IsAttackableTarget(cell)) return;
    _first.push_back({cell, GetTargetPriority(cell, goal), follows ? Blocks().GetBlockAt(cell) : nullptr});
}

void CrossBlockTargetFinder::Search::AddFirstInstead(int cell, int goal) {
    AddFirst(cell, goal, true);
    std::erase(_left, cell);
}

void CrossBlockTargetFinder::Search::AddSecond(int cell) {
    if (!_finder.IsAttackableTarget(cell)) return;
    const int priority = GetTargetPriority(cell, Blocks().GetBlockTypeAtOrMovingTo(cell));
    if (priority > CrossBlockTargetPriority::DEFAULT_PRIORITY_VALUE) _second.push_back({cell, priority, nullptr});
    else _last.push_back(cell);
}

int CrossBlockTargetFinder::Search::GetTargetPriority(int cell, int goal) {
    const Ref<BubbleWrap> wrap = Obstacles().GetBubbleWrapAt(cell);
    if (wrap && wrap->Removed()) return 0;
    // Under a wrap the goal inside doesn't matter for the priority.
    return CrossBlockTargetPriority::GetPriority(wrap ? CrossBlockTargetPriority::BUBBLE_WRAP : goal);
}

// A machine is worth a hit when all that it has made is taken care of.
bool CrossBlockTargetFinder::Search::IsOutOf(int machineType) const {
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        // Bread is looked for among the tiles and popcorn among the blocks.
        const bool isMade = machineType == TOASTER
                                ? EBoardTileTypeUtil::IsBreadTile(LayerManager::it().BoardLayer()->GetTypeAt(cell))
                                : Blocks().GetBlockTypeAtOrMovingTo(cell) == POPCORN;
        // With three popcorns of which two are claimed the answer is no, and a claim on the third
        // makes it yes.
        if (isMade && !_finder.IsClaimed(cell)) return false;
    }
    return true;
}

// The cell whose removal lets the baby of this one fall. Babies may stand on each other.
int CrossBlockTargetFinder::Search::GetTriggerBlockNextIndex(int cell) const {
    const GravityManager& gravity = GravityManager::it();
    const InGameFacilityController& facility = *InGameController::Instance().Facility();
    const auto isWayIn = [&](int next) {
        return _finder.IsAttackableTarget(next) && !Obstacles().HasStickBetween(cell, next);
    };
    // Each round moves on to the baby in front. The limit ends the search if gravity leads round
    // in a circle.
    for (int babies = 0; babies < BoardSize::cells; ++babies) {
        const int next = gravity.GetNextIndex(cell);
        if (isWayIn(next)) return next;
        const int direction = EDirection4Util::ConvertEDirectionToEDirection4(gravity.GetGravityAt(cell));
        if (facility.HasSrcWarpAt(cell, direction)) {
            const WarpLinkInfo exit = facility.Warp()->GetDstWarpIndex(cell, direction);
            const int beyond = IndexUtil::GetIndexByDirectionIncludingPlant(
                exit.index, EDirection4Util::ConvertEDirection4ToEDirection(exit.direction));
            if (_finder.IsAttackableTarget(beyond)) return beyond;
        }
        // The diagonals come last, after the cell in front and the warp, and only if no baby is in
        // front.
        if (!EBlockTypeUtil::IsBabyBlock(Blocks().GetBlockTypeAtOrMovingTo(next))) {
            const bool leftFirst = Random::Int(0, 2) == 0;
            for (const bool isLeft : {leftFirst, !leftFirst}) {
                const int diagonal =
                    gravity.GetNextIndex(cell, isLeft ? EDirection::BOTTOM_LEFT : EDirection::BOTTOM_RIGHT);
                if (isWayIn(diagonal)) return diagonal;
            }
            return -1;
        }
        // Suppose gravity leads from 3 to 12 to 21, with babies in 3 and 12. The first round ends
        // here with 12, and the second returns 21 if it can be hit.
        cell = next;
    }
    return -1;
}
