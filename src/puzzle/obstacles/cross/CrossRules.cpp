/*
 * Sets the rules of SPECIAL_CROSS: how it can be moved, hit and counted, and how it is named and
 * built.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// The type has two entries: the first switches on plain yes-or-no rules, the second gives values
// through Is.
static const BlockRules crossRules{
    {SPECIAL_CROSS,
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsRemovableByChildBlock, IsTramRemovableBlockType,
      IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsJellyAttackableType, IsToasterBreadTarget,
      IsAttackableBoardTile, CanChangeToSeaTile, IsTensionable, HasCutionAnimation, IsMissionType,
      IsValidDeliveryBoxItemType}},
    {SPECIAL_CROSS,
     {GetStageWord.Is("cross"),
      GetTemplate.Is({"CrossBlock", "Prefabs/Effects/InGame/Blocks/FX1_blockcross1/CrossBlock", 4})}},
};

}  // namespace EBlockTypeUtil
