/*
 * States the traits of the baby blocks as data. Nothing here refers to the table by name, so it
 * takes effect through the construction of this static object.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// Mission id and primary type lead back to BABY_BLOCK_TOBBLE, which alone has the stage word and
// is valid in a delivery box.
static const BlockRules babyRules{
    {{BABY_BLOCK_TOBBLE, BABY_BLOCK_QUENBY},
     {IsBabyBlock, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsMatchableWithRainbow,
      IsRainbowMatchWithRandomBlock, IsRemovalbleByOneShot, IsToasterBreadTarget, CanChangeToSeaTile,
      HasCutionAnimation, HasSlideAnimation, IsMissionType, IsBlockFlyingToMissionUI, IsBlockHavingMaxCount,
      StaysInDark, GetMillisecondsOnGoal.Is(1000)}},
    {{BABY_BLOCK_TOBBLE, BABY_BLOCK_QUENBY},
     {GetTargetPriority.Is(20), ConvertMissionId.Is(BABY_BLOCK_TOBBLE), GetMoreFlightMilliseconds.Is(400),
      GetPrimaryTypeId.Is(BABY_BLOCK_TOBBLE)}},
    {BABY_BLOCK_TOBBLE, {IsValidDeliveryBoxItemType}},
    {BABY_BLOCK_TOBBLE, {GetStageWord.Is("baby")}},
    {{BABY_BLOCK_TOBBLE, BABY_BLOCK_QUENBY},
     {GetTemplate.Is({"BabyBlock", "Prefabs/Effects/InGame/MissionObjects/HVboxObject/BabyNooklingBlock"})}},
};

}  // namespace EBlockTypeUtil
