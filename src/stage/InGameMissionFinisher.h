#pragma once

#include <functional>

#include "engine/values/Parameters.h"
#include "puzzle/InGameControllerBaseMono.h"

class InGameMissionFinisher_Clear;
class InGameMissionFinisher_Fail;

// Ends the stage: cleared, lost, or begun anew.
class InGameMissionFinisher : public InGameControllerBaseMono {
public:
    InGameMissionFinisher();
    ~InGameMissionFinisher() override;
    void Init() override;

    void ClearGame();  // with the celebration and the bonus phase
    void ClearGameWithoutLastpang();

    // Tells the player, who may go on if the stage can still be won. Calls back then.
    void FailGame(bool keepPlayable, std::function<void()> onKeepPlaying = {});

    void RestartGameScene();
    void OpenStageRestartPopup(Parameters parameters, bool isOpenedByItemShop);

    // A tube run goes from level to level.
    void ClearEveryoneTube();
    void ProcessEveryoneTubeClearStep();
    void ProcessEveryoneTubeFailStep(std::function<void()> onKeepPlaying = {});

    int GetLastRankingPoint() const;

    // Reports the axes that the player's state has not taken yet; true when none is left. Else their count is kept for
    // the next report.
    static void RequestUsedAxItemCall(std::function<void(bool isTaken)> onAnswered = {});

private:
    Routine Co_GoToNextEveryoneTubeLevel();
    Routine Co_LoadNextEveryoneTubeLevel();

    Owned<InGameMissionFinisher_Clear> _clearController;
    Owned<InGameMissionFinisher_Fail> _failController;
};
