#pragma once

#include <string>

#include "data/statics/Setting.h"
#include "engine/objects/Object.h"
#include "engine/values/Json.h"

class InGameMissionFinisher;

// The night shift's points for a clear, for two in a row, and so on
inline constexpr Setting INGAME_RANKING_SCORE_NEW{"ingame_ranking_score_new", ""};

// The road of a cleared stage: celebration, bonus phase, the calls to the game server, and out.
class InGameMissionFinisher_Clear : public Object {
public:
    explicit InGameMissionFinisher_Clear(InGameMissionFinisher& finisher) : _finisher(finisher) {}

    // The clear counts as soon as the goals are met, so that nobody loses it who closes the game during the last moves.
    // It is booked as one without a network. Their end adds what they have brought, and tells the server.
    static void BookClear();  // once for each attempt

    // For the next start of the game: clears that the server doesn't have after all; and what is left to do for one
    // whose last moves a kill has cut short. False when there is none.
    static bool BookLostClears();
    static bool FinishCutShortClear();
    static void SendTeamPoints();  // of clears whose end had no network

    void ClearGame();
    void ProcessClear(bool isSkipped);  // records the clear and leaves the stage

    // What the last moves have changed in the player's own state changes with this call; the calls that only the server
    // can answer are given back.
    static Json GetClearServerData();
    static int GetRankingPoint();  // of a high-level stage, by the number of clears in a row

private:
    static void Book(int cash, bool isHeartDue, int team);

    void OnLevelClearShown();
    void OnFlowLastpangEnded();
    void SendClear(const Json& calls, bool isSkipped);
    void ClearStageOnTester(bool isSkipped);
    void DisplayStageSuccess(bool isSkipped);

    InGameMissionFinisher& _finisher;
};
