/*
 * Gives the two summoned block types the rules they share on the board, and each its own template
 * name and prefab.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// A type added to the first list gets all the shared rules at once, but still needs a GetTemplate
// entry of its own.
static const BlockRules summonedRules{
    {{SPECIAL_ZUDAVU, SPECIAL_SKUNK},
     {IsReplaceable, IsSpecialItemBlock, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch,
      IsRemovalbleByOneShot, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, IsMissionType,
      IsValidDeliveryBoxItemType}},
    {SPECIAL_ZUDAVU, {GetTemplate.Is({"ZudavuBlock", "Prefabs/Effects/InGame/Blocks/FX1_itemzudavu1/ZudavuBlock"})}},
    {SPECIAL_SKUNK, {GetTemplate.Is({"SkunkBlock", "Prefabs/Effects/InGame/Blocks/FX1_itemskunk1/SkunkBlock"})}},
};

}  // namespace EBlockTypeUtil
