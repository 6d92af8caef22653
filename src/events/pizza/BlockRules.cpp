/*
 * Sets which block rules hold for the two pizza types, through one static object: both share the
 * first list, and SPECIAL_PIZZA alone also gets IsRemovableByChildBlock.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {{SPECIAL_PIZZA, SPECIAL_PIZZA_PIECE},
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, HasCutionAnimation,
      IsMissionType, IsValidDeliveryBoxItemType}},
    {SPECIAL_PIZZA, {IsRemovableByChildBlock}},
};

}  // namespace EBlockTypeUtil
