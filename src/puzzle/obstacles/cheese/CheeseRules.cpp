/*
 * Sets the traits of the cheese tubs and of the balls they hold. Both tub levels count for the
 * goal as CHEESE_BALL, and the ball itself is what flies to the goal panel. The ball can be
 * matched with a rainbow and removed by the tram as an ordinary target; the tub lacks both traits
 * and handles a tram hit in its own GetAttacked.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/cheese/CheeseBallController.h"

namespace EBlockTypeUtil {

// The controller is named for tubs and for balls, since the code of both asks for it. A blast
// removes a CHEESE_BALL_MACHINE_LV_2 at once, lid and all, whereas other hits take the lid first.
static const BlockRules cheeseRules{
    {{CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_2},
     {IsSlidableBlock, IsSwappableType, ModifyZPosMovingEachTile, IsRemovableByAroundMatch,
      IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsRemovableBySpecialBlock, IsRemovableByAxItem,
      IsAttackableByCrossBlock, IsCrossBlockTrackingTarget, IsAttackableByHoneyBeeBlock, IsToasterBreadTarget}},
    {{CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_2},
     {IsLevelOf(CHEESE_BALL_MACHINE_LV_1), ConvertMissionId.Is(CHEESE_BALL), GetTargetPriority.Is(15),
      GetSplashWeight.Is(10)}},
    {CHEESE_BALL_MACHINE_LV_1, {IsRemovalbleByOneShot, IsBlockToChangeLayerByNumberKey}},
    {CHEESE_BALL_MACHINE_LV_2, {IsValidDeliveryBoxItemType, IsRemovedAtOnceByBlast}},
    {CHEESE_BALL,
     {IsSlidableBlock, IsSwappableType, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsMatchableWithRainbow,
      IsRemovalbleByOneShot, IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType,
      IsAttackableByCrossBlock, IsCrossBlockTrackingTarget, IsAttackableByHoneyBeeBlock, IsToasterBreadTarget,
      IsAbleToBeLockedByShield, IsMissionType, IsBlockFlyingToMissionUI, IsBlockHavingMaxCount,
      IsValidDeliveryBoxItemType, GetMaxBlockTarget.Is(CHEESE_BALL_MACHINE_LV_2)}},
    {CHEESE_BALL,
     {GetTargetPriority.Is(20), GetSplashWeight.Is(10), GetShieldPriority.Is(1), GetMoreFlightMilliseconds.Is(400)}},
    {{CHEESE_BALL_MACHINE_LV_1, CHEESE_BALL_MACHINE_LV_2},
     {GetStageWord.Is("cheese"),
      GetTemplate.Is({"CheeseBallMachine", "Prefabs/Effects/InGame/MissionObjects/CheeseBallObject/CheeseBallMachine"}),
      GetController.Is(ObstacleController::Make<CheeseBallController>)}},
    {CHEESE_BALL,
     {GetStageWord.Is("cheeseball"),
      GetTemplate.Is({"CheeseBallBlock", "Prefabs/Effects/InGame/MissionObjects/CheeseBallObject/CheeseBallBlock"}),
      GetController.Is(ObstacleController::Make<CheeseBallController>)}},
};

}  // namespace EBlockTypeUtil
