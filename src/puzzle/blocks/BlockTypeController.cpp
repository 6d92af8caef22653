/*
 * Tells how many cells of the board hold a given type, taken from the live block layer or from the
 * stage data. Counting goes cell by cell through CheckSameType, which picks the source and leaves
 * the comparison to IsSameType, where a box can pass for its only content. The status list and
 * HasBlockByType go by the blocks' own types alone.
 */
#include "puzzle/blocks/BlockTypeController.h"

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageDataManager.h"

const std::vector<int>& BlockTypeController::GetCurrentBlockTypeStatus(const std::vector<Ref<Block>>& blocks) {
    _blockTypes.clear();
    // Empty and removing blocks still get an entry, so a place in the list is the same place in
    // blocks.
    for (const Ref<Block>& block : blocks)
        _blockTypes.push_back(block && !block->IsRemoving() ? block->Type() : int(EBlockType::NOT_DEFINED));
    return _blockTypes;
}

// The last layer of a box still counts, since what it holds is about to come out.
bool BlockTypeController::CheckSameType(int index, int type, bool preCheck) const {
    if (preCheck) return IsSameType(StageDataManager::it().stageData.GetBlockDataAt(index), index, type);
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(index);
    if (!block) return false;
    const bool opens = block->Type() == EBlockType::DELIVERY_BOX_LV_1 || block->Type() == EBlockType::ICE_BOX_LV_1;
    return (!block->IsRemoving() || opens) && IsSameType(block->Type(), index, type);
}

bool BlockTypeController::IsSameType(int blockType, int index, int type) {
    if (blockType == type) return true;
    const MissionObjectData& boxes = StageDataManager::it().stageData.missionObjectData;
    // A box whose list is {3} counts for 3; one with {3, 4}, or with no types, counts for neither.
    const auto holdsOnly = [type](const auto* box) {
        return box && box->types.size() == 1 && box->types.front() == type;
    };
    if (EBlockTypeUtil::IsDeliveryBox(blockType)) return holdsOnly(boxes.GetDeliveryBoxDataAt(index));
    if (!EBlockTypeUtil::IsIceBox(blockType)) return false;
    // Delivery box data is found by cell, but ice box data by the block's id, so the block has to
    // be fetched first.
    const Ref<Block> iceBox = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(index);
    return iceBox && holdsOnly(boxes.GetIceBoxDataById(iceBox->Id()));
}

int BlockTypeController::GetCurrentBlockCount(int type, bool preCheck) const {
    int count = 0;
    for (int index = 0; index < BoardSize::cells; ++index) count += CheckSameType(index, type, preCheck);
    return count;
}

// Each entry is a full pass over the board, so a type listed twice is counted twice.
int BlockTypeController::GetCurrentBlockCount(const std::vector<int>& types, bool preCheck) const {
    int count = 0;
    for (int type : types) count += GetCurrentBlockCount(type, preCheck);
    return count;
}

bool BlockTypeController::HasBlockByType(int type) const {
    for (int index = 0; index < BoardSize::cells; ++index) {
        const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(index);
        if (block && !block->IsRemoving() && block->Type() == type) return true;
    }
    return false;
}
