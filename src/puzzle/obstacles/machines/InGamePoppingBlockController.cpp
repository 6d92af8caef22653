/*
 * Picks random cells on which a block may land, and moves blocks through the air. The searches
 * sift their cells through CheckInvalidTarget, and the jumps end in StartJump, which keeps a block
 * in _jumpingBlocks until its tween is complete. A chosen cell is not reserved here, so a caller
 * that throws several blocks one by one names the earlier cells in excluded. What happens on
 * landing is up to the caller, who can use PutOnBoard for it.
 */
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"

#include <algorithm>
#include <utility>

#include "core/lists/RandomUtil.h"
#include "core/routines/WaitForSignal.h"
#include "engine/motion/Tween.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/stage/StageDataManager.h"

void InGamePoppingBlockController::Clear() {
    // The member is emptied first, so nothing that Clear or Destroy sets off can change the list
    // under the loop.
    for (const Ref<Block>& block : std::exchange(_jumpingBlocks, {})) {
        if (!block) continue;
        block->Clear();
        GameObject::Destroy(block->gameObject);
    }
}

// Targets

bool InGamePoppingBlockController::CheckInvalidTarget(int blockType, int cell, const Cells& excluded) const {
    const auto isAmong = [cell](const Cells& cells) { return std::ranges::find(cells, cell) != cells.end(); };
    const LayerManager& layers = LayerManager::it();
    BlockLayer& blocks = *layers.BlockLayer();
    if (!layers.BoardLayer()->IsBlockPlaceablePosition(cell) || isAmong(excluded)) return false;
    if (!BlockStableJudgeManager::it().IsStableAt(cell) || blocks.HasUnslidableBlockAt(cell)) return false;
    if (layers.ObstacleLayer()->HasLockingBlockObstacleAt(cell)) return false;

    const bool isEventBlock =
        blockType == EBlockType::SPECIAL_DOUBLE_BOMB_LV_2 || blockType == EBlockType::SPECIAL_POINT_ATTACKER;
    if (isEventBlock && isAmong(StageDataManager::it().stageData.GetCleanerForbiddenIndice())) return false;
    if (BlockSwapManager::it().IsSwappingBlock(cell)) return false;

    // A block that is still on its way to the cell counts as standing there.
    const Ref<Block> block = blocks.GetBlockAtOrMovingTo(cell);
    // A cheese ball may also take the place of a block that is just being removed. Otherwise it
    // follows the rule for the other types: the cell is empty, or its block is both replaceable
    // and a target for popping blocks.
    if (blockType == EBlockType::CHEESE_BALL && (!block || block->IsRemoving())) return true;
    return !block ||
           (EBlockTypeUtil::IsReplaceable(block->Type()) && EBlockTypeUtil::IsPoppingBlockTarget(block->Type()));
}

std::vector<int> InGamePoppingBlockController::GetTargetIndice(int blockType, int count, const Cells& excluded) const {
    Cells targets;
    for (const int cell : RandomUtil::GetIntList(0, BoardSize::cells)) {
        if (!CheckInvalidTarget(blockType, cell, excluded)) continue;
        targets.push_back(cell);
        // The size is at least 1 here, so a count of 0 never matches and the loop goes through the
        // whole board.
        if (int(targets.size()) == count) break;
    }
    return targets;
}

std::vector<int> InGamePoppingBlockController::GetTargetIndice(int blockType, int count, const Cells& possible,
                                                               const Cells& excluded) const {
    // A copy, since each draw below takes a cell out of it; that is also what ends the loop when
    // too few cells will do.
    Cells candidates = possible.empty() ? IndexUtil::GetIndiceList(0, BoardSize::cells) : possible;
    Cells targets;
    while (!candidates.empty()) {
        const int cell = RandomUtil::RemoveOneItemByRandom(candidates);
        const bool isTaken = std::ranges::find(targets, cell) != targets.end();  // a stage may list it twice
        if (isTaken || !CheckInvalidTarget(blockType, cell, excluded)) continue;
        targets.push_back(cell);
        if (int(targets.size()) == count) break;
    }
    // The second call passes an empty list, so it can't call itself again. A short result is not
    // topped up: if 3 cells are wanted and only 1 of the possible ones will do, that 1 is
    // returned.
    return targets.empty() && !possible.empty() ? GetTargetIndice(blockType, count, {}, excluded) : targets;
}

int InGamePoppingBlockController::GetTargetIndex(int blockType, const Cells& excluded) const {
    const Cells targets = GetTargetIndice(blockType, 1, excluded);
    return targets.empty() ? -1 : targets.front();
}

// Jumps

float InGamePoppingBlockController::GetJumpHeight(int cell) {
    const int row = cell / BoardSize::columns;
    // The cast cuts off towards zero before the multiplication, so heights go in steps of 5. With
    // 9 columns, row 0 gives int(-4.5) * 5 + 40 = 20, rows 4 and 5 both give 40, and row 8 gives
    // 55.
    return float(int(float(row) - float(BoardSize::columns) / 2) * 5 + 40);
}

float InGamePoppingBlockController::GetRandomJumpHeight(int cell) {
    // The result lies from 0 to 20 below GetJumpHeight: a height of 40 becomes one between 20 and
    // 40.
    return GetJumpHeight(cell) - 40 + float(Random::Int(20, 40));
}

void InGamePoppingBlockController::Jump(Block& block, Vector3 to, float height, float seconds,
                                        std::function<void()> onLanded) {
    LiftToEffectLayer(block, block.transform->LocalPosition().z);
    StartJump(block, to, height, seconds, std::move(onLanded));
}

void InGamePoppingBlockController::Jump(Block& block, int cell, float seconds, std::function<void()> onLanded) {
    Jump(block, Coordinate::ToBlockPosition(cell), GetJumpHeight(cell), seconds, std::move(onLanded));
}

Routine InGamePoppingBlockController::Jump(Ref<Block> block, int cell, float seconds) {
    WaitForSignal landed;
    // The signal itself serves as the landing callback, so the wait below ends when the tween is
    // complete.
    StartJump(*block, Coordinate::ToBlockPosition(cell), GetJumpHeight(cell), seconds, landed);
    co_await landed.Wait();
}

void InGamePoppingBlockController::StartJump(Block& block, Vector3 to, float height, float seconds,
                                             std::function<void()> onLanded) {
    // Listed before the tween starts, so Clear can find the block during the whole jump.
    _jumpingBlocks.push_back(&block);
    Tween::Jump(*block.transform, to, height, 1, seconds)
        .Ease(EEase::LINEAR)
        .OnComplete([self = Ref(this), jumper = Ref(&block), onLanded = std::move(onLanded)] {
            // The controller may be gone by now, and onLanded runs even then. The block leaves the
            // list before the callback, because a callback that makes it jump again would
            // otherwise have its new entry erased.
            if (self) std::erase(self->_jumpingBlocks, jumper);
            if (onLanded) onLanded();
        });
}

// Landings

void InGamePoppingBlockController::PutOnBoard(Block& block, int cell) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    block.SetIndex(cell);
    block.transform->SetParent(blocks.transform, Transform::EKeep::LOCAL);
    // This position is meant within the block layer, so it is set after the change of parent.
    block.transform->SetLocalPosition(Coordinate::ToBlockPosition(cell, true));
    blocks.SetBlockAt(cell, &block);
}
