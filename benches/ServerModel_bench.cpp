/*
 * Times how a small reply is applied to a large player model and how long the caller is held up by
 * saving it. The model is first filled by one big reply and its cache file checked for size. Each
 * pass then applies a reply with a single value and calls SaveIfDue(), while the rest of the
 * saving is waited for outside the time.
 */
#include "data/model/ServerModel.h"
#include "data/model/ServerModelCache.h"

#include "Figure.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace {

class CashListener : public Object, public IServerModelListener {
public:
    int heard = 0;
    // Counts whatever it hears; which key it hears is decided where it is added to the model.
    void ReceiveEvent(EEventListenerKey) override { ++heard; }
};

}  // namespace

// A player who has got far: the cache file has 500 KB.
static void ApplyAndSaveReply(benchmark::State& state) {
    ServerModel& model = ServerModel::Instance();
    model.Init(true);
    Preferences::SetText("SERVER_PID", "7");
    // Makes a set with the keys 0 to count - 1, all with the same content. The record is parsed
    // anew for each key.
    const auto records = [](int count, const char* record) {
        Json set = Json::Object();
        for (int i = 0; i < count; ++i) set.Set(Text::From(i), Json::Parse(record));
        return set;
    };
    Json data = Json::Object();
    data.Set("stage_set", records(6000, R"({"score":"123456", "play_time":"95", "star_cnt":"1", "stage_num":"1234",
                                            "cl_rwd_normal":"1600000000123"})"));
    data.Set("friend_set", records(500, R"({"user_id":"123456789", "heart_snd_tm":"1600000000123",
                                            "user_data":{"sess_tm":"1600000000"}})"));
    data.Set("item_set", records(300, R"({"count":"5", "item_id":"3001"})"));
    data.Set("user_flag_set", records(1000, R"({"key":"HIGH_LEVEL_MY_RANK", "value":"some text of a flag",
                                                "updated":"1600000000123"})"));
    model.ParseServerResponse(Json::Object().Set("_stm", 1600000000000.0).Set("data", data).Write());
    model.SetUpdateComplete();
    // Without a file, or with one below 500,000 bytes, the figure would stand for less work than
    // it claims, so the run is marked as failed.
    const auto size = Files::Size(ServerModel::FilePath());
    if (!size || *size < 500'000) state.SkipWithError("the cache file is too small");

    CashListener listener;
    model.AddEventListener(listener, ServerModel::EEventListenerKey::user_attr);
    for (auto _ : state) {
        // The cash is 5 in every reply, sent as text like the numbers in the sets above.
        model.ParseServerResponse(R"({"_stm":1600000000000, "data":{"user_attr":{"cash":"5"}}})");
        ServerModelCache::SaveIfDue();
        state.PauseTiming();
        // Waits until the save is through, so that the next pass doesn't run into one still under
        // way. The time thus covers only what happens before SaveIfDue() returns.
        ServerModel::FinishSaving();  // replies don't come that fast
        state.ResumeTiming();
    }
    // Shows that applying the replies did reach listeners. Without this check a reply that is
    // ignored would just look fast.
    if (!listener.heard) state.SkipWithError("nobody heard of it");
    state.counters["bytes"] = double(size.value_or(0));
    model.AutoSave = false;
    model.Init(true);
}
BENCHMARK(ApplyAndSaveReply);

static const Figure APPLYING_REPLY =
    Figure::AtMostMicroseconds("reply applied and 500 KB saved", "ApplyAndSaveReply", 2000);
