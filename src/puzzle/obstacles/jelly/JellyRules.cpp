/*
 * Lists in one table what holds for the two levels of jelly, from the ways they can be hit to the
 * controller that runs them.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/jelly/JellyBlockController.h"

namespace EBlockTypeUtil {

// A type gathers the entries of each row that names it: JELLY_LV_1 shares three rows with
// JELLY_LV_2 and alone has IsRemovalbleByOneShot.
static const BlockRules jellyRules{
    {{JELLY_LV_1, JELLY_LV_2},
     {IsJellyBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsToasterBreadTarget, IsMissionType, IsValidDeliveryBoxItemType}},
    {{JELLY_LV_1, JELLY_LV_2}, {IsLevelOf(JELLY_LV_1), GetTargetPriority.Is(40), GetSplashWeight.Is(10)}},
    {JELLY_LV_2, {ConvertMissionId.Is(JELLY_LV_2)}},
    {JELLY_LV_1, {IsRemovalbleByOneShot, IsFlickeringMissionBlock, IsBlockToChangeLayerByNumberKey}},
    {{JELLY_LV_1, JELLY_LV_2},
     {GetStageWord.Is("jelly"),
      GetTemplate.Is({"JellyBlock", "Prefabs/Effects/InGame/MissionObjects/JellyObject/JellyBlock"}),
      GetController.Is(ObstacleController::Make<JellyBlockController>)}},
};

}  // namespace EBlockTypeUtil
