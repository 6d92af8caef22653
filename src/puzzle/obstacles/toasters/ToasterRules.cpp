/*
 * Ties the toaster to the block rules: the hits that reach it, its mission id, and the stage word,
 * prefab and controller that belong to it. AddToaster runs for that word and completes the record
 * that was read from the stage data.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/toasters/ToasterController.h"
#include "puzzle/stage/MissionData.h"
#include "puzzle/stage/MissionObjectData.h"
#include "puzzle/stage/StageTextCell.h"

static void AddToaster(MissionObjectData& records, const Json& json) {
    StageTextCell::AddTo<&MissionObjectData::toasterDatas>(records, json);
    int& count = records.toasterDatas.back().breadCount;
    // back() relies on AddTo having just appended this toaster's record. A count of 0 or -1
    // becomes 2, while 3 stays 3.
    if (count < 1) count = ToasterController::DEFAULT_BREAD_COUNT;
}

namespace EBlockTypeUtil {

static const BlockRules toasterRules{
    {TOASTER,
     {IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsNotRemovableType,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      CanChangeToSeaTile, IsValidDeliveryBoxItemType, GetTargetPriority.Is(25),
      ConvertMissionId.Is(MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::BREAD_LV_1)}},
    {TOASTER,
     {GetStageWord.Is({"toaster", AddToaster}),
      GetTemplate.Is({"ToasterBlock", "Prefabs/Effects/InGame/MissionObjects/ToasterObject/ToasterBlock"}),
      GetController.Is(ObstacleController::Make<ToasterController>)}},
};

}  // namespace EBlockTypeUtil
