#include "stage/records/InGameDataManager.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/ItemExtension.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/stage/StageDataManager.h"
#include "server/Server.h"
#include "stage/InGameController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/Attempt.h"
#include "stage/records/InGameComboFinderData.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

static int CountIn(const std::map<int, int>& counts, int key) {
    const auto found = counts.find(key);
    return found == counts.end() ? 0 : found->second;
}

// The ways in which blocks go that a stage's record counts
static constexpr Setting INGAME_COLLECTING_DATA_REMOVAL_SOURCE{"ingame_collecting_data_removal_source", ""};

void InGameDataManager::Init() {
    _play = {};
    const std::string kinds = INGAME_COLLECTING_DATA_REMOVAL_SOURCE();
    for (const std::string& text : Text::Split(kinds, ','))
        if (const int kind = ExtensionMethod::IntValue(text); kind >= 1) _play.removals[kind] = 0;
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::APPLICATION_FOCUS);
}

void InGameDataManager::Clear() {
    ObserverManager::it().RemoveEventListener(*this, EObserverEventKey::APPLICATION_FOCUS);
}

void InGameDataManager::ReceiveEvent(EObserverEventKey key, const Parameters& parameters) {
    if (key != EObserverEventKey::APPLICATION_FOCUS) return;
    if (!parameters.Get<bool>("status", false)) _lastTimeLeaveOut = Time::real;
    else if (_lastTimeLeaveOut > 0) _leaveTime += Time::real - std::exchange(_lastTimeLeaveOut, 0);
}

void InGameDataManager::OnStageStarted() {
    _startTime = Time::real;
    _playTime = _leaveTime = _lastTimeLeaveOut = 0;
    _areGoalsMet = false;
    if (GameConfig::INGAME_TESTER || GameConfig::INGAME_MAP_EDITOR || EveryoneTubeManager::it().IsPlaying()) return;
    CountAttempt();
    Attempt::OnStageShown();
    for (auto* event : EventHelper::EventInstances()) event->OnStageStarted();
}

// The last one, when the game was closed in it. Attempt counts the new one once it is playable.
void InGameDataManager::CountAttempt() {
    const int tries = GetStageTryCount(), failures = GetStageFailCount();
    if (tries <= failures + GetStageQuitCount()) return;
    ELOCAL_DATA_KEY::INGAME_DATA_STAGE_QUIT_COUNT.Set(tries - failures);
    SetRankingEventLocalData(false);
}

// The board

void InGameDataManager::AddRemovedBlockType(int blockType, int removalType) {
    ++_play.removedBlocks[blockType];
    if (const auto kind = _play.removals.find(removalType); kind != _play.removals.end()) ++kind->second;
}

void InGameDataManager::AddComboData(int /*comboCount*/, const std::vector<int>& blockTypes) {
    if (blockTypes.empty()) return;
    Combo& combo = _play.combos.emplace_back();
    for (const int type : blockTypes) ++combo[type];
}

static bool IsTurnStage() { return StageDataManager::it().stageData.stageMode == EStageMode::TURN; }

static int TurnsOrSecondsLeft() {
    const InGameTurnCounter& counter = *InGameController::Instance().TurnCounter();
    if (StageDataManager::it().stageData.stageMode == EStageMode::TIME) return int(counter.RemainTime());
    return IsTurnStage() ? counter.RemainTurn() : 0;
}

void InGameDataManager::SetRemainTurnOnClear() {
    _play.remainAtClear = TurnsOrSecondsLeft();
    _play.usedAtClear = IsTurnStage() ? InGameController::Instance().TurnCounter()->UsedTurn() : 0;
}

void InGameDataManager::AddClearReward(int eventId, const std::optional<ClearReward>& reward) {
    if (!reward) return;
    const auto [place, isNew] = _play.clearRewards.try_emplace(eventId, *reward);
    if (isNew) return;
    place->second.count += reward->count;
    place->second.bonusCount += reward->bonusCount;
}

std::optional<ClearReward> InGameDataManager::GetClearReward(int eventId) const {
    const auto found = _play.clearRewards.find(eventId);
    return found == _play.clearRewards.end() ? std::nullopt : std::optional(found->second);
}

void InGameDataManager::SetRemainTurnOnSkip() { _play.remainAtSkip = TurnsOrSecondsLeft(); }

int InGameDataManager::GetRemovedBlockType(int blockType) const { return CountIn(_play.removedBlocks, blockType); }

int InGameDataManager::GetRemovedNormalBlockCount() const {
    int count = 0;
    for (int colour = EBlockType::NORMAL_1; colour <= EBlockType::NORMAL_7; ++colour)
        count += GetRemovedBlockType(colour);
    return count;
}

int InGameDataManager::GetRemovedBlockTypeByRemovalType(int removalType) const {
    return CountIn(_play.removals, removalType);
}

int InGameDataManager::GetCreatedSpecialBlockType(int blockType) const {
    return CountIn(_play.createdBlocks, blockType);
}

int InGameDataManager::GetCreatedTacoCount(bool includesLastpang) const {
    int count = includesLastpang ? GetRemainTurnAtTimeOnSkip() : 0;
    for (const int type : {EBlockType::SPECIAL_MATCH_4_V, EBlockType::SPECIAL_MATCH_4_H, EBlockType::SPECIAL_TACO_H,
                           EBlockType::SPECIAL_TACO_V})
        count += GetCreatedSpecialBlockType(type);
    return count;
}

std::vector<int> InGameDataManager::GetComboList() const {
    std::vector<int> sizes;
    for (const Combo& combo : _play.combos) sizes.push_back(InGameComboFinderData::GetTotalCount(combo));
    return sizes;
}

bool InGameDataManager::FindCombo(const InGameComboFinderData& finder) const {
    return finder.IndexOf(_play.combos) >= 0;
}

int InGameDataManager::FindComboCount(const InGameComboFinderData& finder) const {
    return finder.GetComboCount(_play.combos);
}

// The cost

int InGameDataManager::GetUsedItemCount(int itemId) const { return CountIn(_play.usedItems, itemId); }

bool InGameDataManager::HasUsedItem(bool includesFerrow) const {
    using namespace PTEnums;
    const auto isUsed = [](int item) { return InGameItemManager::it().GetItemUsedCount(item) > 0; };
    return isUsed(INGAME_AX) || isUsed(INGAME_ZUDAVU) || isUsed(INGAME_SKUNK) || isUsed(INGAME_RED_CLEANER) ||
           (includesFerrow && isUsed(INGAME_FERROW));
}

// What used boosters are worth in reports
static constexpr Setting INGAME_ITEM_CASH_PRICE_INFO{
    "ingame_item_cash_price_info",
    "5:200,10001:1000,10002:1200,10003:1500,10004:1700,10005:2000,10020:2000,3011:800,3001:700,3002:800,3003:1200,"
    "3004:300,3021:1000,11001:1000,12001:1200,13001:1400,14001:1400"};

int InGameDataManager::GetItemCashValue(int itemId) const {
    const std::string prices = INGAME_ITEM_CASH_PRICE_INFO();
    return CountIn(ItemExtension::ParseNumbersById(prices), itemId);
}

// Each continue costs more than the one before, up to the fifth.
int InGameDataManager::GetUsedCashAmount() const {
    using namespace PTEnums;
    const InGameItemManager& items = InGameItemManager::it();
    int cash = 0;
    for (int i = 0; i < GetUsedItemCount(INGAME_PLUS_TURN); ++i)
        cash += GetItemCashValue(std::min<int>(INGAME_PLUS_TURN + i, INGAME_PLUS_TURN_MAX));
    for (const int item : {INGAME_AX, INGAME_PLAY_ON_TICKET})
        cash += items.GetItemUsedCount(item) * GetItemCashValue(item);
    for (int booster = INGAME_NORMAL_ITEM_START; booster <= INGAME_NORMAL_ITEM_END; ++booster)
        if (items.GetItemUsedCount(booster) > 0) cash += GetItemCashValue(booster);
    return cash;
}

// What outlives the attempt

int InGameDataManager::GetStageTryCount() const { return ELOCAL_DATA_KEY::INGAME_DATA_STAGE_TRY_COUNT.Get(); }
int InGameDataManager::GetStageFailCount() const { return ELOCAL_DATA_KEY::INGAME_DATA_STAGE_FAIL_COUNT.Get(); }
int InGameDataManager::GetStageQuitCount() const { return ELOCAL_DATA_KEY::INGAME_DATA_STAGE_QUIT_COUNT.Get(); }

void InGameDataManager::ForgetAttempts() {
    const LocalDataManager::OneChange change;
    ELOCAL_DATA_KEY::INGAME_DATA_STAGE_TRY_COUNT.Set(0);
    ELOCAL_DATA_KEY::INGAME_DATA_STAGE_FAIL_COUNT.Set(0);
    ELOCAL_DATA_KEY::INGAME_DATA_STAGE_QUIT_COUNT.Set(0);
    ClearInducePopupOfferedTime();
}

int InGameDataManager::GetInducePopupOfferedTime() const {
    return ELOCAL_DATA_KEY::INGAME_DATA_INDUCE_POPUP_OFFERED_COUNT.Get();
}

void InGameDataManager::UpdateInducePopupOfferedTime() {
    ELOCAL_DATA_KEY::INGAME_DATA_INDUCE_POPUP_OFFERED_COUNT.Set(GetInducePopupOfferedTime() + 1);
}

void InGameDataManager::ClearInducePopupOfferedTime() {
    ELOCAL_DATA_KEY::INGAME_DATA_INDUCE_POPUP_OFFERED_COUNT.Set(0);
}

int InGameDataManager::GetUsedAxItemCount() const { return ELOCAL_DATA_KEY::INGAME_DATA_USED_AX_ITEM_COUNT.Get(); }

void InGameDataManager::AddUsedAxItemCount() {
    ELOCAL_DATA_KEY::INGAME_DATA_USED_AX_ITEM_COUNT.Set(GetUsedAxItemCount() + 1);
}

void InGameDataManager::RemoveUsedAxItemData() { ELOCAL_DATA_KEY::INGAME_DATA_USED_AX_ITEM_COUNT.Set(0); }

int InGameDataManager::GetWinningStreakCount() {
    const int season = ServerModel::Instance().highLevelSeason;
    if (ELOCAL_DATA_KEY::INGAME_DATA_RANKING_EVENT_CURRENT_SEASON_ID.Get() != season) {
        ELOCAL_DATA_KEY::INGAME_DATA_RANKING_EVENT_CURRENT_SEASON_ID.Set(season);
        ELOCAL_DATA_KEY::INGAME_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT.Set(0);
    }
    return ELOCAL_DATA_KEY::INGAME_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT.Get();
}

void InGameDataManager::SetRankingEventLocalData(bool isCleared) {
    if (!InGameStarter::IsHighLevel()) return;
    ELOCAL_DATA_KEY::INGAME_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT.Set(isCleared ? GetWinningStreakCount() + 1 : 0);
}

void InGameDataManager::UpdateWinCountValidation() {
    if (GetStageTryCount() > GetStageQuitCount() + GetStageFailCount())
        ELOCAL_DATA_KEY::INGAME_DATA_RANKING_EVENT_SUCCESSIVE_WIN_COUNT.Set(0);
}
