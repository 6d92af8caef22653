/*
 * Runs the readers of the static tables against rows made for the purpose. One test sends sampled
 * fields through answer, cache and writing, and another gives the tables named in a settings file
 * a row with nothing but its key. The other two look at bad input: entries that can't be read are
 * skipped and logged, whereas a bad value makes its own row unavailable and is logged once, even
 * when the row is asked again.
 */
#include "data/FieldSampler.h"
#include "data/Tables.h"
#include "data/statics/downloads/DataUrl.h"
#include "data/statics/events/CoffeeCave.h"
#include "data/statics/events/EventGifts.h"
#include "data/statics/events/Events.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/WendelTypeHvn.h"
#include "data/statics/messages/LocalPush.h"
#include "data/statics/messages/Notice.h"
#include "data/statics/service/Maintenance.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/MarketPrice.h"
#include "data/statics/shop/Payment.h"
#include "data/statics/tube/Diru1TubeTier.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Minimap.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

namespace {

using ReadingTables = Tables;

// Gives the tables a Describe of their own, so that ToJson can write them together as one object
// keyed by table name.
struct EveryTable {
    StaticTables& tables;
    void Describe(Fields& field) { TableReader::Describe(tables, field); }
};

// Tables are written as objects keyed by their key column, while an answer has plain lists.
// Dropping the keys makes the two comparable, with the order of the rows still counting.
Json RowsOf(const Json& table) {
    Json rows = Json::Array();
    for (const auto& [key, row] : table.Members()) rows.Add(row);
    return rows;
}

TEST_F(ReadingTables, EveryFieldOfEveryTableSurvivesReplyCacheAndWriting) {
    StaticTables scratch;
    FieldSampler sampler;
    TableReader::Describe(scratch, sampler);
    Json reply = Json::Object();
    for (const auto& [name, table] : sampler.sample.Members())
        reply.Set(name, Json::Object().Set("version", 7).Set("data", RowsOf(table)));
    // A sample that had lost tables would pass the comparison below unnoticed, so their number has
    // a lower bound.
    ASSERT_GE(reply.Count(), 81);

    ASSERT_TRUE(statics.Parse(reply));
    Statics nextStart;
    nextStart.GetLocalSavedVersions();
    for (Statics* tables : {&statics, &nextStart}) {
        const Json written = ToJson(EveryTable{*tables});
        for (const auto& [name, table] : reply.Members())
            EXPECT_EQ(RowsOf(written[name]).Write(), table["data"].Write()) << name;
    }
}

TEST_F(ReadingTables, EveryTableHasAReaderThatFilesRowsUnderTheirKeyColumn) {
    const Json keyColumns = Json::Parse(Files::ReadContent("settings/TableKeys.json").value());
    // Counts the tables by size, which works as long as StaticTables consists of members as large
    // as stage and nothing else. A new table that the settings file doesn't list makes the two
    // sides differ.
    EXPECT_EQ(keyColumns.Count() * sizeof(StaticTables::stage), sizeof(StaticTables)) << "a table isn't listed there";
    for (const auto& [name, column] : keyColumns.Members())
        EXPECT_TRUE(TableReader::Read(statics, name, Json::Array().Add(Json::Object().Set(column.View(), 77)))) << name;

    // The key 77 went in as a number and must turn up as "77"; a reader that files by another
    // column is found out here.
    const Json written = ToJson(EveryTable{statics});
    for (const auto& [name, column] : keyColumns.Members()) EXPECT_TRUE(written[name].Has("77")) << name;
}

TEST_F(ReadingTables, WhatCannotBeReadIsNamedInTheLog) {
    Log::Recorder log;
    // The log counts entries from 1: the first has no key and the second is no object, which
    // leaves MAX_AGE as the one row.
    EXPECT_FALSE(statics.Parse(Json::Parse(R"({"of_tomorrow": {"version": 1, "data": [{"id": 1}]},
        "age_gate": {"version": 1, "data": [{"value": 3}, 5, {"key": "MAX_AGE"}]}})")));
    EXPECT_EQ(statics.age_gate.Count(), 1);
    EXPECT_TRUE(log.Has(ELog::WARNING, "of_tomorrow has no reader"));
    EXPECT_TRUE(log.Has(ELog::WARNING, "Entry 1 of the table age_gate"));
    EXPECT_TRUE(log.Has(ELog::WARNING, "Entry 2 of the table age_gate"));
}

TEST_F(ReadingTables, ARowWithNonsenseIsNotAvailableSaysSoOnceAndLeavesTheOthers) {
    using namespace ServerStatics;
    // This day is a Wednesday, in line with week_days "3", and noon is before the send_time of
    // 21:00. The sound rows are available at this moment, so an unavailable one is due to the
    // spoilt column.
    At("2020-01-15 12:00");
    const char* const dates = R"({"start": "2020-01-15", "end": "2021-01-01", "ui_out": "2021-01-01", "type": 2,
        "started": "2020-01-01", "ended": "2021-01-01", "duration": 9999, "expire_at": "2021-01-01"})";
    const char* const days = R"({"start_date": "2020-01-01", "end_date": "2021-01-01", "week_days": "3",
        "checker": "true", "send_time": "21:00:00"})";
    const DateTime now = model.serverTime();
    // The row in sound is available as it stands; columns names those that are spoilt with
    // nonsense, one at a time.
    struct Case {
        const char *table, *sound, *columns;
        std::function<bool(int id)> isAvailable;
        const char* nonsense = "soon";
    };
    // The price 38.5 has an exact float value and can be compared with ==. "Rank" differs from
    // rank in case alone, which is enough to make it unreadable.
    const Case cases[] = {
        {"item_package", dates, "started,ended", [&](int id) { return ItemPackage::IsAvailablePackage(id, now); }},
        {"notice", dates, "start,end", [&](int id) { return statics.notice.Get(id)->CheckEvent({}); }},
        {"minimap", dates, "start,end", [&](int id) { return !statics.minimap.Get(id)->isExpired(); }},
        {"events", dates, "start,ui_out", [&](int id) { return Events::GetById(id)->GetLeftTime() > TimeSpan(); }},
        {"event_gifts", dates, "expire_at",
         [&](int id) { return !EventGifts::GetByCode(Text::From(id))->IsExpried(); }},
        {"maintenance", dates, "start", [&](int id) { return int(statics.maintenance.Get(id)->GetStatus()) != 0; }},
        {"permanent_event", days, "start_date,end_date",
         [&](int id) { return statics.permanent_event.Get(id)->IsEnabled(); }},
        {"local_push", days, "start_date,end_date",
         [&](int id) { return statics.local_push.Get(id)->CheckEnableAtCurrentDay(now, 0); }},
        {"payment", "{}", "max_pay_count_updated", [&](int id) { return Payment::GetPaymentById(id)->CheckEnabled(); }},
        {"market_price", R"({"price_set": "{\"HKD\": 38.5}"})", "price_set",
         [&](int id) { return statics.market_price.Get(Text::From(id))->GetMarketPrice("HKD") == 38.5f; }},
        {"coffee_cave", R"({"type": "rank"})", "type",
         [&](int id) { return statics.coffee_cave.Get(id)->MyType() == CoffeeCave::EType::rank; }, "Rank"},
        {"diru1_tube_tier", R"({"ratio": "20,30"})", "ratio",
         [&](int id) {
             // The nonsense "20" lacks the second share, so there is no value and the default
             // Shares steps in, whose down isn't 30.
             return statics.diru1_tube_tier.Get(id)->GetShares().value_or(Diru1TubeTier::Shares()).down == 30;
         },
         "20"},
        {"wendel_type_hvn", R"({"size": "2x1", "data": "1,0"})", "size,data",
         [&](int id) { return statics.wendel_type_hvn.Get(id)->GetShape().has_value(); }, "10x1"},
        {"event_mission", R"({"chk": 1})", "market",
         [&](int id) { return statics.event_mission.Get(Text::From(id))->CheckEnabled(); }, ""},
    };
    for (const Case& c : cases)
        for (const std::string& column : Text::Split(c.columns, ',')) {
            SCOPED_TRACE(c.table + (" " + column));
            Json rows = Json::Array();
            // The tables have different key columns, so the number goes into id, code and
            // market_item_id alike.
            for (const int id : {1, 2, 3})
                rows.Add(Json::Parse(c.sound).Set("id", id).Set("code", id).Set("market_item_id", id));
            rows[1].Set(column, c.nonsense);

            Log::Recorder log;
            Table(c.table, rows.Write());
            // Row 2 is asked twice, yet a single line may be logged; rows 1 and 3 must not suffer
            // from their neighbour.
            for (const int id : {1, 2, 3, 2}) EXPECT_EQ(c.isAvailable(id), id != 2) << id;
            EXPECT_EQ(log.Lines().size(), 1u) << log.Text();
            EXPECT_TRUE(log.Has(ELog::WARNING,
                                Text::Format("Row 2 of the table {0} is not available: bad \"{1}\"", c.table, column)));
        }
}

}  // namespace
