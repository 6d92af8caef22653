/*
 * Gives the honey levels and the bee their answers to the questions that the game asks about block
 * types, each entry pairing a type or a range of types with its rules.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// The one-shot rule stands apart from the range because only level 1 goes with a single hit; the
// higher levels lose one level at a time. The bee has that rule too, but not
// IsRemovableByAroundMatch, which the honey has.
static const BlockRules honeyRules{
    {{HONEY_LV_1, HONEY_LV_3},
     {IsHoneyBlock, IsSlidableBlock, IsSwappableType, IsSliadableBlockHavingLayer, IsRemovableByAroundMatch,
      IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsRemovableBySpecialBlock, IsRemovableByAxItem,
      IsAttackableByCrossBlock, IsCrossBlockTrackingTarget, IsAttackableByHoneyBeeBlock, IsToasterBreadTarget,
      IsAbleToBeLockedByShield, IsMissionType, IsBlockHavingMaxCount, IsValidDeliveryBoxItemType}},
    {{HONEY_LV_1, HONEY_LV_3},
     {IsLevelOf(HONEY_LV_1), IsCountedWithItsLevels, GetTargetPriority.Is(25), GetMaxBlockTarget.Is(HONEY_LV_3)}},
    {HONEY_LV_1, {IsRemovalbleByOneShot, IsBlockToChangeLayerByNumberKey}},
    {HONEY_BEE,
     {IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, IsRemovableBySpecialBlock,
      IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsPoppingBlockTarget, IsToasterBreadTarget, CanChangeToSeaTile}},
    {{HONEY_LV_1, HONEY_LV_3},
     {GetStageWord.Is("honey"),
      GetTemplate.Is({"HoneyBlock", "Prefabs/Effects/InGame/MissionObjects/HoneyObject/HoneyBlock"})}},
    {HONEY_BEE, {GetTemplate.Is({"HoneyBeeBlock", "Prefabs/Effects/InGame/MissionObjects/HoneyObject/HoneyBeeBlock"})}},
};

}  // namespace EBlockTypeUtil
