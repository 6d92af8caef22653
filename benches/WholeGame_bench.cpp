#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include <functional>
#include <iostream>
#include <memory>
#include <numeric>
#include <sstream>
#include <vector>

#include "Figure.h"
#include "Tour.h"
#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "core/ResourceName.h"
#include "data/statics/LocaleUrl.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "engine/values/Random.h"
#include "localserver/GameServer.h"
#include "tools/PretendAdverts.h"
#include "tools/PretendSignIn.h"
#include "tools/WrittenStages.h"
#include "tools/journey/Journey.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapWeatherManager.h"

namespace {

// Processor time, as on a machine that takes so long to lay a picture over the window: painting is most of the work, so
// bounds hold on any machine, however busy.
class Stopwatch {
public:
    // The fastest of some turns.
    static double Milliseconds(int turns, const std::function<void()>& work) {
        double fastest = INFINITY, fastestFill = INFINITY;
        for (; turns > 0; --turns) {
            fastestFill = std::min(fastestFill, Take(FillWindow) / FILLS);
            fastest = std::min(fastest, Take(work));
        }
        return fastest / fastestFill * USUAL_FILL;
    }

    // Of frames at rest, the usual one of many turns: a bird that comes by, or a pause of what moves, doesn't count.
    // Most of such a frame goes into showing the window. That depends on the machine's memory, while painting depends
    // on its processor. So showing counts as 2 ms on any machine, and only what a frame takes beyond that is compared
    // with painting. Whoever makes showing itself slower doesn't see it here.
    static double UsualMilliseconds(int turns, const std::function<void()>& work) {
        constexpr int BETWEEN_FILLS = 60;
        std::vector<double> all, fills, showings;
        for (int turn = 0; turn < turns; ++turn) {
            if (turn % BETWEEN_FILLS == 0) {
                fills.push_back(Take(FillWindow) / FILLS);
                showings.push_back(Take(ShowAgain) / SHOWINGS);
            }
            all.push_back(Take(work));
        }
        const double showing = Middle(showings);
        return USUAL_SHOWING + (Middle(all) - showing) / Middle(fills) * USUAL_FILL;
    }

    // How much longer painting takes at the moment, for work that can't be repeated.
    static double Slowness() {
        WaitForPainting();
        return Take(FillWindow) / FILLS / USUAL_FILL;
    }

private:
    static constexpr double USUAL_FILL = 5;  // milliseconds
    static constexpr double USUAL_SHOWING = 2;
    static constexpr int FILLS = 20, SHOWINGS = 20;

    static double Take(const std::function<void()>& work) {
        const std::clock_t begin = std::clock();
        work();
        return 1e3 * double(std::clock() - begin) / CLOCKS_PER_SEC;
    }

    // The average of the middle half. Frames on a stage have two usual lengths, and the median jumps between them.
    static double Middle(std::vector<double>& values) {
        std::ranges::sort(values);
        const auto quarter = std::ptrdiff_t(values.size() / 4);
        return std::accumulate(values.begin() + quarter, values.end() - quarter, 0.0) /
               double(values.size() - 2 * quarter);
    }

    static void WaitForPainting() {
        DrawingDevice::Picture(1, 1, [] {});
    }

    static void ShowAgain() {
        for (int i = 0; i < SHOWINGS; ++i) DrawingDevice::Show(DrawingDevice::LayPicture);
        WaitForPainting();
    }

    static void FillWindow() {
        constexpr int SIDE = 64;
        const auto image = std::make_shared<Texture::Image>(SIDE, SIDE);
        const int width = Screen::Width(), height = Screen::Height();
        DrawList list;
        list.Clear({{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {}}, false, {}, width, height});
        for (int i = 0; i < FILLS; ++i)
            list.AddPicture({}, {0, 0, float(width), float(height)}, {image, {0, 0, SIDE, SIDE}, {}, 1, {}});
        DrawingDevice::Picture(width, height, [&list] { DrawingDevice::Draw(list, list.Batches()); });
    }
};

// The whole game in a window, with a player who has come to stage 8 in a journey, on a day that invites to nothing new.
class ReturningPlayer {
public:
    ReturningPlayer() {
        Engine::KeepHeapSmall();
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        setenv(PAINTERS, "0", 1);  // what stands in for a graphics card then paints on this thread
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
        Open(ResourceName::SCENE_TITLE);
        hasCome = hasCome && Tour([] { return 1.0; }).Arrive();  // takes what the journey has left unseen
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

    // For a frame in which nobody does anything.
    static double MillisecondsAtRest() {
        constexpr double SECONDS_TO_SETTLE = 10;
        constexpr int FRAMES = 900;
        Engine::showsEveryDriven = 1;
        Wait(SECONDS_TO_SETTLE);
        const double frame = Stopwatch::UsualMilliseconds(FRAMES, [] { Engine::Frame(Engine::FRAME, true); });
        Engine::showsEveryDriven = 0;
        return frame;
    }

    // From a new start on. False when it doesn't get round. Only what the game does itself is counted, so painting is
    // left to other threads.
    static bool Go(Tour& tour) {
        setenv(PAINTERS, "2", 1);
        Open(ResourceName::SCENE_TITLE);
        Engine::showsEveryDriven = 1;
        const bool isRound = tour.Run();
        Engine::showsEveryDriven = 0;
        setenv(PAINTERS, "0", 1);
        return isRound;
    }

    bool hasCome = false;

private:
    static constexpr const char* PAINTERS = "LP_NUM_THREADS";

    static void Open(const char* scene) {
        Engine::Reset();
        PretendAdverts::Install(PretendAdverts::EOutcome::WATCHED);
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

        bool isOnMap = false;
        state.counters["ms to the map"] = Stopwatch::Milliseconds(
            3, [&] { isOnMap = player.Start(ResourceName::SCENE_TITLE, ResourceName::SCENE_WORLDMAP); });
        if (!isOnMap) return state.SkipWithError("the map doesn't come");
        state.counters["ms a frame on the map"] = player.MillisecondsAtRest();
        const auto sky = WorldMapManager::Instance()->WeatherManager();
        sky->SetWeather("snow", "day", true);
        state.counters["ms a frame in the snow"] = player.MillisecondsAtRest();
        sky->SetWeather("fine", "day", true);
        SimplePopup::Alert("Hello");
        state.counters["ms a frame behind a popup"] = player.MillisecondsAtRest();

        StartOptions::Given().stage = "STAGE_12";
        const bool isInStage = player.Start("StageLauncher", ResourceName::SCENE_GAMEMAIN);
        if (!isInStage) return state.SkipWithError("the stage doesn't come");
        state.counters["ms a frame on a stage"] = player.MillisecondsAtRest();

        StartOptions::Given().stage.clear();
        Tour tour(Stopwatch::Slowness);
        const bool isRound = player.Go(tour);
        if (const char* file = std::getenv("TOUR")) Files::Write(file, tour.ToText());
        if (!isRound) return state.SkipWithError("the tour doesn't get round");
        state.counters["frames above 16.7 ms in the tour"] = tour.FramesAbove(16.7);
        state.counters["frames above 33 ms in the tour"] = tour.FramesAbove(33);
        state.counters["ms when a popup opens"] = tour.Slowest("open");
        state.counters["ms of the return to the map"] = tour.Slowest("return");
    }
}
BENCHMARK(WholeGame)->Iterations(1)->Repetitions(1);
static const Figure START = Figure::AtMost("whole game", "WholeGame", "ms to the map", 600);
static const Figure MAP_AT_REST = Figure::AtMost("whole game", "WholeGame", "ms a frame on the map", 13);
static const Figure SNOW_AT_REST = Figure::AtMost("whole game", "WholeGame", "ms a frame in the snow", 20);
static const Figure POPUP_AT_REST = Figure::AtMost("whole game", "WholeGame", "ms a frame behind a popup", 6);
static const Figure STAGE_AT_REST = Figure::AtMost("whole game", "WholeGame", "ms a frame on a stage", 7);
static const Figure SLOW_FRAMES = Figure::AtMost("whole game", "WholeGame", "frames above 16.7 ms in the tour", 100);
static const Figure HALTS = Figure::AtMost("whole game", "WholeGame", "frames above 33 ms in the tour", 15);
static const Figure POPUP_OPENING = Figure::AtMost("whole game", "WholeGame", "ms when a popup opens", 35);
static const Figure RETURN_TO_MAP = Figure::AtMost("whole game", "WholeGame", "ms of the return to the map", 50);
