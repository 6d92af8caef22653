#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules bunnyRules{
    {BUSH_BUNNY,
     {IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, IsRemovableBySpecialBlock,
      IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      CanChangeToSeaTile, IsMissionType, GetTargetPriority.Is(30)}},
    {BUSH_BUNNY, {GetStageWord.Is("bunny")}},
};

}  // namespace EBlockTypeUtil
