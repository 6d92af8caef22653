#pragma once

#include <string>
#include <string_view>
#include <vector>

class Fields;
class Json;

namespace ServerStatics {

// A mission in the world of an event. It is paid with the event's points.
struct EventMission {
    std::string id;
    int type = 0;          // a Mission::EMissionType
    std::string world_id;  // "summer_19"
    int event_id = 0;
    std::string prev;  // the missions that must be done before, or "null"
    int price = 0;
    std::string script_name, icon;
    std::string item_ids;  // the reward
    std::string market;    // any text that has the market's name in it
    std::string version;
    int chk = 0;  // for clients that are older (-1) than version, as old (0) or newer (1)

    std::vector<std::string> PrevMissionIds, ScriptNames;  // prev and script_name, split at their commas

    bool CheckEnabled() const;
    const char* Nonsense() const { return market.empty() ? "market" : nullptr; }
    bool IsCleared() const;
    bool IsLocked() const;  // one before it is not done
    bool CheckCompletedPrevMission(
        const std::vector<std::string>& completedIds) const;  // all before it are among these

    static bool IsAllClear(int eventId);
    static bool IsAllClear(std::string_view worldId);
    static bool CheckAttendOnce(std::string_view worldId);  // one of its missions is done

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
};

}  // namespace ServerStatics
