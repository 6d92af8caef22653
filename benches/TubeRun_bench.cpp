/*
 * Finds the slowest frame of a tube run, in processor time set against the machine's speed. Show
 * starts a whole run from made-up server data and takes it down again, and its Frame brings on
 * likes, turns, rewards and moves by the frame's number. With the same seed and the same events,
 * frame 40 of one show can be held against frame 40 of the next; LoudestFrame keeps the fastest
 * time of each number and reports the greatest of these.
 */
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <ctime>

#include "../tests/Player.h"
#include "Figure.h"
#include "KnownWork.h"
#include "core/GameConfig.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/tube/EveryoneTubeEffector.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/LocalDataManager.h"
#include "tools/WrittenStages.h"

namespace {

// A run of the tube against nineteen others.
class Show {
public:
    Show() {
        Engine::Reset();
        Random::Seed(1);
        Files::UseSaveFolder(_folder);
        LocalDataManager::Instance().Init("55");
        GameConfig::INGAME_TESTER = true;
        Statics& statics = Statics::Instance();
        for (const std::string table : {"diru1_tube_event", "tube_reward", "systems"})
            TableReader::Read(statics, table,
                              Json::Parse(Files::ReadContent("tables/" + table + ".json").value_or("")));
        TableReader::Read(statics, "diru1_tube_stage", Json::Parse(WrittenStages::Runs()));
        // Open on all weekdays from 2020 to 2999, so the run doesn't depend on the day the bench
        // is played.
        TableReader::Read(statics, "permanent_event", Json::Parse(R"([{"id": 32, "event_id": 32, "subevent_id": 7,
            "enabled": 1, "start_date": "2020-01-01 00:00:00", "end_date": "2999-01-01 00:00:00", "start": "00:00",
            "end": "00:00", "ui_out": "00:00", "week_days": "0,1,2,3,4,5,6", "checker": "true", "market": "google",
            "max_version": "999.0.0", "inc_country": "all", "timer_type": 1}])"));
        ServerModel& model = ServerModel::Instance();
        model.Apply("user_info", Json::Object().Set("id", "55"));
        // The counts fall from 2851 for player 1 to 20 for player 20, who is the user. That last
        // record takes its id from the model, so user_info has to be applied before.
        for (int i = 1; i <= 20; ++i) {
            const auto record = std::make_shared<ServerDatas::TubeInfo>();
            record->user_id = i == 20 ? model.user_id() : std::to_string(i);
            record->cnt = std::to_string(3000 - 149 * i);
            model.tube_info_set.Set(record->user_id, record);
        }
        EveryoneTubeManager::it().Init({});
        InGameStarter::StartEveryoneTube();
        // Waits at most 1200 frames and then goes on regardless, so whoever makes a Show asks
        // IsPlayable before using it.
        for (int frame = 0; frame < 1200 && !IsPlayable(); ++frame) Engine::Frame(Engine::FRAME, true);
    }
    ~Show() {
        InGameStarter::EndRunningStage();
        GameConfig::INGAME_TESTER = false;
        Engine::Reset();
        Files::RemoveFolder(_folder);
    }

    static bool IsPlayable() {
        const auto& touch = InGameController::Instance().Touch();
        return InGame::isInitialized && touch && touch->IsTouchable();
    }

    // Every tenth frame a box opens, with the most likes that there are; meanwhile the board falls.
    static void Frame(int number) {
        // Over 300 frames this makes 30 likes, 10 turns, 10 rewards and 5 moves. Frames 0, 60, 120
        // and so on carry both a like and a move.
        const int box = number % BoardSize::cells;
        if (number % 10 == 0) EveryoneTubeManager::it().UpdateLikeCount(box, 100);
        if (number % 30 == 5) EveryoneTubeManager::it().UpdateTurnCount(box, 1);
        if (number % 30 == 15)
            LayerManager::it().EffectLayer()->DisplayTubeRewardNormalItemEffect(box, ItemIdsData::ITEM, 3001, 1);
        if (number % 60 == 0) Player::FollowHint();
        Engine::Frame(Engine::FRAME, true);
        benchmark::DoNotOptimize(Camera::Main()->Collect(1136, 640).Points().size());
    }

private:
    const std::string _folder = Files::TemporaryFolder() + "/tube" + std::to_string(getpid());
};

}  // namespace

// The same five seconds several times; of each frame the fastest time counts, and of all frames the slowest.
static void LoudestFrame(benchmark::State& state) {
    constexpr int FRAMES = 300, SHOWS = 5;
    std::array<double, FRAMES> microseconds;
    microseconds.fill(INFINITY);
    double slowness = INFINITY;
    for (auto _ : state) {
        for (int i = 0; i < SHOWS; ++i) {
            const Show show;
            if (!Show::IsPlayable()) return state.SkipWithError("the run doesn't begin");
            slowness = std::min(slowness, KnownWork::Slowness());
            for (int frame = 0; frame < FRAMES; ++frame) {
                const std::clock_t start = std::clock();
                Show::Frame(frame);
                double& best = microseconds[std::size_t(frame)];
                // A delay that hits one show drops out: of 3000, 9000 and 3100 the 3000 stays.
                best = std::min(best, 1e6 * double(std::clock() - start) / CLOCKS_PER_SEC);
            }
        }
    }
    // At a slowness of 1.25, a frame of 5000 µs counts as 4000.
    state.counters["µs"] = *std::ranges::max_element(microseconds) / slowness;
}
BENCHMARK(LoudestFrame);
static const Figure LOUDEST = Figure::AtMost("slowest frame of a tube run", "LoudestFrame", "µs", 4000);
