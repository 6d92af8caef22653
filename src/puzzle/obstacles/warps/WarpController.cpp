#include "puzzle/obstacles/warps/WarpController.h"

#include "engine/motion/Tween.h"
#include "engine/objects/Routine.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/special/IDelayedRemovable.h"
#include "puzzle/stage/StageDataManager.h"

int WarpLinkInfo::Cradle() const {
    if (IsNull()) return -1;
    if (BlockPlantManager::IsExternalPlantIndex(index)) return index % IndexUtil::PLANT_INDEX_DELTA;
    return IndexUtil::GetIndexByDirection(index, EDirection4Util::ConvertEDirection4ToEDirection(direction));
}

void WarpController::Init() {
    for (const WarpData& warp : StageDataManager::it().stageData.facilityData.WarpDatas()) {
        const WarpLinkInfo entrance{warp.srcIndex, warp.srcDirection}, exit{warp.dstIndex, warp.dstDirection};
        _srcData[entrance] = exit;
        _dstData[exit] = entrance;
    }
}

void WarpController::Clear() {
    _srcData.clear();
    _dstData.clear();
}

WarpLinkInfo WarpController::Follow(const Links& links, WarpLinkInfo end) {
    const auto link = links.find(end);
    return link == links.end() ? WarpLinkInfo() : link->second;
}

WarpLinkInfo WarpController::GetDstWarpIndex(int entrance, int direction) const {
    return Follow(_srcData, {entrance, direction});
}

bool WarpController::HasBlockOnDstWarpExit(int entrance, int direction) const {
    const int cradle = GetDstWarpIndex(entrance, direction).Cradle();
    return LayerManager::it().BlockLayer()->GetBlockTypeAtOrMovingTo(cradle) >= 0;
}

WarpLinkInfo WarpController::GetSrcWarpIndex(int exit, int fedCell) const {
    const int direction = BlockPlantManager::IsExternalPlantIndex(exit)
                              ? EDirection4Util::GetOppositeDirection(BlockPlantManager::GetExternalPlantSide(exit) - 1)
                              : EDirection4Util::GetDirectionAToB(exit, fedCell);
    return Follow(_dstData, {exit, direction});
}

Ref<Block> WarpController::GetBlockOnSrcWarpEntrance(int exit, int fedCell) const {
    return LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(GetSrcWarpIndex(exit, fedCell).index);
}

// It begins a cell away from its own, where nobody must see it, and grows once it has come to the rim.
static Routine Co_ComeOut(Ref<Block> block) {
    const Vector2 start = block->transform->LocalPosition();
    for (float way = 0; way < GameConfig::BLOCK_HEIGHT; co_await NextFrame()) {
        way = (Vector2(block->transform->LocalPosition()) - start).Length();
        block->transform->SetLocalScale(Clamp01(2 * way / GameConfig::BLOCK_HEIGHT - 1));
    }
}

void WarpController::CreateNewBlockAtWarp(WarpLinkInfo exit, Block& block, float speed) {
    const int cradle = exit.Cradle();
    if (cradle < 0) return;
    const Ref<Block> copy = BlockPlantManager::IsExternalPlantIndex(exit.index)
                                ? BlockPlantManager::it().CreateNewBlockAtPlant(exit.index, block.Type())
                                : InGameObjectPoolManager::it().GetBlockAt(exit.index, block.Type());
    if (!copy) return;
    copy->CloneData(block);
    BlockSlidingManager::it().SlideBlock(copy, cradle, speed);
    if (EBlockTypeUtil::IsSlidableDelayedRemovingBlock(copy->Type()))
        if (const auto ticking = Cast<IDelayedRemovable>(copy)) ticking->KeepRemoving();
    copy->StartRoutine(Co_ComeOut(copy));  // last: a bomb that ticks on stops its other routines

    // The old one goes on for a cell, where it must not be seen either.
    Tween::Kill(*block.transform);
    Tween::Scale(*block.transform, {0, 0, 1}, SECONDS_TO_VANISH).Ease(EEase::LINEAR);
}
