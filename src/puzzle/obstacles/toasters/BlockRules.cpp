/*
 * Gives the toaster its rules: it takes hits without being a removable type, and its mission id is
 * that of the BREAD_LV_1 floor tile, offset by TYPE_BOARD_TILE_DELTA.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/stage/MissionData.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {TOASTER,
     {IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsNotRemovableType,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      CanChangeToSeaTile, IsValidDeliveryBoxItemType, GetTargetPriority.Is(25),
      ConvertMissionId.Is(MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::BREAD_LV_1)}},
};

}  // namespace EBlockTypeUtil
