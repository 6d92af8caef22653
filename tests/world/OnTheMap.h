#pragma once

#include <cstdlib>

#include "FromTitle.h"
#include "app/LoadingManager.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "engine/drawing/Screen.h"
#include "engine/objects/Scene.h"
#include "server/Server.h"
#include "world/WorldMapManager.h"
#include "world/touch/WorldTouchController.h"

// The whole game, with a player who is past the map's tutorials, in a town without a story, campaigns or live events.
// Serve other tables, then call Arrive. The events that a test serves open at the stages below.
class OnTheMap : public FromTitle {
protected:
    static constexpr const char* FIRST_MISSION = "AREA01_ABORTWORK_BROKENWOOD";

    OnTheMap() {
        serverOptions.tables.Set("events", "[]");
        serverOptions.tables.Set("permanent_event", "[]");
        serverOptions.tables.Set("systems",
                                 SettingsWith({{"competition_event_hurdle_level", "8"},
                                               {"skin_event_hurdle_level", "14"},
                                               {"unclassified_event_hurdle_min_level", "37:5,38:10,32:20,736:20"},
                                               {"royale_min_stage", "16"},
                                               {"tube_min_stage", "20"}}));
        ServeRows("mission", R"([{"id": "AREA01_ABORTWORK_BROKENWOOD", "world_id": "world_1", "type": 1, "area": 1,
                                  "prev": "null", "star": 1}])");
    }
    ~OnTheMap() override { GameConfig::ResetWorldInfo(); }

    // The rows are for every client, and have the common columns.
    void ServeRows(const std::string& table, std::string_view rows, std::string_view common = "{}") {
        const Json filters = Json::Parse(R"({"enabled": 1, "max_version": "999.0.0", "market": "google",
                                             "inc_country": "all"})");
        const Json given = Json::Parse(rows);
        Json whole = Json::Array();
        for (Json row : given.Items()) {
            for (const Json& more : {filters, Json::Parse(common)})
                for (const auto& [column, value] : more.Members())
                    if (!row.Has(column)) row.Set(column, value);
            whole.Add(row);
        }
        ServeTable(table, whole.WriteCompact());
    }
    // Rows of permanent_event, for all of January unless they say otherwise.
    void ServeEvents(std::string_view rows) {
        ServeRows("permanent_event", rows, R"({"week_days": "0,1,2,3,4,5,6", "checker": "true", "timer_type": 0,
            "start": "00:00", "end": "00:00", "ui_out": "00:00",
            "start_date": "2026-01-01 00:00:00", "end_date": "2026-02-01 00:00:00"})");
    }

    // A start of the program, up to the moment when the loading screen has gone.
    void Approach(int nextStage = 12) {
        HavePlayed(nextStage, FIRST_MISSION);
        StartGame();
    }
    void Arrive() {
        Approach();
        ASSERT_TRUE(WaitUntil(IsLive));
    }

    // The arrival is over, and the map takes touches.
    static bool IsLive() {
        const auto map = WorldMapManager::Instance();
        return Scene::Active().Name() == "WorldMap" && !LoadingManager::Instance().IsShowing() && map &&
               map->IsActiveAndEnabled() && WorldTouchController::Instance()->TouchEnable();
    }
};
