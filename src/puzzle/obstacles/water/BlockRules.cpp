#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {SEAL,
     {IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, CanChangeToSeaTile, IsMissionType, IsLazyMissionType,
      IsValidDeliveryBoxItemType, GetMillisecondsUntilCounted.Is(1500)}},
};

}  // namespace EBlockTypeUtil
