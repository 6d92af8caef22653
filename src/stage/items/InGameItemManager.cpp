#include "stage/items/InGameItemManager.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/records/Item.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/items/InGamePassiveItemTargeter.h"
#include "stage/items/effects/InGameItemEffector.h"
#include "stage/items/tamsin/InGameItemTamsin.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/Stored.h"

InGameItemManager::InGameItemManager() = default;
InGameItemManager::~InGameItemManager() = default;

void InGameItemManager::Init() {
    _tamsinItem = MakeOwned<InGameItemTamsin>();
    _tamsinItem->Init();
    _effector = MakeOwned<InGameItemEffector>();
    _effector->Init();
    if (EveryoneTubeManager::it().IsPlaying()) _redCleanerActive = true;
    else _itemUsedCount.clear();
    _activeItem = -1;
    _itemUsable = true;
    _usedTurnSeen = 0;
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
}

void InGameItemManager::Clear() {
    const bool isTubeRun = EveryoneTubeManager::it().IsPlaying();
    if (!isTubeRun) _itemUsedCount.clear();
    // Between two levels of a tube run its layer goes on with what it runs.
    if (const auto& effects = LayerManager::it().EffectLayer()) effects->StopRoutine("Co_DisplayAx");
    if (_effector) _effector->Clear();
    _effector.reset();
    if (InGameManagerHandler::it().DestroyRequired()) _notAllowedItems.clear();
    _passiveItemCreated = {};
    _activeItem = -1;
    _isDisplaying = false;
    _itemUsable = true;
    _redCleanerActive = _redCleanerActive && IsEquipped(PTEnums::INGAME_RED_CLEANER) && !isTubeRun;
    if (_tamsinItem) _tamsinItem->Clear();
    _tamsinItem.reset();
    ObserverManager::it().RemoveEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
}

void InGameItemManager::UseItem(int itemId) {
    AddItemUsedCount(itemId);
    DeactiveItem();
}

int InGameItemManager::GetItemUsedCount(int itemId) const {
    const auto used = _itemUsedCount.find(itemId);
    return used == _itemUsedCount.end() ? 0 : used->second;
}

// Boosters chosen before the stage

void InGameItemManager::EquipPassiveItem(int itemId, EEquippedBy source) {
    if (IsEquipped(itemId)) return;
    _equippedItems.push_back({itemId, source});
    if (itemId == PTEnums::INGAME_RED_CLEANER) _redCleanerActive = true;
}

void InGameItemManager::UnequipPassiveItem(int itemId) {
    if (!std::erase_if(_equippedItems, [&](const EquippedItem& item) { return item.itemId == itemId; })) return;
    if (itemId == PTEnums::INGAME_RED_CLEANER) _redCleanerActive = false;
}

void InGameItemManager::ClearEquippedItem() {
    _equippedItems.clear();
    Clear();
}

bool InGameItemManager::IsEquipped(int itemId) const {
    return std::ranges::count(_equippedItems, itemId, &EquippedItem::itemId) > 0;
}

InGameItemManager::EEquippedBy InGameItemManager::GetEquippedItemSource(int itemId) const {
    const auto item = std::ranges::find(_equippedItems, itemId, &EquippedItem::itemId);
    return item == _equippedItems.end() ? EEquippedBy::NONE : item->equippedBy;
}

int InGameItemManager::GetEquippedItemBy(EEquippedBy source) const {
    const auto item = std::ranges::find(_equippedItems, source, &EquippedItem::equippedBy);
    return item == _equippedItems.end() ? -1 : item->itemId;
}

void InGameItemManager::SetEquippedPassiveItem(std::function<void()> onPlaced) {
    _passiveItemCreated = std::move(onPlaced);
    CreatePassiveSpecialBlock();
}

// One booster, in the order of their ids. Its effect ends with the next one.
void InGameItemManager::CreatePassiveSpecialBlock() {
    InGameFlowController& flow = *InGameController::Instance().Flow();
    if (_equippedItems.empty()) {
        flow.SetCurrentStatus(EInGameFlowState::NORMAL);
        if (const auto placed = std::exchange(_passiveItemCreated, {})) placed();
        return;
    }
    flow.SetCurrentStatus(EInGameFlowState::EQUIP_PASSIVE_ITEM);
    const auto first = std::ranges::min_element(_equippedItems, {}, &EquippedItem::itemId);
    const int itemId = first->itemId;
    _equippedItems.erase(first);
    AddItemUsedCount(itemId);

    const int count = GetSummonCount(GetBlockTypeByItemId(itemId));
    const auto next = [this] { CreatePassiveSpecialBlock(); };
    switch (itemId) {
        case PTEnums::INGAME_ZUDAVU: return _effector->DisplayZudavu(count, next);
        case PTEnums::INGAME_SKUNK: return _effector->DisplaySkunk(count, next);
        case PTEnums::INGAME_RED_CLEANER: return _effector->DisplayRedCleaner(count, next);
        case PTEnums::INGAME_FERROW: break;  // he has brought his turns already
        default: Log::Error(Text::Format("Item {0} is equipped, but is no booster", itemId));
    }
    next();
}

int InGameItemManager::GetSummonCount(int blockType) {
    if (blockType == EBlockType::SPECIAL_ZUDAVU) return EventHelper::BoosterCount(PTEnums::INGAME_ZUDAVU, 2);
    if (blockType == EBlockType::SPECIAL_SKUNK) return EventHelper::BoosterCount(PTEnums::INGAME_SKUNK, 1);
    return 1;
}

int InGameItemManager::GetBlockTypeByItemId(int itemId) {
    switch (itemId) {
        case PTEnums::INGAME_ZUDAVU: return EBlockType::SPECIAL_ZUDAVU;
        case PTEnums::INGAME_SKUNK: return EBlockType::SPECIAL_SKUNK;
        case PTEnums::INGAME_RED_CLEANER: return EBlockType::SPECIAL_CLEANER;
        default: return -1;
    }
}

int InGameItemManager::GetPassiveItemTarget(int itemId, const std::vector<int>& excluded) const {
    return InGamePassiveItemTargeter().GetTarget(itemId, excluded);
}

Json InGameItemManager::ConvertEquippedItemToJSON() const {
    if (_equippedItems.empty()) return {};
    Json counts = Json::Object();
    for (const EquippedItem& item : _equippedItems)
        if (IsPaidFromStock(item.itemId)) counts.Set(Text::From(item.itemId), "1");
    return counts;
}

bool InGameItemManager::IsPaidFromStock(int itemId) const {
    const EEquippedBy source = GetEquippedItemSource(itemId);
    const bool isChosen = source == EEquippedBy::NORMAL || source == EEquippedBy::POPUP_INDUCE;
    return isChosen && !ServerModel::Instance().InfinityItemChecker->IsActive(itemId);
}

int InGameItemManager::OwnedCount(int itemId) {
    for (const auto& [id, item] : ServerModel::Instance().item_set)
        if (item->item_id == itemId && item->count > 0) return item->count;
    return 0;
}

// Locks

// From which stage on each booster can be used
static constexpr Setting INGAME_ITEM_UNLOCK_LEVEL{"ingame_item_unlock_level",
                                                  "3001:16,3002:20,3003:23,3004:16,3011:12"};

const std::vector<InGameItemManager::Unlock>& InGameItemManager::UnlockLevels() const {
    if (!_itemUnlockLevel.empty()) return _itemUnlockLevel;
    const std::string levels = INGAME_ITEM_UNLOCK_LEVEL();
    for (const auto& entry : Text::Split(levels, ',')) {
        const auto parts = Text::Split(entry, ':');
        if (parts.size() != 2) continue;
        const Unlock unlock{ExtensionMethod::IntValue(parts[0]), ExtensionMethod::IntValue(parts[1])};
        if (std::ranges::count(_itemUnlockLevel, unlock.itemId, &Unlock::itemId) == 0)
            _itemUnlockLevel.push_back(unlock);
        else Log::Warning("InGameItemManager::Duplicate data in System::INGAME_ITEM_UNLOCK_LEVEL");
    }
    return _itemUnlockLevel;
}

int InGameItemManager::GetItemUnlockStage(int itemId) const {
    const auto& levels = UnlockLevels();
    const auto unlock = std::ranges::find(levels, itemId, &Unlock::itemId);
    return unlock == levels.end() ? -1 : unlock->stage;
}

// On its own stage a booster is still locked: its tutorial opens it. Whoever owns none gets neither.
bool InGameItemManager::IsLockedItem(int itemId) const {
    if (GameConfig::INGAME_TESTER || InGameStarter::IsHighLevel()) return false;
    if (IsNotAllowedItem(itemId)) return true;
    const int unlock = GetItemUnlockStage(itemId);
    const int stage = ResourceName::GetReverseStageID(InGameDataManager::it().CurrentStageId());
    if (unlock < 1 || (itemId == PTEnums::INGAME_FERROW && stage >= unlock)) return false;
    return stage <= unlock && OwnedCount(itemId) > 0 && !IsTutorialProcessed(itemId);
}

bool InGameItemManager::HasItemTutorialAt(int episode, int stage) const {
    for (int item = PTEnums::INGAME_ZUDAVU; item <= PTEnums::INGAME_RED_CLEANER; ++item)
        if (episode == 1 && GetItemUnlockStage(item) == stage) return true;
    return false;
}

int InGameItemManager::GetPassiveItemTutorialIdByLevel(int stage) const {
    for (const Unlock& unlock : UnlockLevels())
        if (unlock.stage == stage && unlock.itemId != PTEnums::INGAME_FERROW && unlock.itemId != PTEnums::INGAME_AX)
            return unlock.itemId;
    return -1;
}

bool InGameItemManager::HasItemTutorialByItemId(int itemId) {
    return itemId >= PTEnums::INGAME_ZUDAVU && itemId <= PTEnums::INGAME_RED_CLEANER;
}

static constexpr PlayerValue<bool> IS_EXPLAINED{"LOCAL_DATA_KEY_TUTO_PROCESSED_{0}"};  // by the id of the item

bool InGameItemManager::IsTutorialProcessed(int itemId) { return IS_EXPLAINED.Of(itemId).Get(); }
void InGameItemManager::SetTutorialProcessed(int itemId) { IS_EXPLAINED.Of(itemId).Set(true); }

// Tamsin's help

bool InGameItemManager::IsTurnToCreateTamsinItem() const {
    const int turn = GetTamsinEventTurnCount();
    return turn >= 0 && !EveryoneTubeManager::it().IsPlaying() &&
           InGameController::Instance().TurnCounter()->UsedTurn() >= turn;
}

int InGameItemManager::GetTamsinEventTurnCount() const {
    return _tamsinItem && _tamsinItem->HasItem() ? _tamsinItem->TurnCountToCreate() : -1;
}

void InGameItemManager::SetTamsinItem(int blockType, int count, int ratio) {
    if (_tamsinItem) _tamsinItem->SetItem(blockType, count, ratio);
}

// Turns that are given don't bring her: she would block the board, and wait for a move that can't be made.
void InGameItemManager::ReceiveEvent(EObserverEventKey key, const Parameters&) {
    if (key != EObserverEventKey::INGAME_TURN_UPDATE) return;
    const int used = InGameController::Instance().TurnCounter()->UsedTurn();
    if (std::exchange(_usedTurnSeen, used) < used && IsTurnToCreateTamsinItem()) DisplayTamsinSupporter();
}

void InGameItemManager::DisplayTamsinSupporter() {
    if (!_effector) return;
    _isDisplaying = true;
    _effector->DisplayTamsinSupporterComingAnimation();
}

void InGameItemManager::CreateTamsinItem(std::function<void()> onLanded) {
    if (!_tamsinItem) return onLanded();
    _effector->DisplayTamsinSupporterShootingAnimation([this, onLanded] { _tamsinItem->Activate(onLanded); },
                                                       [this] { _isDisplaying = false; });
}
