/*
 * Times how the static tables are loaded from their cache file. The file is written once, by
 * parsing an answer with 50,000 rows, and each pass reads it into a new Statics. All this happens
 * in a temporary save folder, and the former one is put back at the end.
 */
#include "Figure.h"
#include "data/statics/Statics.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

// The start of the game, from the encrypted file that the last answers left: 50,000 stages, 12 MB of JSON.
static void LoadStaticTables(benchmark::State& state) {
    const std::string folder = Files::SaveFolder();
    Files::UseSaveFolder(Files::TemporaryFolder() + "/tables");
    Json rows = Json::Array();
    for (int i = 1; i <= 50'000; ++i) {
        Json row = Json::Object();
        row.Set("number", i).Set("id", Text::Format("STAGE_{0}", i)).Set("ui_mode", i % 2).Set("turn", 0);
        row.Set("data", "QlpoOTFBWSZTWQ").Set("start_date", "2019-05-01 04:00:00").Set("deploy", "DEV,STAGE,SERVICE");
        row.Set("market", "google").Set("min_version", "1.0.0").Set("max_version", "999.999.999");
        rows.Add(row.Set("inc_country", "all").Set("dec_country", ""));
    }
    // A passing Statics takes the answer and is gone at once, so what the loop finds can only come
    // from the file.
    Statics().Parse(Json::Object().Set("stage", Json::Object().Set("version", 1).Set("data", rows)));
    for (auto _ : state) {
        Statics statics;
        // Asked for the versions, it loads the tables as well, which the count of rows right after
        // it relies on.
        statics.GetLocalSavedVersions();
        if (statics.stage.Count() != rows.Count()) state.SkipWithError("rows are missing");
    }
    // Deleted while the temporary folder is still set, so that a cache in the former folder isn't
    // touched.
    Statics::DeleteCacheFile();
    Files::UseSaveFolder(folder);
}
BENCHMARK(LoadStaticTables);

static const Figure LOADING_TABLES = Figure::AtMostMicroseconds("tables of 50,000 rows", "LoadStaticTables", 100'000);
