/*
 * Describes the open and the closed paint bucket as a table of rules, from what can hit them to
 * the stage word, template and controller that they share.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/paint/PaintBucketController.h"
#include "puzzle/stage/MissionData.h"

namespace EBlockTypeUtil {

// Level 1 is the open bucket and level 2 the closed one, so a hit counts downwards, and only the
// open one has IsRemovalbleByOneShot. The related mission is that of the paint, with the same id
// that PaintTileController::Paint updates for each new cell.
static const BlockRules paintRules{
    {{PAINT_BUCKET_LV_1, PAINT_BUCKET_LV_2},
     {IsPaintBucketBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsToasterBreadTarget, CanChangeToSeaTile, IsValidDeliveryBoxItemType}},
    {{PAINT_BUCKET_LV_1, PAINT_BUCKET_LV_2},
     {IsLevelOf(PAINT_BUCKET_LV_1), IsCountedWithItsLevels,
      GetRelatedMissionId.Is(MissionData::TYPE_BOARD_TILE_DELTA + EBoardTileType::PAINT)}},
    {PAINT_BUCKET_LV_1,
     {IsRemovalbleByOneShot, IsAttackableBoardTile, IsBlockToChangeLayerByNumberKey, GetTargetPriority.Is(11)}},
    {PAINT_BUCKET_LV_2, {ConvertMissionId.Is(PAINT_BUCKET_LV_2), GetTargetPriority.Is(10)}},
    {{PAINT_BUCKET_LV_1, PAINT_BUCKET_LV_2},
     {GetStageWord.Is("bucket"),
      GetTemplate.Is({"PaintBucketBlock", "Prefabs/Effects/InGame/MissionObjects/PaintBucket/PaintBucket"}),
      GetController.Is(ObstacleController::Make<PaintBucketController>)}},
};

}  // namespace EBlockTypeUtil
