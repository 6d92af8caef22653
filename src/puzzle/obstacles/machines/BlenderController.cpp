/*
 * Keeps the blenders of a stage in a list that holds each one once, lets the board ask whether any
 * of them is about to take the block of a cell, and gives them back on Clear.
 */
#include "puzzle/obstacles/machines/BlenderController.h"

#include <algorithm>
#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/obstacles/machines/BlenderBlock.h"
#include "puzzle/stage/StageLists.h"

void BlenderController::Clear() {
    // The list is emptied before the first push, so the loop walks a copy of its own.
    for (const Ref<BlenderBlock>& blender : std::exchange(_blenderBlocks, {}))
        if (blender) InGameObjectPoolManager::it().BlockFactory().PushBlock(blender);
}

void BlenderController::AddBlock(BlenderBlock& blender) { StageLists::AddOnce(_blenderBlocks, Ref(&blender)); }

bool BlenderController::IsBlenderCurrentTarget(int cell) const {
    return std::ranges::any_of(
        _blenderBlocks, [cell](const Ref<BlenderBlock>& blender) { return blender && blender->IsCurrentTarget(cell); });
}
