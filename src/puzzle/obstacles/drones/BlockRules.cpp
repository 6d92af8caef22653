/*
 * Gives the drone types their shared rules, with DRONE_1 as their primary type.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {{DRONE_1, DRONE_7},
     {IsDroneBlock, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, CanChangeToSeaTile,
      GetPrimaryTypeId.Is(DRONE_1)}},
};

}  // namespace EBlockTypeUtil
