/*
 * Plays the game through its own buttons and pointer and notes the processor time of each frame
 * under the name of the part being played. The frames all go through Step, which stamps them with
 * _part, so a method sets _part before it lets frames pass. GoOnUntil and Settle ask Sight what is
 * on the screen and tap it with _hand. Arrive comes first, since the later parts begin from a map
 * at rest; the figures are read from _frames afterwards.
 */
#include "Tour.h"

#include <algorithm>
#include <ctime>
#include <map>
#include <set>

#include "app/LoadingManager.h"
#include "core/ResourceName.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/drawing/Screen.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "tools/journey/Sight.h"

namespace {

// The buttons to press, the first that is there.
constexpr const char* TO_STAGE = "BTN_start BTN_next BTN_close BTN_confirm BTN_ok BTN_yes BTN_get BTN_skip BTN_stage";
constexpr const char* TO_MAP =
    "BTN_close BTN_later BTN_no BTN_skip BTN_next BTN_confirm BTN_ok BTN_yes BTN_get btnTouch";

// Of this thread alone.
double ProcessorMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

bool IsIn(const char* scene) { return Scene::Active().Name() == scene; }
bool IsOnMap() { return IsIn(ResourceName::SCENE_WORLDMAP) && !LoadingManager::Instance().IsShowing(); }

Vector2 Middle() { return {float(Screen::Width()) / 2, float(Screen::Height()) / 2}; }

}  // namespace

bool Tour::Arrive() {
    _part = "start";
    if (!GoOnUntil(IsOnMap, TO_MAP)) return false;
    _part = "arrival";
    return Settle();
}

bool Tour::Run() {
    if (!Arrive()) return false;
    LookRound();
    OpenPopups();
    return PlayStage();
}

int Tour::FramesAbove(double milliseconds) const {
    return int(std::ranges::count_if(_frames, [=](const Frame& frame) { return frame.milliseconds > milliseconds; }));
}

// Takes the slowest frame of each part, then the upper middle of these: from 20, 30, 50 and 90 ms
// it gives 50, and 0 when no part fits. With several parts, a single outlier doesn't decide the
// figure.
double Tour::Slowest(std::string_view part) const {
    std::map<std::string_view, double> slowest;
    for (const Frame& frame : _frames)
        if (frame.part.starts_with(part)) slowest[frame.part] = std::max(slowest[frame.part], frame.milliseconds);
    std::vector<double> sorted;
    for (const auto& [name, milliseconds] : slowest) sorted.push_back(milliseconds);
    std::ranges::sort(sorted);
    return sorted.empty() ? 0 : sorted[sorted.size() / 2];
}

std::string Tour::ToText() const {
    std::string lines;
    for (const Frame& frame : _frames) lines += Text::Format("{0}\t{1}\n", frame.part, frame.milliseconds);
    return lines;
}

// The slowness is asked for at frames 0, 60, 120 and so on and holds until the next asking: at 2,
// a frame of 30 ms is noted as 15. Asking and moving the hand come before the clock starts, so
// their own cost isn't in the frame.
void Tour::Step() {
    constexpr int FRAMES_A_SECOND = 60;
    if (_frames.size() % FRAMES_A_SECOND == 0) _lastSlowness = _slowness();
    _hand.Step();
    const double begin = ProcessorMilliseconds();
    Engine::Frame(Engine::FRAME, true);
    _frames.push_back({_part, (ProcessorMilliseconds() - begin) / _lastSlowness});
}

void Tour::Wait(double seconds) {
    for (int left = int(seconds / Engine::FRAME); left > 0; --left) Step();
}

// Looks for the goal before each frame, but acts only at every 18th, which leaves a tap time to
// take effect.
bool Tour::GoOnUntil(const std::function<bool()>& isThere, std::string_view ways) {
    constexpr int FRAMES_TO_THINK = 18, MOST_FRAMES = 36000;
    for (int frame = 0; !isThere(); ++frame) {
        if (frame == MOST_FRAMES) return false;
        if (frame % FRAMES_TO_THINK == 0) {
            // Hints count only while no popup is open; a button is sought when there is no move to
            // make.
            const auto move = Sight::TopPopup().empty() ? Sight::Hint() : std::nullopt;
            if (move) _hand.Play(move->from, move->to);
            else if (const auto way = Sight::Find(Sight::Buttons(), ways)) _hand.Tap(*way);
        }
        Step();
    }
    return true;
}

// Closes what has opened, until the map is at rest.
bool Tour::Settle() {
    constexpr double PAUSE = 0.4, QUIET = 2, LONGEST = 120;  // seconds
    double quiet = 0;
    for (double waited = 0; quiet < QUIET; waited += PAUSE) {
        if (waited > LONGEST) return false;
        Wait(PAUSE);
        const auto buttons = Sight::Buttons();
        // Five such looks in a row, 5 x 0.4 s, make the 2 s of quiet; a single other look starts
        // the count again.
        if (IsOnMap() && Sight::TopPopup().empty() && Sight::Find(buttons, "BTN_setting")) {
            quiet += PAUSE;
            continue;
        }
        quiet = 0;
        const auto way = Sight::Find(buttons, TO_MAP);
        _hand.Tap(way ? *way : buttons.size() == 1 ? buttons[0].point : Middle());
    }
    return true;
}

void Tour::LookRound() {
    constexpr Vector2 WAYS[] = {{-12, 0}, {0, -8}, {12, 0}, {0, 8}};  // pixels a frame
    constexpr int FRAMES = 30;
    _part = "pan";
    for (int round = 0; round < 4; ++round)
        for (const Vector2 way : WAYS) {
            // Begins half the way back, so that the drag is centred: at -12 a frame it goes from
            // 180 pixels right of the middle to 180 left.
            Vector2 at = Middle() - way * (FRAMES / 2);
            Input::Press(at, Input::MOUSE);
            for (int i = 0; i < FRAMES; ++i) {
                Step();
                Input::MoveTo(at = at + way, Input::MOUSE);
            }
            Input::Release(Input::MOUSE);
            Wait(0.5);
        }
    _part = "zoom";
    Input::MoveTo(Middle(), Input::MOUSE);
    for (const float turn : {1, -1, -1, 1}) {
        for (int i = 0; i < FRAMES; ++i) {
            // Eight turns for each entry, at frames 0, 4 and so on to 28: eight one way, sixteen
            // back and eight again, so they cancel out.
            if (i % 4 == 0) Input::TurnWheel(turn);
            Step();
        }
        Wait(0.5);
    }
    Settle();
}

void Tour::OpenPopups() {
    std::set<std::string> names;
    for (const auto& button : Sight::Buttons()) names.insert(button.name);
    names.erase("BTN_stage");
    for (const std::string& name : names)
        for (const char* time : {"first", "second"}) {
            const auto button = Sight::Find(Sight::Buttons(), name);
            if (!button) continue;
            _part = Text::Format("open {0} {1}", name, time);
            _hand.Tap(*button);
            Wait(2);
            _part = "close " + name;
            Settle();
        }
}

bool Tour::PlayStage() {
    _part = "to the stage";
    if (!GoOnUntil([] { return IsIn(ResourceName::SCENE_GAMEMAIN); }, TO_STAGE)) return false;
    _part = "stage";
    // Asks for the scene alone, not IsOnMap, so that frames still under the loading screen already
    // count as the return.
    if (!GoOnUntil([] { return IsIn(ResourceName::SCENE_WORLDMAP); }, TO_MAP)) return false;
    _part = "return";
    return GoOnUntil(IsOnMap, TO_MAP) && Settle();
}
