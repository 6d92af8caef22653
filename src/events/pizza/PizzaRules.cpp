/*
 * Gives the two pizza block types their rules. The first entry holds the traits that both share,
 * the second adds IsRemovableByChildBlock for SPECIAL_PIZZA alone, and the last two give each type
 * a template of its own, so a shared trait belongs in the first.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules pizzaRules{
    {{SPECIAL_PIZZA, SPECIAL_PIZZA_PIECE},
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, HasCutionAnimation,
      IsMissionType, IsValidDeliveryBoxItemType}},
    {SPECIAL_PIZZA, {IsRemovableByChildBlock}},
    {SPECIAL_PIZZA, {GetTemplate.Is({"PizzaBlock", "Prefabs/Effects/InGame/MissionObjects/PizzaDron/PizzaBlock", 4})}},
    {SPECIAL_PIZZA_PIECE,
     {GetTemplate.Is({"PointAttackChildBlock", "Prefabs/Effects/InGame/MissionObjects/PizzaDron/PizzaBlockChild", 8})}},
};

}  // namespace EBlockTypeUtil
