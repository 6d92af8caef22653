/*
 * States the traits of delivery boxes and ice boxes as data. The table is local to this file and
 * takes effect when it is constructed.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// Both kinds share their priorities and lead back to their own LV_1 for mission, primary type and
// base, so a box keeps its identity while its level changes. They differ in movement: ice boxes
// can slide and be swapped, delivery boxes cannot and are marked as oversized. Removal by one shot
// is given to LV_1 alone.
static const BlockRules rules{
    {{DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3},
     {IsDeliveryBox, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsPoppingBlockTarget, IsToasterBreadTarget, IsAbleToBeLockedByShield, IsOverSizeBlock}},
    {{DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3},
     {IsCountedWithItsLevels, GetTargetPriority.Is(30), GetSplashWeight.Is(10), GetShieldPriority.Is(2),
      ConvertMissionId.Is(DELIVERY_BOX_LV_1), GetPrimaryTypeId.Is(DELIVERY_BOX_LV_1),
      GetTypeBaseId.Is(DELIVERY_BOX_LV_1), GetLowestLayer.Is(DELIVERY_BOX_LV_1)}},
    {DELIVERY_BOX_LV_1, {IsRemovalbleByOneShot, IsBlockToChangeLayerByNumberKey}},
    {{ICE_BOX_LV_1, ICE_BOX_LV_3},
     {IsIceBox, IsSlidableBlock, IsSwappableType, IsSliadableBlockHavingLayer, IsRemovableByAroundMatch,
      IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsRemovableBySpecialBlock, IsRemovableByAxItem,
      IsAttackableByCrossBlock, IsCrossBlockTrackingTarget, IsAttackableByHoneyBeeBlock, IsToasterBreadTarget,
      IsAbleToBeLockedByShield}},
    {{ICE_BOX_LV_1, ICE_BOX_LV_3},
     {IsCountedWithItsLevels, GetTargetPriority.Is(30), GetSplashWeight.Is(10), GetShieldPriority.Is(2),
      ConvertMissionId.Is(ICE_BOX_LV_1), GetPrimaryTypeId.Is(ICE_BOX_LV_1), GetTypeBaseId.Is(ICE_BOX_LV_1),
      GetLowestLayer.Is(ICE_BOX_LV_1)}},
    {ICE_BOX_LV_1, {IsRemovalbleByOneShot, IsBlockToChangeLayerByNumberKey}},
};

}  // namespace EBlockTypeUtil
