#include "Figure.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

// A player with 3,000 stages behind them, of which the last ones are not uploaded yet. The frame that follows is
// counted too, as it hands the model to the thread that writes the cache.
static void BookAStageClear(benchmark::State& state) {
    constexpr int CLEARED = 3000, MOST_PENDING = 40;
    Engine::Reset();
    Preferences::SetText("SERVER_PID", "7");
    for (const std::string table : {"offline_action", "stage_reward", "item"})
        TableReader::Read(Statics::Instance(), table,
                          Json::Parse(Files::ReadContent("tables/" + table + ".json").value_or("")));
    Json stages = Json::Object();
    for (int i = 1; i <= CLEARED; ++i)
        stages.Set(Text::From(i), Json::Object().Set("star_cnt", 1).Set("cl_rwd_normal", "1600000000123"));
    ServerModel& model = ServerModel::Instance();
    model.Apply("stage_set", stages);
    model.Apply("user_info", Json::Object().Set("id", "7"));
    model.SetUpdateComplete();

    Server& server = Server::Instance();
    OfflineValidationDataManager& offline = OfflineValidationDataManager::Instance();
    int clears = 0;
    for (auto _ : state) {
        const int stage = clears++ % MOST_PENDING + 1;
        {
            const OfflineValidationDataManager::OneChange change;
            server.stage_attr_set({}, stage, Json::Object().Set("cash", 30).Set("star_cnt", 1), true);
            server.stage_info_set({}, stage + 1, 1, false, true);
            server.stage_reward_clear({}, stage, "normal", false, true);
        }
        Engine::Frame(Engine::FRAME, true);

        state.PauseTiming();
        ServerModel::FinishSaving();
        if (!Files::Exists(offline.FilePath())) state.SkipWithError("the log was not saved");
        if (stage == MOST_PENDING) offline.DeleteData(true);
        state.ResumeTiming();
    }
    if (model.user_attr->star != clears) state.SkipWithError("the clears were not booked");
    offline.DeleteData(true);
    ServerModel::DeleteCacheFile();
    Engine::Reset();
}
BENCHMARK(BookAStageClear);

static const Figure BOOKING_A_CLEAR =
    Figure::AtMostMicroseconds("a stage clear booked and saved", "BookAStageClear", 2000);
