/*
 * Lists the rules of the two box families as data, keyed by block type. Each row pairs one type,
 * or a first and a last type, with the properties that hold for it. The families differ mainly in
 * movement, since only the ice box rows carry the sliding and swapping properties. The
 * GetStageWord entries tie a word of the stage text to the list in MissionObjectData that takes
 * the box's record.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/stage/MissionObjectData.h"
#include "puzzle/stage/StageTextCell.h"

namespace EBlockTypeUtil {

// One type can fall under several rows: DELIVERY_BOX_LV_1 is named by three ranges and by a row of
// its own, DELIVERY_BOX_LV_3 by the ranges alone. A further level would need all three ranges of
// its family widened.
static const BlockRules boxRules{
    {{DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3},
     {IsDeliveryBox, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsPoppingBlockTarget, IsToasterBreadTarget, IsAbleToBeLockedByShield, IsOverSizeBlock,
      GetOwnName.Is("DeliveryBox")}},
    {{DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3},
     {IsLevelOf(DELIVERY_BOX_LV_1), IsCountedWithItsLevels, GetTargetPriority.Is(30), GetSplashWeight.Is(10),
      GetShieldPriority.Is(2)}},
    {DELIVERY_BOX_LV_1, {IsRemovalbleByOneShot, IsBlockToChangeLayerByNumberKey}},
    {{ICE_BOX_LV_1, ICE_BOX_LV_3},
     {IsIceBox, IsSlidableBlock, IsSwappableType, IsSliadableBlockHavingLayer, IsRemovableByAroundMatch,
      IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsRemovableBySpecialBlock, IsRemovableByAxItem,
      IsAttackableByCrossBlock, IsCrossBlockTrackingTarget, IsAttackableByHoneyBeeBlock, IsToasterBreadTarget,
      IsAbleToBeLockedByShield}},
    {{ICE_BOX_LV_1, ICE_BOX_LV_3},
     {IsLevelOf(ICE_BOX_LV_1), IsCountedWithItsLevels, GetTargetPriority.Is(30), GetSplashWeight.Is(10),
      GetShieldPriority.Is(2)}},
    {ICE_BOX_LV_1, {IsRemovalbleByOneShot, IsBlockToChangeLayerByNumberKey}},
    {{DELIVERY_BOX_LV_1, DELIVERY_BOX_LV_3},
     {GetStageWord.Is({"box", StageTextCell::AddTo<&MissionObjectData::deliveryBoxDatas>}),
      GetTemplate.Is({"DeliveryBox", "Prefabs/Effects/InGame/MissionObjects/DeliveryBox/DeliveryBoxBlock", 10})}},
    {{ICE_BOX_LV_1, ICE_BOX_LV_3},
     {GetStageWord.Is({"icebox", StageTextCell::AddTo<&MissionObjectData::iceBoxDatas>}),
      GetTemplate.Is({"IceBox", "Prefabs/Effects/InGame/MissionObjects/IceBoxObject/IceBoxBlock", 10}),
      GetPreparedEffect.Is({EInGameEffect::ICE_BOX_BLOCK_EXPLOSION, 5})}},
};

}  // namespace EBlockTypeUtil
