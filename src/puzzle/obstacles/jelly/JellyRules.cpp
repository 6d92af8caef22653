#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules jellyRules{
    {{JELLY_LV_1, JELLY_LV_2},
     {IsJellyBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsToasterBreadTarget, IsMissionType, IsValidDeliveryBoxItemType}},
    {{JELLY_LV_1, JELLY_LV_2},
     {GetTargetPriority.Is(40), GetSplashWeight.Is(10), GetPrimaryTypeId.Is(JELLY_LV_1), GetTypeBaseId.Is(JELLY_LV_1),
      GetLowestLayer.Is(JELLY_LV_1)}},
    {JELLY_LV_1, {IsRemovalbleByOneShot, IsFlickeringMissionBlock, IsBlockToChangeLayerByNumberKey}},
    {{JELLY_LV_1, JELLY_LV_2},
     {GetStageWord.Is("jelly"),
      GetTemplate.Is({"JellyBlock", "Prefabs/Effects/InGame/MissionObjects/JellyObject/JellyBlock"})}},
};

}  // namespace EBlockTypeUtil
