#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Fields;
class Json;

namespace ServerStatics {

// A mission of the world map: something in the town that the player mends with their stars.
struct Mission {
    enum EMissionType : int {
        NORMAL = 1,
        CONNECTION = 100,  // plays by itself
        ADVERTISE = 1001,  // the advert at the end of the list
    };
    using List = std::vector<std::shared_ptr<Mission>>;

    std::string id;
    std::string name;                            // text key
    int type = 0;                                // an EMissionType
    std::string world_id;                        // "world_1"
    std::string sub_type;                        // the list counts missions by it
    int duration = 0;                            // seconds, of one that takes time
    std::string time_complete_price;             // for finishing that at once: "1:0:300"
    std::string group_id;                        // the list shows those of one group together
    std::string time_target_world_structure_id;  // over which its timer stands
    int area = 0;                                // the chapter
    std::string prev;                            // the missions that must be done before, or "null"
    int star = 0;                                // the price
    std::string icon, script_name;
    std::string item_ids;  // the reward
    std::string clear_event;
    std::string market, min_version, max_version, inc_country, dec_country;

    std::vector<std::string> PrevMissionIds, ScriptNames;  // prev and script_name, split at their commas

    bool CheckEnabled() const;
    bool timeMission() const { return duration > 0; }
    bool CheckCompletedPrevMission(const std::vector<std::string>& /*completedIds*/) const { return true; }

    static List GetOpenMissions(int inArea, EMissionType ofType);  // not done yet, while all before them are
    static bool IsClearedMission(std::string_view missionId);
    static bool IsAllClear();                          // the player's chapter has no open mission
    static bool IsAllClear(int world);                 // a GameConfig::EWorldInfo
    static int CheckEpisodeIdByMission(int fromArea);  // the first chapter with an open mission, else the last one
    static int GetCurrentEpisodeId();  // the first chapter whose last mission is not done, else the last one

    static std::shared_ptr<Mission> CreateAdvertiseMission();

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    bool IsOpen() const;
};

}  // namespace ServerStatics
