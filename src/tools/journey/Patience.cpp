#include "tools/journey/Patience.h"

#include <algorithm>
#include <iostream>
#include <iterator>
#include <memory>
#include <vector>

#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "core/ResourceName.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Label.h"
#include "engine/network/Http.h"
#include "engine/objects/Scene.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "tools/journey/Hand.h"
#include "tools/journey/Sight.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

constexpr double LOOK = 0.1;  // seconds between two looks

// In the order in which somebody who wants to get on presses them
constexpr const char* ONWARDS =
    "FastForward BTN_close BTN_no BTN_cancel BTN_giveup BTN_skip BTN_next BTN_confirm BTN_ok BTN_get BTN_quit BTN_exit";
constexpr const char* TO_STAGE = "BTN_startObjFerrow BTN_startObjNormal BTN_startNormal BTN_start";

double SecondsPlayed() { return double(Trial::frames) * Engine::FRAME; }
using Trial::HasPopup, Trial::IsOnMap;

bool IsInStage() { return Scene::Active().Name() == ResourceName::SCENE_GAMEMAIN; }
bool IsStory() { return IsOnMap() && MissionScriptEventManager::Instance().playingEvent(); }
bool IsAlert(const std::string& popup) { return popup == "PopupNetworkUnavailable" || popup == "PopupSimple"; }

// The player can only wait.
bool HasToWait() {
    const bool isTitle = Scene::Active().Name() == ResourceName::SCENE_TITLE && !HasPopup();
    return isTitle || Scene::IsLoading() || LoadingManager::Instance().IsShowing() ||
           SimpleLoading::Covers(PopupManager::Instance().topPopup());
}

bool IsAtHome() {
    return IsOnMap() && !HasPopup() && !IsStory() && !HasToWait() && Sight::Find(Sight::Buttons(), "BTN_setting");
}

std::string TextsOf(const GameObject& object) {
    std::string all;
    for (const auto& label : object.GetComponentsInChildren<Label>())
        if (label->gameObject->IsActive() && !label->GetText().empty())
            all += (all.empty() ? "" : " | ") + Text::Replace(label->GetText(), "\n", " ");
    return all;
}

std::string Toast() {
    for (const auto& toast : GameObject::FindComponents<IndicatorUI>())
        if (toast->gameObject->IsActive()) return TextsOf(*toast->gameObject);
    return "";
}

std::vector<std::string> StepsOf(const std::string& way) {
    std::vector<std::string> steps;
    for (const std::string& step : Text::Split(way, '>')) steps.emplace_back(Text::Trim(step));
    return steps;
}

std::string TurnsLeft() {
    if (!InGame::IsGamePlaying) return "no stage";
    const InGameTurnCounter& turns = *InGameController::Instance().TurnCounter();
    return Text::Format("{0} turns, {1:0.#} seconds", turns.RemainTurn(), turns.RemainTime());
}

}  // namespace

int Patience::Play(std::istream& script) {
    Trial::beforeFrame = [this] { _network.AwaitAnswers(); };
    bool isGood = true;
    for (std::string line; isGood && std::getline(script, line) && !Application::IsQuitting();) {
        line = Text::Trim(line);
        if (line.empty()) continue;
        const size_t blank = std::min(line.find(' '), line.size());
        std::cout << "> " << line << std::endl;
        Begin();
        isGood = Do(line.substr(0, blank), std::string(Text::Trim(line.substr(blank))));
        if (!isGood) std::cout << "That can't be done; there is " << Sight::Describe() << std::endl;
    }
    if (const std::string& shot = StartOptions::Given().shot; !shot.empty()) isGood &= Screen::SavePicture(shot);
    _network.Set("ok");  // the server's thread must not wait for it any more
    Trial::beforeFrame = {};
    Trial::Close(_startServer);
    return isGood ? 0 : FAULT;
}

bool Patience::Do(const std::string& verb, const std::string& rest) {
    if (verb == "network") return _network.Set(rest);
    if (verb == "start") return Start();
    if (verb == "stage") return Stage();
    if (verb == "buttons") return Buttons();
    if (verb == "press") return Press(rest);
    if (verb == "steps") return TakeSteps(rest);
    if (verb == "enter") return EnterStage();
    if (verb == "move") return Move();
    if (verb == "sleep") return Sleep(rest);
    if (verb == "compare") return Compare();
    if (verb == "run") return Run(Text::ParseDouble(rest).value_or(0)), true;
    if (verb == "home") return GoToMap("home");
    if (verb == "rest") return Rest(Text::ParseInt(rest).value_or(0)), true;
    if (verb == "answer") return _triesAgain = rest == "retry", _triesAgain || rest == "close";
    return false;
}

// The verbs

bool Patience::Start() {
    Trial::Begin(_startServer, _hasStarted);
    _hasStarted = true;
    _alerts = 0;
    return GoToMap("start");
}

bool Patience::EnterStage() {
    constexpr int MOST = 30;  // taps
    for (int i = 0; i < MOST && !IsInStage(); ++i) {
        const auto buttons = Sight::Buttons();
        auto way = Sight::Find(buttons, TO_STAGE);
        if (!way && !HasPopup()) way = Sight::Find(buttons, "BTN_stage");
        if (way) Tap(*way);
        else TapOn();
        Run(1);
        while (HasToWait() && !IsInStage()) Look();
    }
    return IsInStage();
}

// The same board each time, or its last moves would take longer through one network than through another.
bool Patience::Stage() {
    Random::Seed(1);
    if (!EnterStage()) return false;
    Tell("way in", "");
    Trial::Settle();
    for (int i = 0; i < 5 && HasPopup(); ++i) {
        Trial::Take(Trial::BACK);
        Trial::Settle();
    }
    std::cout << Text::Format("    {0:0.0} s: in the stage", SecondsPlayed() - _begin) << std::endl;
    Random::Seed(1);
    Trial::Take(Trial::WIN);
    Begin();
    return GoToMap("stage");
}

bool Patience::Buttons() {
    std::vector<std::string> ids;
    for (const auto& [id, point, object, isButton] : Trial::Controls())
        if (isButton && !Text::Contains(id, "share")) ids.push_back(id);
    return std::ranges::all_of(ids, [this](const std::string& id) { return Press(id); });
}

bool Patience::Press(const std::string& way) {
    std::vector<std::string> steps = StepsOf(way);
    const std::string last = steps.back();
    steps.pop_back();
    for (const std::string& step : steps)
        if (!Trial::Take(step) || !Trial::Settle()) return false;
    Look();
    Begin();
    _isPopupPressed = true;
    if (!Trial::Take(last)) {
        std::cout << way << ": not there" << std::endl;
        return true;
    }
    return GoToMap(way);
}

bool Patience::TakeSteps(const std::string& way) {
    return std::ranges::all_of(StepsOf(way), [](const std::string& step) {
        const bool isTaken = Trial::Take(step);
        Trial::Settle();
        std::cout << "    " << Trial::Place() << std::endl;
        return isTaken;
    });
}

bool Patience::Move() {
    constexpr double LONGEST = 60;  // seconds
    for (const double end = SecondsPlayed() + LONGEST; !Sight::Hint() && SecondsPlayed() < end;) Look();
    const auto move = Sight::Hint();
    if (!move) return false;
    Hand hand;
    for (hand.Play(move->from, move->to); hand.IsBusy(); Trial::Frames(1)) hand.Step();
    std::cout << "    " << TurnsLeft() << std::endl;
    return true;
}

bool Patience::Sleep(const std::string& span) {
    static const std::map<char, double> UNITS = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}};
    const auto unit = UNITS.find(span.empty() ? ' ' : span.back());
    const auto count = Text::ParseDouble(span.substr(0, span.size() - (span.empty() ? 0 : 1)));
    if (unit == UNITS.end() || !count) return false;
    const double seconds = *count * unit->second;
    const std::string before = Standing::Now().ToText();
    DrivenDate::Advance(TimeSpan::FromSeconds(seconds));
    Engine::Frame(seconds + Engine::FRAME, false);
    Trial::Frames(1);
    std::cout << "    before: " << before << "\n    after:  " << Standing::Now().ToText() << "\n    " << TurnsLeft()
              << std::endl;
    return true;
}

// The device first sends what it has; the answer then puts the server's records in the place of its own.
bool Patience::Compare() {
    constexpr double LONGEST = 60;  // seconds
    struct Outcome {
        bool isOver = false, isAnswered = false;
        Standing here = {};
    };
    const auto outcome = std::make_shared<Outcome>();
    KeptCalls::SendAgain([outcome](bool) {
        outcome->here = Standing::Now();
        Server& server = Server::Instance();
        Json calls = Json::Array();
        for (const Server::Batch& call :
             {server.userAttr({}, true), server.item({}, true), server.stage_info({}, true), server.mission({}, true)})
            calls.Add(call);
        server.batch([outcome](bool isAnswered) { outcome->isOver = true, outcome->isAnswered = isAnswered; }, calls);
    });
    for (const double end = SecondsPlayed() + LONGEST; !outcome->isOver && SecondsPlayed() < end;) Look();
    const Standing there = Standing::Now();
    const bool isAgreed = outcome->isAnswered && outcome->here.AgreesWith(there);
    std::cout << "device: " << outcome->here.ToText()
              << "\nserver: " << (outcome->isAnswered ? there.ToText() : std::string("no answer")) << std::endl;
    return isAgreed;
}

void Patience::Rest(int minutes) {
    std::map<std::string, int> requests;  // by their paths
    Http::onSend = [&requests](const std::string& address) {
        const std::string& server = StartOptions::Given().server;
        ++requests[address.starts_with(server) ? address.substr(server.size()) : "elsewhere"];
    };
    for (int minute = 1; minute <= minutes; ++minute, requests.clear()) {
        Run(60);
        int sum = 0;
        std::string paths;
        for (const auto& [path, count] : requests) {
            sum += count;
            paths += Text::Format(", {0} {1}", count, path);
        }
        std::cout << Text::Format("rest: minute {0}, {1} requests{2}", minute, sum, paths) << std::endl;
    }
    Http::onSend = {};
}

// What a player does and sees

void Patience::Begin() {
    _begin = SecondsPlayed();
    _wait = {};
}

void Patience::Run(double seconds) {
    for (const double end = SecondsPlayed() + seconds; SecondsPlayed() < end && !Application::IsQuitting();) Look();
}

void Patience::Tap(Vector2 point) {
    _isPopupPressed = true;
    Trial::Tap(point);
}

void Patience::WatchPopup() {
    const Ref<QorPopup> popup = PopupManager::Instance().topPopup();
    if (std::exchange(_popup, popup) != popup) _isPopupPressed = false;
    _covered = popup && !_isPopupPressed && SimpleLoading::Covers(popup) ? _covered + LOOK : 0;
    if (_covered <= _wait.covered) return;
    _wait.covered = _covered;
    _wait.coveredPopup = Sight::TopPopup();
}

// Lets the game go on for a moment, and tells what is new then.
void Patience::Look() {
    constexpr size_t LONGEST = 160;  // characters of a popup's texts
    Trial::Frames(int(LOOK / Engine::FRAME));
    const std::string popup = Sight::TopPopup(), place = Trial::Place(), toast = Toast();
    if (HasToWait() || IsAlert(popup)) _wait.kept += LOOK;
    if (IsOnMap() && popup.empty() && !IsStory() && !IsAtHome()) _wait.closed += LOOK;
    WatchPopup();
    const auto open = PopupManager::Instance().opendPopupList();
    const int alerts =
        int(std::ranges::count_if(open, [](const auto& one) { return one && IsAlert(ShortTypeName(typeid(*one))); }));
    _wait.alerts += std::max(0, alerts - std::exchange(_alerts, alerts));

    const auto tell = [this](const std::string& name, const std::string& text) {
        if (_wait.first == 0) _wait.first = SecondsPlayed() - _begin;
        std::cout << Text::Format("    {0:0.0} s: {1} {2}", SecondsPlayed() - _begin, name, text.substr(0, LONGEST))
                  << std::endl;
    };
    if (std::exchange(_toast, toast) != toast && !toast.empty()) tell("toast", toast);
    if (popup == "PopupTalkBox" || std::exchange(_place, place) == place) return;
    if (popup.empty()) tell(place, "");
    else tell(popup, TextsOf(*PopupManager::Instance().topPopup()->gameObject));
}

void Patience::TapOn() {
    ++_wait.taps;
    const auto buttons = Sight::Buttons();
    auto way = _triesAgain && IsAlert(Sight::TopPopup()) ? Sight::Find(buttons, "BTN_confirm BTN_ok") : std::nullopt;
    if (!way) way = Sight::Find(buttons, ONWARDS);
    if (!way && buttons.size() == 1) way = buttons[0].point;  // a lesson points at it
    const std::string before = Trial::Face();
    _isPopupPressed = true;
    if (way) Tap(*way);
    else Trial::Take(Trial::MIDDLE);
    Run(LOOK * 5);
    if (Trial::Face() == before && HasPopup()) Trial::Take(Trial::BACK);
}

// Until the map is the player's and stays so for a moment.
bool Patience::GoToMap(const std::string& what) {
    constexpr double LONGEST = 15 * 60, READING = 1.5, REST = 2.5;  // seconds
    constexpr int MOST = 60;                                        // taps
    bool isThere = false;
    for (double quiet = 0;
         !isThere && SecondsPlayed() - _begin < LONGEST && _wait.taps < MOST && !Application::IsQuitting();) {
        const std::string before = _place;
        Look();
        if (Sight::TopPopup() == "PopupTalkBox") {
            Trial::Take(Trial::MIDDLE);
            continue;
        }
        quiet = HasToWait() || IsStory() || before != _place ? 0 : quiet + LOOK;
        if (quiet < READING) continue;
        if (IsAtHome()) {
            isThere = quiet >= REST;
        } else {
            TapOn();
            quiet = 0;
        }
    }
    _wait.all = SecondsPlayed() - _begin - REST;
    Tell(what, isThere ? "" : ", never on the map");
    return isThere;
}

void Patience::Tell(const std::string& what, const std::string& fault) const {
    std::cout << Text::Format(
                     "{0}: first {1:0.0} s, kept {2:0.0} s, all {3:0.0} s, closed {4:0.0} s, covered {5:0.0} s", what,
                     _wait.first, _wait.kept, _wait.all, _wait.closed, _wait.covered)
              << Text::Format(" {0}, {1} alerts, {2} taps{3}", _wait.coveredPopup, _wait.alerts, _wait.taps, fault)
              << std::endl;
}
