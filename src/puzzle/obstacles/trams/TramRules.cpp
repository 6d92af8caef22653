/*
 * Ties the tram block type to its rules: the first entry lists what can hit it and how it counts
 * as a target, the second names its stage word, its prefab and the TramController that runs it.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/trams/TramController.h"

namespace EBlockTypeUtil {

static const BlockRules tramRules{
    {TRAM,
     {IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsRemovableBySpecialBlock,
      IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsToasterBreadTarget,
      CanChangeToSeaTile, IsMissionType, GetTargetPriority.Is(25)}},
    {TRAM,
     {GetStageWord.Is("tram"),
      GetTemplate.Is({"TramBlock", "Prefabs/Effects/InGame/MissionObjects/TramObject/TramBlock"}),
      GetController.Is(ObstacleController::Make<TramController>)}},
};

}  // namespace EBlockTypeUtil
