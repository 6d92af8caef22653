#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {{SPECIAL_MATCH_4_V, SPECIAL_MATCH_LT},
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsRemovableByChildBlock, IsTramRemovableBlockType,
      IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsJellyAttackableType, IsToasterBreadTarget,
      IsAttackableBoardTile, CanChangeToSeaTile, IsTensionable, HasCutionAnimation, IsMissionType,
      IsValidDeliveryBoxItemType}},
    {{SPECIAL_MATCH_5_V, SPECIAL_MATCH_7},
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, CanChangeToSeaTile, IsMissionType,
      IsValidDeliveryBoxItemType}},
    {{SPECIAL_MATCH_5_V, SPECIAL_MATCH_5_H}, {IsAttackableBoardTile}},
    {SPECIAL_RAINBOW,
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableByChildBlock, IsTramRemovableBlockType, IsJellyAttackableType, IsToasterBreadTarget,
      IsAttackableBoardTile, CanChangeToSeaTile, IsTensionable, HasCutionAnimation, IgnoreCutionAnimationInCreation,
      IsMissionType, IsValidDeliveryBoxItemType}},
    {{SPECIAL_TACO_V, SPECIAL_TACO_H},
     {IsReplaceable, IsSpecialEventBlock, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch,
      IsRemovalbleByOneShot, IsRemovableBySpecialBlock, IsRemovableByAxItem, IsRemovableByChildBlock,
      IsTramRemovableBlockType, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsJellyAttackableType,
      IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile}},
    {{SPECIAL_TACO_V, SPECIAL_TACO_H},
     {IsTensionable, HasCutionAnimation, IgnoreCutionAnimationInCreation, IsMissionType, IsValidDeliveryBoxItemType}},
    {{SPECIAL_DOUBLE_BOMB_LV_1, SPECIAL_DOUBLE_BOMB_LV_2},
     {IsReplaceable, IsSlidableBlock, IsGettingAttackByRainbowMatch, IsRemovableBySpecialBlock, IsRemovableByAxItem,
      IsTramRemovableBlockType, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsJellyAttackableType,
      IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, IsMissionType, IsValidDeliveryBoxItemType}},
    {SPECIAL_DOUBLE_BOMB_LV_1, {IsSlidableDelayedRemovingBlock, IsRemovalbleByOneShot}},
    {SPECIAL_DOUBLE_BOMB_LV_2, {IsSwappableType, IsBlockHavingLayer}},
    {{SPECIAL_POINT_ATTACKER, SPECIAL_POINT_ATTACKER_CHILD},
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, HasCutionAnimation,
      IsMissionType, IsValidDeliveryBoxItemType}},
    {SPECIAL_POINT_ATTACKER, {IsRemovableByChildBlock, IsJellyAttackableType}},
};

}  // namespace EBlockTypeUtil
