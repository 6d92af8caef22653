#pragma once

#include <string>
#include <vector>

#include "data/Tables.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/files/Files.h"
#include "localserver/Downloads.h"
#include "localserver/Schedule.h"
#include "localserver/Tables.h"
#include "tools/WrittenStages.h"

// What the calendar has for players on each day of two years. No game is played: the game is asked what is open.
class CalendarDays : public Tables {
public:
    struct Player {
        const char* name;
        int stage;
        bool ownsAll = false;
    };

protected:
    static constexpr int DAYS = 2 * 365, RHYTHM = 28;  // days after which all but the feasts come again

    CalendarDays() : _served(_downloads, {{"stage", WrittenStages::Rows()}}) {
        for (const auto& [name, key] : Json::Parse(Files::ReadContent("settings/TableKeys.json").value()).Members()) {
            const std::string table(name);
            if (_served.Rows(table).Count() == 0) continue;  // the server makes it
            Read(table, FIRST);
            if (Local::Schedule::Repeats(_served.Rows(table))) _repeating.push_back(table);
        }
        for (const auto& [id, skin] : statics.world_structure_skin_v2) {
            Json group = _allSkins[skin->target_group_id];
            if (!group) group = Json::Object().Set("id", skin->target_group_id);
            _allSkins.Set(skin->target_group_id, group.Set(id, Json::Object()));
        }
    }

    // To the evening of that day, when also the wheel has its hours.
    void Go(int day) {
        const DateTime evening = FIRST.AddDays(day).AddHours(18);
        for (const std::string& table : _repeating)
            if (day % RHYTHM == 0) Read(table, evening);
        At(evening.ToText());
    }

    void Become(const Player& player) {
        model.structure_skins_set.Clear();
        const Json skins = player.ownsAll ? _allSkins : Json::Object();
        State(Json::Object()
                  .Set("stage_info", Json::Object().Set("current_stage", player.stage))
                  .Set("structure_skins_set", skins)
                  .WriteCompact());
    }

    static inline const DateTime FIRST{2026, 12, 28};

    OrderedMap<std::string, Json> rows;  // by table, as they were served last

private:
    void Read(const std::string& table, DateTime time) {
        rows.Set(table, _served.RowsAt(table, time));
        TableReader::Read(statics, table, rows.Get(table));
    }

    const Local::Downloads _downloads;
    const Local::Tables _served;
    std::vector<std::string> _repeating;
    Json _allSkins = Json::Object();
};
