#include "puzzle/blocks/BlockRules.h"

namespace EBlockTypeUtil {

static const BlockRules quillonRules{
    {SPECIAL_QUILLON,
     {IsReplaceable, IsSlidableBlock, IsSwappableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsToasterBreadTarget, IsAttackableBoardTile, CanChangeToSeaTile, IsMissionType, IsValidDeliveryBoxItemType}},
    {SPECIAL_QUILLON,
     {GetTemplate.Is({"QuillonBlock", "Prefabs/Effects/InGame/MissionObjects/QuillonObject/QuillonBlock", 2})}},
};

}  // namespace EBlockTypeUtil
