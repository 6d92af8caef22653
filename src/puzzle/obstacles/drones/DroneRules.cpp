/*
 * A static table that ties the drone block types to their shared rules, to the stage word "drone"
 * and to the prefab of DroneObject.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules droneRules{
    {{DRONE_1, DRONE_7},
     {IsDroneBlock, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, CanChangeToSeaTile,
      GetPrimaryTypeId.Is(DRONE_1), LeavesByItself}},
    {DRONE_1, {GetStageWord.Is("drone")}},
    {{DRONE_1, DRONE_7},
     {GetTemplate.Is({"DroneObject", "Prefabs/Effects/InGame/MissionObjects/DroneObject/DroneObject"})}},
};

}  // namespace EBlockTypeUtil
