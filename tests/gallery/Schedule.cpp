#include "gallery/Schedule.h"

#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"

static void LookAtIt(int event) {
    if (const auto live = EventHelper::GetEventBaseByEventId(event)) live->PreCheck(false);
}

std::shared_ptr<ServerStatics::PermanentEvent> Schedule::Open(int event, int round, TimeSpan left) {
    const DateTime now = ServerModel::Instance().serverTime();
    const auto row = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"enabled": 1, "market": "google", "max_version": "999.0.0", "inc_country": "all",
                 "week_days": "0,1,2,3,4,5,6", "start": "00:00", "end": "00:00", "ui_out": "00:00", "checker": "true",
                 "timer_type": 1})")
                 .Set("id", event)
                 .Set("event_id", event)
                 .Set("subevent_id", round)
                 .Set("start_date", now.AddDays(-1).ToText())
                 .Set("end_date", (now + left).ToText()),
             *row);
    Statics::Instance().permanent_event.Set(event, row);
    LookAtIt(event);
    return row;
}

void Schedule::Close(int event) {
    Statics::Instance().permanent_event.Remove(event);
    LookAtIt(event);
}

void Schedule::ReadRows(const std::string& table, int round) {
    const std::string text = Files::ReadContent("tables/" + table + ".json").value_or("");
    const Json written = Json::Parse(Text::Replace(text, "{round}", Text::From(round)));
    Json rows = Json::Array();
    for (const Json row : written.Items())
        if (row["years"].View() != (round % 2 == 0 ? "odd" : "even")) rows.Add(row);
    TableReader::Read(Statics::Instance(), table, rows);
}
