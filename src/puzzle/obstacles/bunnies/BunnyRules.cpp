/*
 * Enters the bunny type in the block rules, with its abilities, target priority and stage word,
 * and pairs its controller with a test on the stage.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"
#include "puzzle/stage/StageData.h"

// The count is tested, not the list, which is empty under a random setting.
static bool HidesBunnies(const StageData& stage) { return stage.missionObjectData.bushBunnyData.bunnyCount > 0; }

namespace EBlockTypeUtil {

static const BlockRules bunnyRules{
    {BUSH_BUNNY,
     {IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, IsRemovableBySpecialBlock,
      IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock,
      CanChangeToSeaTile, IsMissionType, GetTargetPriority.Is(30)}},
    {BUSH_BUNNY,
     {GetStageWord.Is("bunny"), GetController.Is({ObstacleController::Make<BushBunnyController>, HidesBunnies})}},
};

}  // namespace EBlockTypeUtil
