#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/listeners/ObserverManager.h"
#include "engine/Single.h"
#include "engine/values/Json.h"
#include "server/Batch.h"
#include "stage/EMissionResult.h"
#include "stage/display/clear/ClearReward.h"

class InGameComboFinderData;

// The record of the stage that is being played: which one it is, what happened on its board, and how it ended. Its
// counts hold until the next stage is built. What outlives an attempt is kept in the player's local data.
class InGameDataManager : public Object, public IHashReceiver {
public:
    using Combo = std::map<int, int>;  // how many blocks of each type it removed

    static InGameDataManager& it() { return Single<InGameDataManager>(); }

    void Init();
    void Clear();
    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;

    const std::string& CurrentStageId() const { return _currentStageId; }  // "STAGE_12"
    void SetCurrentStageId(std::string id) { _currentStageId = std::move(id); }
    int CurrentEpId() const { return _currentEpId; }  // its world; 9998 in the tube mode
    void SetCurrentEpId(int id) { _currentEpId = id; }
    int CurrentUiMode() const { return _currentUiMode; }  // 0 normal, 1 hard
    void SetCurrentUiMode(int mode) { _currentUiMode = mode; }

    // Of the last attempt: 1 when it was cleared, 0 when not, -1 before the first.
    int LastGameResult() const { return _lastGameResult; }
    void SetLastGameResult(int result) { _lastGameResult = result; }

    // An attempt that never comes to one of its two ends counts as given up when the next one starts. The ends are in
    // InGameDataManager_Result.cpp.
    void OnStageStarted();
    void OnGoalsMet();                                                            // the clear counts
    void OnStageCleared();                                                        // and is over
    void OnStageFailed(EMissionResult result, std::function<void()> onRecorded);  // FAIL or QUIT

    // What happened on the board.
    void AddRemovedBlockType(int blockType, int removalType = -1);
    void AddCreatedSpecialBlockType(int blockType, int count) { _play.createdBlocks[blockType] += count; }
    void AddComboData(int comboCount, const std::vector<int>& blockTypes);
    void AddUsedItemCount(int itemId, int count) { _play.usedItems[itemId] += count; }
    void SetRemainTurnOnClear();
    void SetRemainTurnOnSkip();  // of the bonus phase

    // What the events have booked for the clear, and what the last moves have added.
    void AddClearReward(int eventId, const std::optional<ClearReward>& reward);
    std::optional<ClearReward> GetClearReward(int eventId) const;

    int GetRemovedBlockType(int blockType) const;
    int GetRemovedNormalBlockCount() const;
    int GetRemovedBlockTypeByRemovalType(int removalType) const;  // only the kinds that a setting lists are counted
    int GetCreatedSpecialBlockType(int blockType) const;
    int GetCreatedTacoCount(bool includesLastpang) const;  // with those that a skipped bonus phase would have made
    bool HasRemainTurnAtTimeOnSkip() const { return _play.remainAtSkip.has_value(); }
    int GetRemainTurnAtTimeOnSkip() const { return _play.remainAtSkip.value_or(0); }

    const std::vector<Combo>& GetComboDictionary() const { return _play.combos; }
    std::vector<int> GetComboList() const;  // how many blocks each removed
    bool FindCombo(const InGameComboFinderData& finder) const;
    int FindComboCount(const InGameComboFinderData& finder) const;

    // What the attempt has cost.
    int GetUsedItemCount(int itemId) const;  // of continues; InGameItemManager counts the boosters
    bool HasUsedItem(bool includesFerrow) const;
    int GetItemCashValue(int itemId) const;  // 0 for one without a price
    int GetUsedCashAmount() const;

    // Since the last clear.
    int GetStageTryCount() const;
    int GetStageFailCount() const;
    int GetStageQuitCount() const;
    void ForgetAttempts();
    int GetInducePopupOfferedTime() const;  // how often boosters were offered after a failure
    void UpdateInducePopupOfferedTime();
    void ClearInducePopupOfferedTime();

    // Axes that were used, and that the player's state has not taken yet.
    int GetUsedAxItemCount() const;
    void AddUsedAxItemCount();
    void RemoveUsedAxItemData();

    // High-level stages that were cleared in a row in this season.
    int GetWinningStreakCount();
    void SetRankingEventLocalData(bool isCleared);  // does nothing in other stages
    void UpdateWinCountValidation();                // an attempt that never ended breaks the streak

    // The result for the game server's statistics (InGameDataManager_Result.cpp). It is always a request of its own.
    void SendStageResult(EMissionResult result) const;
    Json GetStageResultJsonData(EMissionResult result) const;  // none unless it is CLEAR, FAIL or QUIT
    static std::string ConvertStageResult(EMissionResult result);
    // True when the calls change several flags and don't read them again.
    static bool UserflagCallRequired(const Json& calls);

    // Clears, from the moment when the goals are met until the server is known to have them: should they get lost on
    // their way, the next start books them once more (InGameDataManager_Caches.cpp). These are of the last one.
    void SaveClearInfoCache(const std::string& stageId, int cashCount, int team = 0);  // the team that it scores for
    void SetCachedClearCash(int cashCount);                                            // after the last moves
    void RemoveClearInfoCache();
    bool HasCachedClearInfo() const;
    std::string GetCashedClearInfoStageId() const;
    int GetCashedClearInfoEpId() const;
    int GetCachedClearInfoCashCount() const;
    struct ClearNote {
        std::string stageId;
        int episode, cash, team;
    };
    std::vector<ClearNote> NotedClears() const;  // with those before it; the oldest comes first
    bool StageClearInfoUpdated = false;  // the game's start has booked cached clears; the world map says so once

    // A tube run whose result the server doesn't have yet.
    void CacheEveryoneTubeCoreData();
    bool HasCachedEveryoneTubeInfo() const;
    void RemoveEveryoneTubeCache();
    // Calls back when the server has the calls, or when the player won't try again; the cache stays then.
    static void SendEveryoneTubeResult(Json calls, std::function<void()> onDone);

    // The stage tester logs under a name of its own.
    const std::string& InGameTesterUserId() const { return _inGameTesterUserId; }
    void SetInGameTesterUserId(std::string id) { _inGameTesterUserId = std::move(id); }
    ServerDatas::Batch logs_stats(std::function<void(bool)> callback, const std::string& msg, const Json& vars,
                                  bool isBatch) const;

private:
    struct Play {
        std::map<int, int> removedBlocks, createdBlocks, usedItems;
        std::map<int, int> removals;  // by removal kind; every counted kind has an entry from the start
        std::vector<Combo> combos;
        int remainAtClear = 0, usedAtClear = 0;  // turns; in a time stage seconds, and 0
        std::optional<int> remainAtSkip;
        std::map<int, ClearReward> clearRewards;  // by the event
    };

    void CountAttempt();
    void EndAttempt(EMissionResult result);

    std::string _currentStageId;
    int _currentEpId = 1;
    int _currentUiMode = 0;
    int _lastGameResult = -1;
    int _lastFailCount = 0;  // before the last clear
    bool _areGoalsMet = false;
    std::string _inGameTesterUserId;
    Play _play;

    // In real seconds. Time outside the game isn't play.
    double _startTime = 0, _lastTimeLeaveOut = 0, _leaveTime = 0, _playTime = 0;
};
