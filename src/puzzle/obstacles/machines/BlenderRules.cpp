/*
 * Describes the four blenders and their cup as a table of rules: which predicates hold for each
 * type, what the getters answer, and which stage word and template belong to it. The blenders also
 * name the controller that looks after them, while the cup has none.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/machines/BlenderController.h"

namespace EBlockTypeUtil {

// The block that a blender takes can't be worked out from its number: 1 takes NORMAL_1, but 2
// takes NORMAL_3, 3 takes NORMAL_4 and 4 takes NORMAL_6.
static const BlockRules blenderRules{
    {{BLENDER_1, BLENDER_4},
     {IsBlenderBlock, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, IsNotRemovableType, CanChangeToSeaTile,
      IsMissionType, IsValidDeliveryBoxItemType, LeavesByItself}},
    {{BLENDER_1, BLENDER_4}, {GetMoreFlightMilliseconds.Is(-100), GetPrimaryTypeId.Is(BLENDER_1)}},
    {BLENDER_1, {IsBlockToChangeLayerByNumberKey, GetBlenderTargetType.Is(NORMAL_1)}},
    {BLENDER_2, {GetBlenderTargetType.Is(NORMAL_3)}},
    {BLENDER_3, {GetBlenderTargetType.Is(NORMAL_4)}},
    {BLENDER_4, {GetBlenderTargetType.Is(NORMAL_6)}},
    {BLENDER_RESULT,
     {IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, IsRemovableBySpecialBlock,
      IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsPoppingBlockTarget, IsToasterBreadTarget, CanChangeToSeaTile, IsMissionType, IsLazyMissionType,
      IsBlockFlyingToMissionUI, GetMoreFlightMilliseconds.Is(-100), GetMillisecondsOnGoal.Is(400)}},
    {{BLENDER_1, BLENDER_4},
     {GetStageWord.Is("blender"),
      GetTemplate.Is({"BlenderBlock", "Prefabs/Effects/InGame/MissionObjects/BlenderObject/BlenderBlock"}),
      GetController.Is(ObstacleController::Make<BlenderController>)}},
    {BLENDER_RESULT,
     {GetStageWord.Is("juice"),
      GetTemplate.Is(
          {"BlenderResultBlock", "Prefabs/Effects/InGame/MissionObjects/BlenderObject/BlenderResultBlock"})}},
};

}  // namespace EBlockTypeUtil
