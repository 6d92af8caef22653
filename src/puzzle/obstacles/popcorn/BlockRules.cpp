/*
 * Sets the rules for popcorn and its machine. Popcorn slides, swaps and goes at one shot, whereas
 * the machine has IsNotRemovableType and IsBlockHavingLayer, so it stays on the board and can
 * count its hits. ConvertMissionId gives the machine the id of POPCORN, the type that carries
 * IsMissionType.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {POPCORN,
     {IsSlidableBlock, IsSwappableType, IsRemovableByAroundMatch, IsMatchableWithRainbow, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsCrossBlockTrackingTarget, IsAttackableByHoneyBeeBlock, IsPoppingBlockTarget, IsToasterBreadTarget,
      IsAbleToBeLockedByShield, IsMissionType, IsBlockHavingMaxCount, IsValidDeliveryBoxItemType}},
    {POPCORN, {GetTargetPriority.Is(25), GetSplashWeight.Is(10), GetShieldPriority.Is(1)}},
    {POPCORN_MACHINE,
     {IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsNotRemovableType,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsValidDeliveryBoxItemType, GetTargetPriority.Is(25), GetSplashWeight.Is(10), ConvertMissionId.Is(POPCORN)}},
};

}  // namespace EBlockTypeUtil
