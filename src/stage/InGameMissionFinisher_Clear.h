#pragma once

#include "engine/objects/Object.h"
#include "engine/values/Json.h"

class InGameMissionFinisher;

// The road of a cleared stage: celebration, bonus phase, the calls to the game server, and out.
class InGameMissionFinisher_Clear : public Object {
public:
    explicit InGameMissionFinisher_Clear(InGameMissionFinisher& finisher) : _finisher(finisher) {}

    static void BookClear();  // once for each attempt, as soon as the goals are met (stage/records/ClearBooks.h)

    void ClearGame();
    void ProcessClear(bool isSkipped);  // records the clear and leaves the stage

private:
    void OnLevelClearShown();
    void OnFlowLastpangEnded();
    void SendClear(const Json& calls, bool isSkipped);
    void ClearStageOnTester(bool isSkipped);
    void DisplayStageSuccess(bool isSkipped);

    InGameMissionFinisher& _finisher;
};
