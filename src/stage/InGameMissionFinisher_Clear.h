#pragma once

#include "engine/objects/Object.h"
#include "engine/values/Json.h"

class InGameMissionFinisher;

// The road of a cleared stage: celebration, bonus phase, the calls to the game server, and out.
class InGameMissionFinisher_Clear : public Object {
public:
    explicit InGameMissionFinisher_Clear(InGameMissionFinisher& finisher);

    void ClearGame();
    void ProcessClear(bool isSkipped);  // records the clear and leaves the stage

    // What the clear changes. The player's own state changes with this call; the calls that only the server can answer
    // are given back.
    Json GetClearServerData();
    int GetRankingPoint() const;  // of a high-level stage, by the number of clears in a row

private:
    static constexpr int CLEAR_REPORT_TRIES = 3;

    void OnLevelClearShown();
    void OnFlowLastpangEnded();
    void AddHighLevelCalls(Json& calls, bool notOfferHeartReward);
    void AddStageCalls(Json& calls, bool notOfferHeartReward);
    void ClearStage_Recursively(Json calls, bool isSkipped, int triesLeft = CLEAR_REPORT_TRIES);
    void ClearStageOnTester(bool isSkipped);
    void DisplayStageSuccess(bool isSkipped);

    InGameMissionFinisher& _finisher;
    bool _heartFull = false;  // when the stage began
};
