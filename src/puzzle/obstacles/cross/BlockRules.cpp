/*
 * Lists, in one static object made as the program starts, the rules that hold for SPECIAL_CROSS.
 * The finder of targets asks for IsRemovalbleByOneShot and IsAttackableByCrossBlock, for instance.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {SPECIAL_CROSS,
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsRemovableByChildBlock, IsTramRemovableBlockType,
      IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsJellyAttackableType, IsToasterBreadTarget,
      IsAttackableBoardTile, CanChangeToSeaTile, IsTensionable, HasCutionAnimation, IsMissionType,
      IsValidDeliveryBoxItemType}},
};

}  // namespace EBlockTypeUtil
