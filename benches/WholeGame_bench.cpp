#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <iostream>
#include <memory>
#include <sstream>

#include "Figure.h"
#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "core/ResourceName.h"
#include "data/statics/LocaleUrl.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "engine/values/Random.h"
#include "localserver/GameServer.h"
#include "tools/PretendSignIn.h"
#include "tools/WrittenStages.h"
#include "tools/journey/Journey.h"
#include "ui/popup/SimplePopup.h"

namespace {

double ProcessorMilliseconds() { return 1e3 * double(std::clock()) / CLOCKS_PER_SEC; }

// The whole game in a window, with a player who has come to stage 8 in a journey, on a day that invites to nothing new.
class ReturningPlayer {
public:
    ReturningPlayer() {
        setenv("LP_NUM_THREADS", "0", 0);  // what stands in for a graphics card then paints on this thread
        Http::AllowPlainAddresses(true);
        PretendSignIn::Install();
        DrivenDate::Start(DateTime(2026, 12, 28, 12));
        Random::Seed(5);
        _server = std::make_unique<Local::GameServer>(Local::GameServer::Options{
            .database = Files::SaveFolder() + "/server/world.db",
            .seed = 5,
            .tables = {{"stage", WrittenStages::Rows()}, {"diru1_tube_stage", WrittenStages::Runs()}}});
        StartOptions::Given().server = _server->Address();
        Device::SetNetworkStatus("WIFI");

        std::ostringstream report;
        std::streambuf* const terminal = std::cout.rdbuf(report.rdbuf());
        Open(ResourceName::SCENE_TITLE);
        Journey::Begin(8);
        Engine::Run(0, true);
        hasCome = Application::ExitCode() == 0;
        std::cout.rdbuf(terminal);
    }

    ~ReturningPlayer() {
        Engine::Reset();
        Screen::Close();
        StartOptions::Given() = {};
        Device::SetNetworkStatus(std::nullopt);
        DrivenDate::Stop();
    }

    // A new start of the program. False when the scene doesn't come within minutes.
    static bool Start(const char* first, const char* wanted) {
        Open(first);
        for (int waited = 0; waited < 300; ++waited) {
            if (Scene::Active().Name() == wanted && !LoadingManager::Instance().IsShowing()) return true;
            Wait(1);
        }
        return false;
    }

    // Of processor time, for a frame in which nobody does anything.
    static double MillisecondsAtRest() {
        constexpr double SECONDS_TO_SETTLE = 10;
        constexpr int TURNS = 5;
        Engine::showsEveryDriven = 1;
        Wait(SECONDS_TO_SETTLE);
        double fastest = INFINITY;
        for (int turn = 0; turn < TURNS; ++turn) {
            const double begin = ProcessorMilliseconds();
            Wait(1);
            fastest = std::min(fastest, (ProcessorMilliseconds() - begin) * Engine::FRAME);
        }
        Engine::showsEveryDriven = 0;
        return fastest;
    }

    bool hasCome = false;

private:
    static void Open(const char* scene) {
        Engine::Reset();
        Screen::Close();
        Screen::Open({"bench", 1136, 640, true});
        ServerStatics::LocaleUrl::s_locale = Json();
        Scene::Load(scene);
        Wait(0.1);
    }

    static void Wait(double seconds) {
        for (int frames = int(std::lround(seconds / Engine::FRAME)); frames > 0; --frames)
            Engine::Frame(Engine::FRAME, true);
    }

    std::unique_ptr<Local::GameServer> _server;
};

}  // namespace

static void WholeGame(benchmark::State& state) {
    for (auto _ : state) {
        const ReturningPlayer player;
        if (!player.hasCome) return state.SkipWithError("the journey has failed");

        const double begin = ProcessorMilliseconds();
        const bool isOnMap = player.Start(ResourceName::SCENE_TITLE, ResourceName::SCENE_WORLDMAP);
        if (!isOnMap) return state.SkipWithError("the map doesn't come");
        state.counters["ms to the map"] = ProcessorMilliseconds() - begin;
        state.counters["ms a frame on the map"] = player.MillisecondsAtRest();
        SimplePopup::Alert("Hello");
        state.counters["ms a frame behind a popup"] = player.MillisecondsAtRest();

        StartOptions::Given().stage = "STAGE_12";
        const bool isInStage = player.Start("StageLauncher", ResourceName::SCENE_GAMEMAIN);
        if (!isInStage) return state.SkipWithError("the stage doesn't come");
        state.counters["ms a frame on a stage"] = player.MillisecondsAtRest();
    }
}
BENCHMARK(WholeGame)->Iterations(1)->Repetitions(1);
static const Figure START = Figure::AtMost("whole game", "WholeGame", "ms to the map", 1000);
static const Figure MAP_AT_REST = Figure::AtMost("whole game", "WholeGame", "ms a frame on the map", 12);
static const Figure POPUP_AT_REST = Figure::AtMost("whole game", "WholeGame", "ms a frame behind a popup", 8);
static const Figure STAGE_AT_REST = Figure::AtMost("whole game", "WholeGame", "ms a frame on a stage", 5);
