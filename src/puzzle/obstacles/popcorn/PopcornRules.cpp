/*
 * Gives the two popcorn block types, the piece and the machine that throws it, their rules. A row
 * pairs a type with the predicates that hold for it, the numbers it answers with, or the stage
 * word, template and controller behind it. Both types name PopcornController, and the machine's
 * mission id is converted to that of the piece.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/popcorn/PopcornController.h"
#include "puzzle/stage/MissionObjectData.h"
#include "puzzle/stage/StageTextCell.h"

namespace EBlockTypeUtil {

// The piece slides, swaps and can be a mission type of its own. The machine has none of these and
// is marked IsNotRemovableType, though the same kinds of hits reach it.
static const BlockRules popcornRules{
    {POPCORN,
     {IsSlidableBlock, IsSwappableType, IsRemovableByAroundMatch, IsMatchableWithRainbow, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsCrossBlockTrackingTarget, IsAttackableByHoneyBeeBlock, IsPoppingBlockTarget, IsToasterBreadTarget,
      IsAbleToBeLockedByShield, IsMissionType, IsBlockHavingMaxCount, IsValidDeliveryBoxItemType}},
    {POPCORN, {GetTargetPriority.Is(25), GetSplashWeight.Is(10), GetShieldPriority.Is(1)}},
    {POPCORN_MACHINE,
     {IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsNotRemovableType,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      IsValidDeliveryBoxItemType, GetTargetPriority.Is(25), GetSplashWeight.Is(10), ConvertMissionId.Is(POPCORN)}},
    {POPCORN,
     {GetStageWord.Is("popped"),
      GetTemplate.Is({"PopcornBlock", "Prefabs/Effects/InGame/MissionObjects/PopcornObject/PopcornObject"}),
      GetController.Is(ObstacleController::Make<PopcornController>)}},
    {POPCORN_MACHINE,
     {GetStageWord.Is({"popcorn", StageTextCell::AddTo<&MissionObjectData::popcornMachineDatas>}),
      GetTemplate.Is({"PopcornMachineBlock", "Prefabs/Effects/InGame/MissionObjects/PopcornObject/PopcornMachine"}),
      GetController.Is(ObstacleController::Make<PopcornController>)}},
};

}  // namespace EBlockTypeUtil
