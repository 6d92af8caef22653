#pragma once

#include <functional>

#include "stage/InGameControllerBaseMono.h"

// Ends the stage: cleared, lost, or begun anew.
class InGameMissionFinisher : public InGameControllerBaseMono {
public:
    void ClearGame();
    void FailGame(bool keepPlayable, std::function<void()> onKeepPlaying = {});
    void ProcessEveryoneTubeFailStep(std::function<void()> onKeepPlaying = {}) { FailGame(true, std::move(onKeepPlaying)); }
    void ClearEveryoneTube() { ClearGame(); }
    void RestartGameScene();
};
