/*
 * Sets the rules for the pigeon types: matches and special blocks can hit a boss, while a normal
 * pigeon answers them with tension. A pair of types stands for the range from the first to the
 * last.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/pigeons/PigeonBlockController.h"

namespace EBlockTypeUtil {

// LV_2 has no IsRemovalbleByOneShot, because its first hit has to turn it into LV_1. The whole
// range shares PIGEON_NORMAL as primary and base id, so code that goes by those ids sees one kind.
static const BlockRules pigeonRules{
    {{PIGEON_NORMAL, PIGEON_BOSS_LV_2},
     {IsGettingAttackByRainbowMatch, IsToasterBreadTarget, IsValidDeliveryBoxItemType,
      GetPrimaryTypeId.Is(PIGEON_NORMAL), GetTypeBaseId.Is(PIGEON_NORMAL)}},
    {{PIGEON_NORMAL, PIGEON_BOSS_LV_1}, {IsRemovalbleByOneShot}},
    {{PIGEON_BOSS_LV_1, PIGEON_BOSS_LV_2},
     {IsRemovableByAroundMatch, IsBlockHavingLayer, IsRemovableBySpecialBlock, IsRemovableByAxItem,
      IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsAbleToBeLockedByShield}},
    {{PIGEON_BOSS_LV_1, PIGEON_BOSS_LV_2},
     {GetTargetPriority.Is(50), GetSplashWeight.Is(-10), GetShieldPriority.Is(2), GetLowestLayer.Is(PIGEON_BOSS_LV_1)}},
    {PIGEON_NORMAL,
     {TensionRequiredOnAroundMatch, HasTensionBySpecialBlock, IsBlockToChangeLayerByNumberKey, StaysInDark}},
    {PIGEON_NORMAL, {GetStageWord.Is("pigeon")}},
    {{PIGEON_NORMAL, PIGEON_BOSS_LV_2},
     {GetTemplate.Is({"PigeonBlock", "Prefabs/Effects/InGame/MissionObjects/PigeonObject/PigeonObject"}),
      GetController.Is(ObstacleController::Make<PigeonBlockController>)}},
    {{PIGEON_BOSS_LV_1, PIGEON_BOSS_LV_2}, {GetStageWord.Is("boss")}},
};

}  // namespace EBlockTypeUtil
