/*
 * Lists the rules that hold for a tram car, among them the hits that reach it and its target
 * priority.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules rules{
    {TRAM,
     {IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsRemovableBySpecialBlock,
      IsRemovableByAxItem, IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsToasterBreadTarget,
      CanChangeToSeaTile, IsMissionType, GetTargetPriority.Is(25)}},
};

}  // namespace EBlockTypeUtil
