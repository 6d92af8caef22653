#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/values/Json.h"
#include "stage/EMissionResult.h"

// The record of the stage that is being played: which one it is, what happened on its board, and how it ended.
// Not built: the record of a play and its upload
class InGameDataManager {
public:
    static InGameDataManager& it() { return Single<InGameDataManager>(); }

    void Init() {}
    void Clear() {}

    const std::string& CurrentStageId() const { return _currentStageId; }  // "STAGE_12"
    void SetCurrentStageId(std::string id) { _currentStageId = std::move(id); }
    int CurrentEpId() const { return _currentEpId; }  // its world; 9998 in the tube mode
    void SetCurrentEpId(int id) { _currentEpId = id; }
    int CurrentUiMode() const { return _currentUiMode; }  // 0 normal, 1 hard
    void SetCurrentUiMode(int mode) { _currentUiMode = mode; }

    // Of the last attempt: 1 when it was cleared, 0 when not, -1 before the first.
    int LastGameResult() const { return _lastGameResult; }
    void SetLastGameResult(int result) { _lastGameResult = result; }

    // The attempt.
    void OnStageStarted() {}
    void OnStageCleared() { _lastGameResult = 1; }
    void OnStageFailed(EMissionResult /*result*/, std::function<void()> onRecorded) {
        _lastGameResult = 0;
        if (onRecorded) onRecorded();
    }
    void SetRemainTurnOnClear() {}
    void SetRemainTurnOnSkip() {}
    void SendStageResult(EMissionResult /*result*/, const Json& /*calls*/) {}
    bool UserflagCallRequired(const Json& /*calls*/) const { return false; }
    int GetWinningStreakCount() const { return 0; }

    // A clear that the server has yet to hear of.
    void SaveClearInfoCache(const std::string& /*stageId*/, int /*cashCount*/) {}
    void RemoveClearInfoCache() {}
    void CacheEveryoneTubeCoreData() {}

    // What happened on the board.
    void AddRemovedBlockType(int /*blockType*/, int /*removalType*/ = -1) {}
    void AddCreatedSpecialBlockType(int /*blockType*/, int /*count*/) {}
    void AddComboData(int /*comboCount*/, const std::vector<int>& /*blockTypes*/) {}
    void AddUsedItemCount(int /*itemId*/, int /*count*/) {}
    int GetRemovedNormalBlockCount() const { return 0; }
    int GetCreatedSpecialBlockType(int /*blockType*/) const { return 0; }
    int GetCreatedTacoCount(bool /*includesLastpang*/) const { return 0; }
    int GetUsedAxItemCount() const { return 0; }
    void RemoveUsedAxItemData() {}

    void SetInGameTesterUserId(std::string /*id*/) {}

private:
    std::string _currentStageId;
    int _currentEpId = 1;
    int _currentUiMode = 0;
    int _lastGameResult = -1;
};
