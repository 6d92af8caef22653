/*
 * Times what the game does when a stage is cleared offline: the clear is booked, the events take
 * their part, one frame runs and the model is saved. Tables, a far advanced player and all events
 * are set up first, since the booking works on them. Each pass books one clear, then waits for the
 * save and checks the log outside the time. Checks at the end make sure that stars were counted
 * and events were running, so that a fast result can't come from work left out.
 */
#include "Figure.h"
#include "data/model/ServerModel.h"
#include "data/model/ServerModelCache.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

// All live events at once, which no calendar has. Each of them books what the clear brings there.
static void RunEveryEvent() {
    // Rounds last from yesterday until two days from now, so they are still running if midnight
    // passes during the benchmark.
    const DateTime today = DateTime::UtcNow().Date();
    TableReader::Read(Statics::Instance(), "systems", Json::Parse(R"([{"key": "old_event_enable", "value": "1"}])"));
    Json rounds = Json::Array();
    for (const EventHelper::EventBase* event : EventHelper::EventInstances()) {
        // One round for each known event, with its id used as the id of the round too, which keeps
        // the rounds apart.
        Json round = Json::Object().Set("id", event->EventId()).Set("event_id", event->EventId()).Set("enabled", 1);
        round.Set("subevent_id", 7).Set("checker", "true").Set("week_days", "0,1,2,3,4,5,6");
        round.Set("max_version", "999.0.0").Set("market", "google").Set("inc_country", "all");
        round.Set("start", "00:00").Set("ui_out", "00:00").Set("end", "00:00");
        round.Set("start_date", today.AddDays(-1).ToText()).Set("end_date", today.AddDays(2).ToText());
        rounds.Add(round);
    }
    TableReader::Read(Statics::Instance(), "permanent_event", rounds);
    // Stopped and started again only after both tables are read, and followed by PreCheck(), so
    // that the new rounds are there when the events are looked at.
    ServerModel::Instance().timeSimulator->Stop();
    ServerModel::Instance().timeSimulator->Start();
    EventHelper::PreCheck(false);
}

// A player with 3,000 stages behind them, of which the last ones are not uploaded yet. Counted too is that the model
// goes to the thread that writes its cache.
static void BookAStageClear(benchmark::State& state) {
    // The stages go round from 100 to 139: clear 0 books stage 100, clear 39 books 139 and clear
    // 40 is back at 100. All of them lie within the 3,000 that the player has already cleared.
    constexpr int CLEARED = 3000, MOST_PENDING = 40, FIRST = 100;
    Engine::Reset();
    Preferences::SetText("SERVER_PID", "7");
    for (const std::string table : {"offline_action", "stage_reward", "item"})
        TableReader::Read(Statics::Instance(), table,
                          Json::Parse(Files::ReadContent("tables/" + table + ".json").value_or("")));
    Json stages = Json::Object();
    for (int i = 1; i <= CLEARED; ++i)
        stages.Set(Text::From(i), Json::Object().Set("star_cnt", 1).Set("cl_rwd_normal", "1600000000123"));
    ServerModel& model = ServerModel::Instance();
    model.UpdateStm();
    model.Apply("stage_set", stages);
    model.Apply("user_info", Json::Object().Set("id", "7"));
    model.SetUpdateComplete();
    RunEveryEvent();

    Server& server = Server::Instance();
    OfflineValidationDataManager& offline = OfflineValidationDataManager::Instance();
    int clears = 0;
    const auto bookOne = [&] {
        const int stage = FIRST + clears++ % MOST_PENDING;
        {
            // Lives just as long as the calls that make up one clear. The braces end it before the
            // frame runs and the model is saved, so those must stay outside.
            const OfflineValidationDataManager::OneChange change;
            server.stage_attr_set({}, stage, Json::Object().Set("cash", 30).Set("star_cnt", 1), true);
            // The stage after the cleared one, 101 after a clear of stage 100.
            server.stage_info_set({}, stage + 1, 1, false, true);
            server.stage_reward_clear({}, stage, "normal", false, true);
            Json eventCalls = Json::Array();
            EventHelper::UpdateClearBatch(eventCalls, true);
        }
        Engine::Frame(Engine::FRAME, true);
        ServerModelCache::SaveIfDue();
    };
    bookOne();  // the first picture that is asked for brings the list of all, which a player in a stage has long had
    long flushes = 0;
    for (auto _ : state) {
        const long before = Figure::Flushes();
        bookOne();
        // Only what is flushed while bookOne() runs is added; flushes during the wait for the save
        // below are not.
        flushes += Figure::Flushes() - before;
        state.PauseTiming();
        ServerModel::FinishSaving();
        // Has to come before the deletion below, which would take away the very file it looks for.
        if (!Files::Exists(offline.FilePath())) state.SkipWithError("the log was not saved");
        // Empties the log after every 40 clears, just when the stages start over, so it doesn't
        // grow with the number of passes. The untimed first clear counts too, so the first time is
        // after 39 passes.
        if (clears % MOST_PENDING == 0) offline.DeleteData(true);
        state.ResumeTiming();
    }
    state.counters["waits for the disk"] = double(flushes) / double(state.iterations());
    // One star for each clear, the untimed first one included, since bookOne() counts it in clears
    // as well.
    if (model.user_attr->star != clears) state.SkipWithError("the clears were not booked");
    if (EventHelper::GetActives().size() < 20) state.SkipWithError("the events don't run");
    offline.DeleteData(true);
    ServerModel::DeleteCacheFile();
    Engine::Reset();
}
BENCHMARK(BookAStageClear);
static const Figure BOOKING_A_CLEAR =
    Figure::AtMostMicroseconds("a stage clear booked and saved", "BookAStageClear", 2000);
static const Figure WAITING_FOR_THE_DISK =
    Figure::AtMost("a stage clear booked and saved", "BookAStageClear", "waits for the disk", 3);
