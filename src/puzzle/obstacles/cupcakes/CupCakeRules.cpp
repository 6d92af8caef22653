/*
 * Sets the rules of the cupcake levels and of the covers that a risen cake puts on its neighbours.
 * What a level allows follows the hits in CupCakeBlock: the upper levels lose a layer, the lowest
 * is collected.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// Only CUP_CAKE_LV_1 goes in one shot and flies to the goal panel. Its 1800 milliseconds match the
// flight: 1 second before the jump plus 0.8 seconds in the air. The cover converts to the same
// goal and shares the cake's target priority of 15 and splash weight of 10, so a hit on either is
// worth the same.
static const BlockRules cupCakeRules{
    {{CUP_CAKE_LV_1, CUP_CAKE_LV_3},
     {IsCupCakeBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsToasterBreadTarget}},
    {{CUP_CAKE_LV_1, CUP_CAKE_LV_3},
     {IsLevelOf(CUP_CAKE_LV_1), IsCountedWithItsLevels, GetTargetPriority.Is(15), GetSplashWeight.Is(10)}},
    {{CUP_CAKE_LV_2, CUP_CAKE_LV_3}, {IsAbleToBeLockedByShield, GetShieldPriority.Is(2)}},
    {CUP_CAKE_LV_1,
     {IsRemovalbleByOneShot, IsCrossBlockTrackingTarget, IsMissionType, IsBlockFlyingToMissionUI,
      GetMillisecondsUntilCounted.Is(1800)}},
    {CUP_CAKE_LV_3, {IsValidDeliveryBoxItemType}},
    {CUP_CAKE_COVER,
     {IsCupCakeBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsChildBlockRemovedByParent, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, GetTargetPriority.Is(15), GetSplashWeight.Is(10),
      ConvertMissionId.Is(CUP_CAKE_LV_1)}},
    {{CUP_CAKE_LV_1, CUP_CAKE_LV_3},
     {GetStageWord.Is("cupcake"),
      GetTemplate.Is({"CupCakeBlock", "Prefabs/Effects/InGame/MissionObjects/CupCakeObject/CupCakeBlock"}),
      GetPreparedEffect.Is({EInGameEffect::CUP_CAKE_BLOCK_EXPLOSION, 2})}},
};

}  // namespace EBlockTypeUtil
