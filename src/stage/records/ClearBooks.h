#pragma once

#include "data/statics/Setting.h"
#include "engine/values/Json.h"

// The night shift's points for a clear, for two in a row, and so on
inline constexpr Setting INGAME_RANKING_SCORE_NEW{"ingame_ranking_score_new", ""};

// What a clear brings to the player, their events and their team. It is booked as soon as the goals are met, without
// the server, so whoever closes the game during the last moves keeps it. The end of these moves adds what they have
// brought, and tells the server. InGameMissionFinisher_Clear celebrates the clear meanwhile.
class ClearBooks {
public:
    static void Book();  // once for each attempt

    // Books what the last moves have changed in the player's own state, and gives back the calls that only the server
    // can answer. The coins are those of the whole clear.
    static Json GetClearServerData(int cash);

    static int WithEvents(int cash);  // an event may multiply the coins of a clear
    static int GetRankingPoint();     // of a high-level stage, by the number of clears in a row

    // For the next start of the game: clears that the server doesn't have after all; and what is left to do for one
    // whose last moves a kill has cut short. False when there is none.
    static bool BookLost();
    static bool FinishCutShort();
    static void SendTeamPoints();  // of clears whose end had no network

private:
    static void Book(int cash, bool isHeartDue, int team);
};
