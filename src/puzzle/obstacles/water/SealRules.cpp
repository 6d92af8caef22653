/*
 * Registers what a seal block allows, its stage word and its prefab.
 */
#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

// The 1500 milliseconds equal the 0.5 seconds before the dive plus the 1 second it lasts in
// SealSeaController.
static const BlockRules sealRules{
    {SEAL,
     {IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, CanChangeToSeaTile, IsMissionType, IsLazyMissionType,
      IsValidDeliveryBoxItemType, GetMillisecondsUntilCounted.Is(1500), StaysInDark}},
    {SEAL,
     {GetStageWord.Is("seal"),
      GetTemplate.Is({"SealBlock", "Prefabs/Effects/InGame/MissionObjects/SealObject/SealBlockObject"})}},
};

}  // namespace EBlockTypeUtil
