#pragma once

#include <functional>
#include <string>

#include "engine/objects/Routine.h"
#include "engine/values/Parameters.h"
#include "stage/EMissionResult.h"

// The road of a lost stage. The player buys more turns and goes on, or leaves; whoever would lose something by leaving
// is asked twice.
class InGameMissionFinisher_Fail : public Object {
public:
    void FailGame(bool keepPlayable, std::function<void()> onKeepPlaying);

private:
    void OpenPopupStageFail(bool keepPlayable, std::string eventsAtRisk);
    Routine Co_OpenEveryoneTubeContinuePopup(bool keepPlayable);
    void OnAnswer(const Parameters& answer, bool keepPlayable);
    void OnClickedContinueOnFailPopup();
    void OnClickedExitOnFailPopup(const std::string& answer, bool keepPlayable);
    void OnStageFailPopupClosed(EMissionResult result);
    void OnFailureRecorded();
    void ProcessFailStep();
    void LeaveStage();

    std::function<void()> _keepPlayingCallback;
};
