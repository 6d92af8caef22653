/*
 * Gives both summoned booster blocks one common list of traits; constructing the static object is
 * all it takes, with no function to call.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {{SPECIAL_ZUDAVU, SPECIAL_SKUNK},
     {IsReplaceable, IsSpecialItemBlock, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch,
      IsRemovalbleByOneShot, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, IsMissionType,
      IsValidDeliveryBoxItemType}},
};

}  // namespace EBlockTypeUtil
