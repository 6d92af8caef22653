// The ax: arming it, and its hits.
#include "core/GameConfig.h"
#include "data/PTEnums.h"
#include "data/statics/Setting.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/shuffle/InGameBlockShuffler.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "server/Server.h"
#include "stage/InGameController.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameDimmedLayer.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/effects/InGameItemEffector.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tutorials/InGameTutoManager.h"

bool InGameItemManager::ActivateItem(int itemId) {
    if (!GameConfig::INGAME_MAP_EDITOR) {
        if (!_effector || _isDisplaying || !_itemUsable || _effector->IsAxItemActive()) return false;
        const InGameController& stage = InGameController::Instance();
        if (!stage.TurnCounter()->HasRemainTurnOrTime() || stage.BlockShuffler()->IsShuffling()) return false;
        if (BlockStableJudgeManager::it().CheckStable(true) != EBlockStableJudgeResult::STABLE) return false;
        if (_activeItem >= 0) {
            CancelClickPangEffect();
            LayerManager::it().EffectLayer()->StartHint();
            return false;
        }
        LayerManager::it().InGameUI()->InGameDimmedLayer()->ShowClickPangDimmedLayer();
    }
    _activeItem = itemId;
    return true;
}

void InGameItemManager::CancelClickPangEffect() {
    DeactiveItem();
    const Ref<InGameUI>& display = LayerManager::it().InGameUI();
    if (!display) return;
    display->InGameDimmedLayer()->Close();
    display->UnselectAxButton();
}

// A block that covers several cells answers for all of them. What locks a cell takes the hit in the block's place. In a
// bend of its rails, no hit reaches a car.
bool InGameItemManager::CheckRemovableByRemoveAtItem(int cell) {
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    const int tile = LayerManager::it().BoardLayer()->GetTypeAt(cell);
    if (obstacles.HasTramTunnelAt(cell) || EBoardTileTypeUtil::IsTramIntersectionTile(tile)) return false;
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const bool isLocked = obstacles.HasLockingBlockObstacleAt(cell);
    if (!EBlockTypeUtil::IsRemovableByAxItem(blocks.GetBlockTypeAtOrMovingTo(cell))) return false;
    const auto part = Cast<EmptyChildBlock>(blocks.GetBlockAtOrMovingTo(cell));
    const Ref<Block> whole = part ? blocks.GetBlockAt(part->ParentIndex()) : blocks.GetBlockAtOrMovingTo(cell);
    if (part && (!whole || !EBlockTypeUtil::IsRemovableByAxItem(whole->Type()))) return false;
    return isLocked || !whole || whole->ReactsToHit();
}

bool InGameItemManager::CheckRemovableByItem(int cell) const {
    return _activeItem != PTEnums::INGAME_AX || CheckRemovableByRemoveAtItem(cell);
}

void InGameItemManager::UseActiveItem(int itemId, int cell) {
    if (!CheckRemovableByItem(cell)) return;
    BlockStableJudgeManager::it().Look();
    UseItem(itemId);
    DisplayAxItem(cell, GetAxCount(), false);
    InGameTutoManager::it().SetStatus(EIngameTutoStatus::ITEM_REMOVE_AT_USED);  // its lesson makes room for the show
    InGameController::Instance().Touch()->ClearTouch();
}

int InGameItemManager::GetAxCount() { return std::max(1, EventHelper::BoosterCount(PTEnums::INGAME_AX, 1)); }

void InGameItemManager::DisplayAxItem(int cell, int count, bool isFreeUse) {
    if (GameConfig::INGAME_MAP_EDITOR) return OnUsedAxItem(cell);
    LayerManager::it().EffectLayer()->StartRoutine(Co_DisplayAx(cell, count, isFreeUse), "Co_DisplayAx");
    if (isFreeUse || GameConfig::INGAME_TESTER) return;
    RequestItemUseCall();
    LayerManager::it().InGameUI()->UpdateAxButtonData(true);
}

Routine InGameItemManager::Co_DisplayAx(int cell, int count, bool isFreeUse) {
    _isDisplaying = true;
    for (int hit = 0; hit < count; ++hit) {
        if (hit > 0) co_await Co_WaitForNextHit(cell);
        // In a shuffle the blocks are between two places, and a hit would take one of them for good. None begins while
        // the cell is busy.
        co_await Until([] { return !InGameController::Instance().BlockShuffler()->IsShuffling(); });
        BlockStableJudgeManager::it().SetAsBusy(cell, true, EBlockBusyBy::USE_AX_ITEM);
        const bool hasCutScene =
            hit == 0 && !isFreeUse && GetItemUsedCount(PTEnums::INGAME_AX) < 2;  // this use is counted already
        _effector->DisplayAxItem(cell, hasCutScene, hit % 2 == 1);
        if (hasCutScene) co_await Seconds(InGameItemEffector::AX_CUT_SCENE_DEALY);
        co_await Seconds(AX_SWING_TIME);
        // The hit decides whether the cell is refilled, and nothing falls into a busy one.
        BlockStableJudgeManager::it().SetAsBusy(cell, false, EBlockBusyBy::UNDEFINED);
        OnUsedAxItem(cell);
    }
    _isDisplaying = false;
}

// What takes several hits stays where it is; anything else makes room for a block, which has to arrive first.
Routine InGameItemManager::Co_WaitForNextHit(int cell) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const int type = blocks.GetBlockTypeAt(cell);
    if (!LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell) &&
        !EBlockTypeUtil::IsRemovalbleByOneShot(type) && !EBlockTypeUtil::IsRemovedAtOnceByBlast(type)) {
        co_await Seconds(GetAxDelayTime(type));
        co_return;
    }
    co_await Seconds(AX_DEFAULT_PAUSE);
    for (int look = 0; look < AX_MOST_LOOKS; ++look) {
        co_await Seconds(AX_LOOK_INTERVAL);
        if (BlockStableJudgeManager::it().IsStableAt(cell) && blocks.IsStableAt(cell) &&
            blocks.GetBlockAtOrMovingTo(cell) && !BlockBoardManager::it().CreateMatchedBlockInfoAt(cell))
            break;
    }
}

// How many seconds a second hammer waits at some blocks: "30:0.5"
static constexpr Setting INGAME_DOUBLE_AX_DELAY_TIME{"ingame_double_ax_delay_time", ""};

float InGameItemManager::GetAxDelayTime(int blockType) {
    const std::string delays = INGAME_DOUBLE_AX_DELAY_TIME();
    for (const auto& entry : Text::Split(delays, ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() == 2 && Text::ParseInt(parts[0]) == blockType)
            return Text::ParseFloat(parts[1]).value_or(AX_DEFAULT_PAUSE);
    return AX_DEFAULT_PAUSE;
}

void InGameItemManager::OnUsedAxItem(int cell) {
    LayerManager::it().InGameUI()->UnselectAxButton();
    ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    if (obstacles.HasLockingBlockObstacleAt(cell)) obstacles.AttackLockingBlockObstacleAt(cell);
    else BlockRemovalManager::it().RemoveAt(cell, EBlockRemovalType::REMOVE_ONLY_AT, false);
    BlockStableJudgeManager::it().Look();  // the board may have come to rest between two hits
}

// A use that isn't taken now is reported when the stage ends.
void InGameItemManager::RequestItemUseCall() {
    const auto onAnswered = [](bool isTaken) {
        if (!isTaken) InGameDataManager::it().AddUsedAxItemCount();
    };
    const Json counts = Json::Object().Set(Text::From(PTEnums::INGAME_AX), "1");
    Server::Instance().item_use(onAnswered, MissionManager::it().TrimmedStageId(), counts, false);
}
