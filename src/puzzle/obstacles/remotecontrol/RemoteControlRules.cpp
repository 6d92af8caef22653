/*
 * Gives the senders and receivers of the remote controls their rules. The ranges of the rows
 * overlap, so a type collects its rules from several of them. The controller stands in the sender
 * row alone, although receivers use it too.
 */
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/obstacles/remotecontrol/RCBlockController.h"
#include "puzzle/stage/StageData.h"

// Stands beside the maker in the controller row as its condition on the stage. Both blocks ask for
// the controller in InitData and log an error if there is none.
static bool HasRemoteControls(const StageData& stage) { return stage.HasRemoteCtrl(); }

namespace EBlockTypeUtil {

// Matches next to them reach senders but not receivers. Receivers 1 to 3 share a type base, while
// 4 to 7 can change to a sea tile.
static const BlockRules remoteControlRules{
    {{RC_SENDER_1, RC_SENDER_3},
     {IsRCSenderBlock, IsRemovableByAroundMatch, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsNotRemovableType,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsValidDeliveryBoxItemType, HoldsBackSea}},
    {{RC_SENDER_1, RC_SENDER_3}, {GetPrimaryTypeId.Is(RC_SENDER_1), GetTypeBaseId.Is(RC_SENDER_1)}},
    {RC_SENDER_1, {IsBlockToChangeLayerByNumberKey}},
    {{RC_RECEIVER_1, RC_RECEIVER_7},
     {IsRCReceiverBlock, IsGettingAttackByRainbowMatch, IsBlockHavingLayer, IsNotRemovableType,
      IsTramRemovableBlockType, IsAttackableByCrossBlock, GetPrimaryTypeId.Is(RC_RECEIVER_1), HoldsBackSea}},
    {{RC_RECEIVER_1 + 3, RC_RECEIVER_7}, {CanChangeToSeaTile}},
    {{RC_RECEIVER_1, RC_RECEIVER_1 + 2}, {GetTypeBaseId.Is(RC_RECEIVER_1)}},
    {RC_RECEIVER_1, {IsBlockToChangeLayerByNumberKey}},
    {{RC_SENDER_1, RC_SENDER_3},
     {GetStageWord.Is("remote"),
      GetTemplate.Is({"RCSenderBlock", "Prefabs/Effects/InGame/MissionObjects/RemoteCtrlObject/RCSenderBlock"}),
      GetController.Is({ObstacleController::Make<RCBlockController>, HasRemoteControls})}},
    {{RC_RECEIVER_1, RC_RECEIVER_7},
     {GetStageWord.Is("shark"),
      GetTemplate.Is({"RCReceiverBlock", "Prefabs/Effects/InGame/MissionObjects/RemoteCtrlObject/RCReceiverBlock"}),
      GetPreparedEffect.Is({EInGameEffect::RC_RECEIVER_EXPLOSION, 5})}},
};

}  // namespace EBlockTypeUtil
