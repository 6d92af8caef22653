/*
 * Sets the traits of the bush types, each row pairing one type or a span of levels with what holds
 * for it.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// The levels split at three: BUSH_LV_1 to BUSH_LV_1 + 2 convert their mission id to BUSH_BUNNY,
// while BUSH_LV_1 + 3 and BUSH_LV_5 are removable by the tram.
static const BlockRules bushRules{
    {{BUSH_LV_1, BUSH_LV_5},
     {IsBushBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsPoppingBlockTarget, IsToasterBreadTarget, IsAbleToBeLockedByShield}},
    {{BUSH_LV_1, BUSH_LV_5}, {GetTargetPriority.Is(30), GetSplashWeight.Is(10)}},
    {{BUSH_LV_1, BUSH_LV_1 + 2},
     {IsLevelOf(BUSH_LV_1), ConvertMissionId.Is(BUSH_BUNNY), IsCountedWithItsLevels, GetShieldPriority.Is(2)}},
    {{BUSH_LV_1 + 3, BUSH_LV_5}, {GetLowestLayer.Is(BUSH_LV_1), IsTramRemovableBlockType}},
    {BUSH_LV_1, {IsRemovalbleByOneShot, IsBlockToChangeLayerByNumberKey}},
    {{BUSH_LV_1, BUSH_LV_5},
     {GetStageWord.Is("bush"),
      GetTemplate.Is({"BushBlock", "Prefabs/Effects/InGame/MissionObjects/BushObject/BushBlockObject"})}},
};

}  // namespace EBlockTypeUtil
