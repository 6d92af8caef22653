/*
 * Times how a large table comes back from its binary form. A table of shared rows is filled and
 * turned into bytes once; each timed pass then reads these bytes into an empty table. The fields
 * that Describe() names are those that go through the bytes.
 */
#include "engine/values/FieldsBinary.h"

#include "Figure.h"
#include "engine/values/Text.h"

namespace {

struct CachedRow {
    int number = 0, episode = 0, turn = 0, season = 0;
    std::string id, difficulty, reward, market, start, comment;
    float version = 0;
    std::vector<std::string> countries;

    void Describe(Fields& field) {
        FIELDS(field, number, episode, turn, season, id, difficulty, reward, market, start, comment, version);
        // The list is passed by itself because it carries a flag, which the FIELDS line has no
        // place for.
        field("countries", countries, Fields::ONLY_CACHED);
    }
};

using Table = OrderedMap<std::string, std::shared_ptr<CachedRow>>;

}  // namespace

// All static tables at the start of the game: 50,000 rows.
static void ReadTablesFromCache(benchmark::State& state) {
    Table table;
    for (int i = 0; i < 50'000; ++i) {
        auto row = std::make_shared<CachedRow>();
        row->number = i;
        row->id = Text::Format("STAGE_{0}", i);
        row->reward = "3:1001:5";
        row->market = "google,onestore,mycard";
        row->start = "2019-05-01 04:00:00";
        row->countries = {"KR", "US"};
        table.Set(row->id, row);
    }
    const std::string bytes = ToBytes(table);
    for (auto _ : state) {
        // A new table in each pass, so that reading begins with nothing. Freeing its 50,000 rows
        // is part of the time too.
        Table read;
        // The count is compared as well, since a read that reports success could still have
        // brought too few rows.
        if (!FromBytes(bytes, read) || read.Count() != table.Count()) state.SkipWithError("the cache was refused");
    }
}
BENCHMARK(ReadTablesFromCache);

static const Figure READING_CACHE = Figure::AtMostMicroseconds("cache of 50,000 rows", "ReadTablesFromCache", 100'000);
