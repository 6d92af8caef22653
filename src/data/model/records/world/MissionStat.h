#pragma once

#include <string>
#include <string_view>

#include "engine/values/DateTime.h"

class Fields;
class Json;

namespace ServerDatas {

// A mission that the player has begun or done.
struct MissionStat {
    std::string id;
    int count = 0;
    std::string tm;
    int clear = 0;  // 0 until it is done

    DateTime complete_tm = NotRunning();  // of a mission that takes time; in JSON it is ms since 1970
    int TimeMissionPrice = 0;             // for finishing it at once; never stored

    bool isClear() const { return clear != 0; }
    bool playingTimeMission() const { return complete_tm != NotRunning() && !isClear(); }
    static DateTime NotRunning() { return DateTime(1970, 1, 1); }

    static bool CheckMissionClearState(std::string_view missionKey);
    static bool IsMoveableSeason2() { return CheckMissionClearState("AREA01_ABORTWORK_FINISHED"); }
    static bool CheckSeason2Tutorial() { return false; }

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;
};

}  // namespace ServerDatas
