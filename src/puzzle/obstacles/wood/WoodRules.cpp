#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules woodRules{
    {{WOOD_LV_1, WOOD_LV_5},
     {IsWoodBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsPoppingBlockTarget, IsToasterBreadTarget, IsAbleToBeLockedByShield, IsMissionType, GetOwnName.Is("WoodBlock")}},
    {{WOOD_LV_1, WOOD_LV_5},
     {IsCountedWithItsLevels, GetTargetPriority.Is(30), GetSplashWeight.Is(10), GetShieldPriority.Is(2)}},
    {{WOOD_LV_1, WOOD_LV_1 + 2}, {IsLevelOf(WOOD_LV_1)}},
    {{WOOD_LV_1 + 3, WOOD_LV_5},
     {GetPrimaryTypeId.Is(WOOD_LV_1), GetLowestLayer.Is(WOOD_LV_1), IsTramRemovableBlockType}},
    {WOOD_LV_1, {IsRemovalbleByOneShot, IsFlickeringMissionBlock, IsBlockToChangeLayerByNumberKey}},
    {{WOOD_LV_1, WOOD_LV_5},
     {GetStageWord.Is("crate"),
      GetTemplate.Is({"WoodBlock", "Prefabs/Effects/InGame/MissionObjects/WoodObject/WoodBlockObject"})}},
};

}  // namespace EBlockTypeUtil
