#pragma once

#include <string>

#include "data/statics/Setting.h"

class Fields;

inline constexpr Setting SKIN_EVENT_HURDLE_LEVEL{"skin_event_hurdle_level", 3};  // the stage from which feasts are open

namespace ServerStatics {

// One of the looks that the player can choose for a group of structures.
struct WorldStructureSkinV2 {
    static constexpr const char* event_final = "EVENT_FINAL";
    static constexpr const char* selection_ani_key = "Select_1";
    static constexpr const char* building_ani_key = "Build_1";
    static constexpr const char* result_ani_key = "Complete_1";

    std::string id;
    std::string name;             // text key
    std::string target_group_id;  // WorldStructure::selection_group_id
    int layer_id = 0;             // of the structures that show it
    std::string icon_assetbundle_id, icon, price;
    int order = 0;            // among those of its group
    std::string event_check;  // the events in which it can be had: "p:" and an id of the schedule, "e:" and a
                              // campaign's condition
    std::string mission;      // that must be done before; empty or event_final for none

    bool CheckEnabled() const;       // it may be offered
    bool CheckEventEnabled() const;  // one of its events runs for this player
    bool CheckReached() const;       // its mission is done

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);
};

// The same for older clients. The game keeps them and reads none.
struct WorldStructureSkin {
    std::string id, name, target_group_id;
    int layer_id = 0;
    std::string icon_assetbundle_id, icon, selection_ani_key, building_ani_key, result_ani_key, price;
    int order = 0;

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
