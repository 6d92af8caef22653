#pragma once

#include "engine/files/Files.h"
#include "events/EventRound.h"
#include "events/Regatta.h"

// A game that has one event more than ours: its class, its templates, and the rows of its banner and its bookmark.
class RegattaDays : public OnEventDays {
protected:
    RegattaDays() {
        Files::UseContentFolders({"tests/events/regatta", "content", "build/content"});
        Regatta::Enter();
        ServeTable("worldmap_banner", R"([{"id": 900, "side": 0, "order": 1}, {"id": 22, "side": 1, "order": 1}])");
        ServeTable("bookmark", R"([{"id": 900, "side": 0, "order": 1}])");
        if (WantsPictures()) OpenWindow();
    }
    ~RegattaDays() override {
        Regatta::Leave();
        Files::UseContentFolders({});
    }

    // Round 7, from one midnight to another, and what the server pays for it.
    void ServeRound(DateTime start, DateTime end) {
        Json round = Json::Object().Set("id", 1).Set("event_id", Regatta::EVENT_ID).Set("subevent_id", 7);
        round.Set("start_date", start.ToText()).Set("end_date", end.ToText());
        ServeEvents(Json::Array().Add(round).Write());
        // Its market keeps the game from claiming it by itself.
        ServeRows("events", R"([{"id": 1, "campaign": "regatta_7", "condition_type": 712, "market": "none",
            "item_ids": "1:0:100,3:3001:1,5:0:3", "start": "2026-01-01", "ui_out": "2099-01-01"}])");
    }
};
