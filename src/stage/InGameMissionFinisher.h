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

    // The use of axes that the player's state has not taken yet. It goes on either way: they are asked for again at the
    // end of the next stage then.
    static void RequestUsedAxItemCall(std::function<void()> onAnswered = {});

private:
    Routine Co_GoToNextEveryoneTubeLevel();
    Routine Co_LoadNextEveryoneTubeLevel();

    Owned<InGameMissionFinisher_Clear> _clearController;
    Owned<InGameMissionFinisher_Fail> _failController;
};
