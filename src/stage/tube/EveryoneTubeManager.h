#pragma once

#include <functional>
#include <string>

#include "engine/Single.h"

// A run through one level after another, as far as the turns last.
// Not built: tube
class EveryoneTubeManager {
public:
    enum class ETubeStageType { NORMAL, HIDDEN };

    static EveryoneTubeManager& it() { return Single<EveryoneTubeManager>(); }

    void Init(std::function<void(bool isReady)> done) { done(false); }  // prepares a run

    bool IsPlaying() const { return false; }
    int CurrentLevel() const { return 0; }
    const std::string& CurrentStageName() const { return _currentStageName; }
    std::string GetEventCampaign() const { return ""; }
    bool IsHiddenLevel() const { return false; }

    bool IsMovingNextLevel() const { return false; }
    void SetMovingNextLevel(bool /*moving*/) {}
    void SetReadyForNextLevel() {}
    bool LoadNextStage() { return false; }  // false, and an alert, when there is none

    int GetRemainTurn() const { return 0; }
    void SetTurn() {}
    void UpdateTurn(int /*turns*/) {}
    void ContinueGameAtFail(int /*turns*/) {}
    void ProcessGameResult() {}  // ends the run
    void OnRemovedDeliveryBox(int /*cell*/) {}
    float GetCleanerMaxValue() const { return 1; }
    void PlayBGM() {}

private:
    std::string _currentStageName;
};
