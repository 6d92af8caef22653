/*
 * Lists, in a table built during static initialization, which block rules hold for SPECIAL_CLEANER
 * and SPECIAL_CLEANER_BOMB, along with the stage word and template of the first.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// The two differ on purpose-bearing entries: only the bomb has the rules for removal by special
// blocks and the ax item and for attacks by cross and honey bee blocks, only the cleaner has
// IsSpecialItemBlock and StaysInDark.
static const BlockRules cleanerRules{
    {SPECIAL_CLEANER,
     {IsReplaceable, IsSpecialItemBlock, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch,
      IsRemovalbleByOneShot, IsTramRemovableBlockType, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile,
      IsMissionType, IsValidDeliveryBoxItemType, StaysInDark}},
    {SPECIAL_CLEANER_BOMB,
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, IsMissionType,
      IsValidDeliveryBoxItemType}},
    {SPECIAL_CLEANER,
     {GetStageWord.Is("cleaner"),
      GetTemplate.Is({"SpecialBlock", "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/CleanerBlock", 4})}},
};

}  // namespace EBlockTypeUtil
