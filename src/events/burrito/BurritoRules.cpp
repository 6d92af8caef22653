#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules burritoRules{
    {SPECIAL_BURRITO,
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile,
      IsTensionable, IsMissionType, IsValidDeliveryBoxItemType}},
    {SPECIAL_BURRITO,
     {GetTemplate.Is({"BurritoBlock", "Prefabs/Effects/InGame/MissionObjects/BurritoObject/BurritoBlock", 2})}},
};

}  // namespace EBlockTypeUtil
