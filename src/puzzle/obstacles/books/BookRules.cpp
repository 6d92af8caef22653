/*
 * States the traits of books and their papers as data. BOOK_LV_1 is the open book and BOOK_LV_2
 * the closed one, so a hit leads down a level. Both share a stage word and a template, which lets
 * one object change from one to the other by its type alone.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/stage/MissionObjectData.h"
#include "puzzle/stage/StageTextCell.h"

namespace EBlockTypeUtil {

// The traits for being hit belong to the closed book and to the paper, not to the open book. The
// skeleton depth stands under BOOK_LV_1 only, so BookBlock asks for it with that type even while
// closed.
static const BlockRules bookRules{
    {{BOOK_LV_1, BOOK_LV_2}, {IsBookBlock, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsToasterBreadTarget}},
    {{BOOK_LV_1, BOOK_LV_2}, {IsLevelOf(BOOK_LV_1), IsCountedWithItsLevels}},
    {BOOK_LV_1,
     {TensionRequiredOnAroundMatch, IsRemovalbleByOneShot, IsChildBlockRemovedByParent, IsMultiTileObject,
      IsMissionType, IsBlockFlyingToMissionUI, GetTargetPriority.Is(35), GetSkeletonBlockZPos.Is(-10),
      GetMoreFlightMilliseconds.Is(1000)}},
    {BOOK_LV_2,
     {IsRemovableByAroundMatch, IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsAbleToBeLockedByShield, IsValidDeliveryBoxItemType, GetTargetPriority.Is(15)}},
    {BOOK_PAPER,
     {IsSlidableBlock, IsSwappableType, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsCrossBlockTrackingTarget,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, IsAbleToBeLockedByShield, GetTargetPriority.Is(35),
      GetSkeletonBlockZPos.Is(-11), GetRelatedMissionId.Is(BOOK_LV_1)}},
    {{BOOK_LV_1, BOOK_LV_2},
     {GetStageWord.Is({"book", StageTextCell::AddTo<&MissionObjectData::bookDatas>}),
      GetTemplate.Is({"BookBlock", "Prefabs/Effects/InGame/MissionObjects/BookObject/BookBlock"})}},
    {BOOK_PAPER,
     {GetStageWord.Is("paper"),
      GetTemplate.Is({"BookPaperBlock", "Prefabs/Effects/InGame/MissionObjects/BookObject/BookPaperBlock"})}},
};

}  // namespace EBlockTypeUtil
