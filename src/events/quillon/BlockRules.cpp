/*
 * Lists the predicates on block types that hold for SPECIAL_QUILLON, given to BlockRules during
 * static initialisation.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {SPECIAL_QUILLON,
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, IsMissionType, IsValidDeliveryBoxItemType}},
};

}  // namespace EBlockTypeUtil
