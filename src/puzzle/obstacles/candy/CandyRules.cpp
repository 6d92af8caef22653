/*
 * Sets the traits of both candy levels. What they share comes first, then what separates them: a
 * match beside the jar removes CANDY_LV_1, but makes CANDY_LV_2 merely show tension.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// CANDY_LV_2 has itself as its lowest layer, so a plan doesn't count on a second hit for the jar
// beneath the bag.
static const BlockRules candyRules{
    {{CANDY_LV_1, CANDY_LV_2},
     {IsCandyBlock, IsBlockHavingLayer, IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, CanChangeToSeaTile, IsValidDeliveryBoxItemType,
      GetOwnName.Is("CandyBlock")}},
    {{CANDY_LV_1, CANDY_LV_2},
     {IsLevelOf(CANDY_LV_1), IsCountedWithItsLevels, GetTargetPriority.Is(30), GetSplashWeight.Is(10)}},
    {CANDY_LV_1,
     {IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, IsFlickeringMissionBlock,
      IsBlockToChangeLayerByNumberKey}},
    {CANDY_LV_2, {TensionRequiredOnAroundMatch, HoldsBackSea, GetLowestLayer.Is(CANDY_LV_2)}},  // one hit is planned
    {{CANDY_LV_1, CANDY_LV_2},
     {GetStageWord.Is("candy"),
      GetTemplate.Is({"CandyBlock", "Prefabs/Effects/InGame/MissionObjects/CandyObject/CandyBlockObject"}),
      GetPreparedEffect.Is({EInGameEffect::CANDY_BLOCK_EXPLOSION, 5})}},
};

}  // namespace EBlockTypeUtil
