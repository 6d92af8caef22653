#pragma once

#include <string>
#include <string_view>

#include "Headless.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"

// A game whose tables, player's state and server time the test gives as a reply would.
class Tables : public Headless {
protected:
    // Rows are for every client, unless they say otherwise.
    void Table(std::string_view name, std::string_view rows) {
        const Json all = Json::Parse(rows);
        const Json filters = Json::Parse(R"({"enabled": 1, "max_version": "999.0.0", "market": "google",
            "sub_market": "google", "inc_country": "all", "deploy": "DEV,SERVICE"})");
        ASSERT_TRUE(all.IsArray()) << rows;
        for (Json row : all.Items())
            for (const auto& [column, value] : filters.Members())
                if (!row.Has(column)) row.Set(column, value);
        ASSERT_TRUE(TableReader::Read(statics, name, all));
    }

    void State(std::string_view data) {
        const Json reply = Json::Object().Set("_stm", _now.UnixMilliseconds()).Set("data", Json::Parse(data));
        ASSERT_TRUE(model.ParseServerResponse(reply.Write())) << data;
    }

    void At(std::string_view serverTime) {
        _now = Date(serverTime);
        State("{}");
    }

    static DateTime Date(std::string_view text) { return DateTime::Parse(text).value(); }

    Statics& statics = Statics::Instance();
    ServerModel& model = ServerModel::Instance();

private:
    DateTime _now{2020, 1, 15, 12};  // a Wednesday
};
