/*
 * Compares the game's JSON parser with nlohmann's on the same text of 4.5 MB. The figure asks for
 * a ratio instead of a time, so both benchmarks have to stay registered under the names it uses.
 */
#include "engine/values/Json.h"

#include <nlohmann/json.hpp>

#include "Figure.h"

// Like a table of the game: 4.5 MB of rows with numbers, texts and short lists.
static const std::string& Table() {
    // Built at the first call and kept, so both parsers read the very same text.
    static const std::string table = [] {
        std::string text = "{\"rows\":[";
        for (int i = 0; text.size() < 4'500'000; ++i) {
            const std::string number = std::to_string(i);
            // Row 7 begins {"id":7,"name":"STAGE_7","weight":7.50 and has its count as the text
            // "7". The first row alone goes without a comma before it.
            text += (i ? ",{" : "{") + ("\"id\":" + number) + ",\"name\":\"STAGE_" + number +
                    "\",\"weight\":" + number + ".50,\"is_open\":true,\"goals\":[" + number +
                    ",12,\"BLOCK_RED\"],\"reward\":{\"kind\":\"COIN\",\"count\":\"" + number + "\"}}";
        }
        return text + "]}";
    }();
    return table;
}

static void ReadTable(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(Table()));
}
BENCHMARK(ReadTable);

static void nlohmann_json(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::json::parse(Table()));
}
BENCHMARK(nlohmann_json);

static const Figure READING = Figure::TimesAsFast("json table", "ReadTable", "nlohmann_json", 5);
