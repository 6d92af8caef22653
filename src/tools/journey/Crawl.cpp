/*
 * Presses its way through the game as a player might, and tells what looks like a fault. Run keeps
 * a queue of screens, each known by the steps that lead there from the start. Explore tries a
 * screen's controls singly, twice and in pairs, and queues the new screens they open; Return or
 * Reach finds the way back between two tries. Most steps end in Check, which turns log errors and
 * stuck states into faults. Without a crawl in the start options, GoAndTell walks one given way
 * and describes each stop.
 */
#include "tools/journey/Crawl.h"

#include <algorithm>
#include <cstdio>
#include <iostream>
#include <optional>
#include <utility>

#include "app/StartOptions.h"
#include "core/ResourceName.h"
#include "engine/Application.h"
#include "engine/drawing/Screen.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "tools/journey/Inspection.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/script/MissionScriptEventManager.h"

namespace {

using Way = std::vector<std::string>;

std::string ToText(const Way& way) { return way.empty() ? "(start)" : Text::Join(way, " > "); }

Way Then(Way way, const std::string& step) {
    way.push_back(step);
    return way;
}

using Trial::HasPopup;
bool AsksToLeave(const std::string& place) {
    return Text::Contains(place, "PopupExitApp") || Text::Contains(place, "PopupInGameExit");
}

// Hearts grow by themselves.
std::string ChangeOfGoods(const Standing& before, const Standing& now) {
    // Each change starts with a blank, as in " stars 3->4", so the text can follow a place's name
    // directly. Empty means that nothing has changed.
    std::string change;
    const auto add = [&](const char* name, int a, int b) {
        if (a != b) change += Text::Format(" {0} {1}->{2}", name, a, b);
    };
    add("stage", before.stage, now.stage);
    add("stars", before.stars, now.stars);
    add("coins", before.cash, now.cash);
    if (before.items != now.items)
        change += " items " + Text::Join(before.items, ",") + "->" + Text::Join(now.items, ",");
    return change;
}

}  // namespace

Crawl::Crawl(Trial::StartServer startServer, const std::string& part, const std::string& way)
    : _startServer(std::move(startServer)) {
    // Text that doesn't fit the pattern "1/4" leaves the members with the values they had.
    std::sscanf(part.c_str(), "%d/%d", &_part, &_parts);
    // Steps are parted by ">", as ToText prints them, so a way copied from the output can be given
    // here again.
    for (const std::string& step : Text::Split(way, '>'))
        if (!Text::Trim(step).empty()) _first.emplace_back(Text::Trim(step));
    // The same part draws the same random pairs in each run, which lets a fault be repeated.
    _random.Seed(std::uint64_t(_part));
}

int Crawl::Run() {
    const int listener = Log::Listen([this](const Log::Line& line) { _log.push_back(line); });
    if (StartOptions::Given().crawl.empty()) return GoAndTell();
    if (!Start()) Blame("the first screen can't be reached", {}, Sight::Describe());
    Check({}, true);
    _firstPlace = Trial::Place();
    const long end = StartOptions::Given().frames;
    // New screens join at the back, so those a few steps away come before deeper ones. The frame
    // limit is looked at only between two screens, and 0 means none.
    for (_waiting = {{{}, 0}}; !_waiting.empty() && (end == 0 || Trial::frames < end); _waiting.pop_front())
        if (const Screen next = _waiting.front(); Reach(next.way)) Explore(next);
    Trial::Close(_startServer);
    Log::StopListening(listener);
    std::cout << Text::Format("End: {0} presses on {1} screens, {2} starts, {3} screens left, {4} faults", _presses,
                              int(_places.size()), _starts, int(_waiting.size()), int(_faults.size()))
              << std::endl;
    return _faults.empty() ? 0 : FAULT;
}

int Crawl::GoAndTell() {
    // The steps are taken out of _first, so that Start only opens the game and each step can be
    // told by itself below.
    const Way way = std::exchange(_first, {});
    const auto tell = [&](const std::string& step) {
        std::cout << step << ": " << Trial::Place() << "; " << Standing::Now().ToText() << "\n   ";
        for (const Trial::Control& control : Trial::Controls()) std::cout << " " << control.id << ",";
        std::cout << std::endl;
    };
    bool isThere = Start();
    tell("(start)");
    for (const std::string& step : way) {
        if (!isThere || Application::IsQuitting()) break;
        isThere = Trial::Take(step);
        if (!isThere) std::cout << "There is no " << step << std::endl;
        Check({step}, Trial::Settle());
        if (isThere) tell(step);
    }
    const std::string& shot = StartOptions::Given().shot;
    // A picture that can't be saved fails the run, and one that can doesn't hide a step that
    // failed before.
    if (!shot.empty()) isThere &= ::Screen::SavePicture(shot);
    Trial::Close(_startServer);
    return isThere ? 0 : FAULT;
}

// Finding the way

bool Crawl::Start() {
    ++_starts;
    if (!Trial::Open(_startServer)) return false;
    return Go(_first);
}

bool Crawl::Go(const Way& way) {
    // The first step that can't be taken, doesn't settle or ends the game stops the way, and the
    // rest isn't tried.
    return std::ranges::all_of(way, [](const std::string& step) {
        return Trial::Take(step) && Trial::Settle() && !Application::IsQuitting();
    });
}

bool Crawl::Reach(const Way& way) {
    if (!Start() || !Go(way)) return false;
    // Waiting lines are delivered and dropped, so that what happened on the way isn't blamed on
    // the next press.
    Log::Deliver();
    _log.clear();
    return true;
}

// Tries the cheap ways first: closing popups with the back key, then walking the way again if the
// game stands at its first place. Only after that is the game started anew.
bool Crawl::Return(const Way& way, const std::string& face) {
    constexpr int MOST = 6;  // popups
    // One popup may show several things. What is on the map comes and goes.
    const auto isThere = [&] {
        const std::string now = Trial::Face();
        // With a popup open the whole face has to be the same. Without one it is enough that the
        // place in front of " |" is.
        return !Application::IsQuitting() && (HasPopup() ? now == face : face.starts_with(Trial::Place() + " |"));
    };
    for (int i = 0; i < MOST && HasPopup() && !isThere() && !Application::IsQuitting(); ++i) {
        Trial::Take(Trial::BACK);
        Trial::Settle();
    }
    if (isThere()) return true;
    const bool isAtFirst = !Application::IsQuitting() && Trial::Place() == _firstPlace;
    if (isAtFirst && Go(way) && isThere()) return true;
    return Reach(way);
}

// False means only that the step couldn't be taken. Faults and even the end of the game are told
// by other means, so callers have to look at outcome.quits.
bool Crawl::Take(const Way& way, Outcome& outcome) {
    const Standing before = Standing::Now();
    std::cout << "    " << ToText(way) << std::endl;  // the last one, should the game end with it
    if (!Trial::Take(way.back())) return false;
    ++_presses;
    const bool isSettled = Trial::Settle();
    outcome.quits = Application::IsQuitting();
    if (!outcome.quits) {
        const Standing now = Standing::Now();
        outcome = {Trial::Place(), Trial::Face(), ChangeOfGoods(before, now)};
        // Both standings are taken around this one press, so a loss can be blamed on the last step
        // of the way.
        if (const std::string lost = now.LostSince(before); !lost.empty()) Blame("the player has lost", way, lost);
        CheckTexts(way);
    }
    Check(way, isSettled);
    return true;
}

// What is tried on a screen

void Crawl::Explore(const Screen& screen) {
    const std::string place = Trial::Place(), face = Trial::Face();
    // A face is marked as seen even when its place has had its share of faces, so it won't be
    // queued again by PressOne.
    if (!_faces.insert(face).second || _places[place] >= MOST_FACES) return;
    const bool isNew = ++_places[place] == 1;
    std::cout << Text::Format("{0} {1}: {2}", std::string(size_t(screen.depth), '>'), place, ToText(screen.way))
              << std::endl;
    auto controls = Trial::Controls();
    // On a popup a control is remembered for each face, and elsewhere for the place, since the
    // face there changes by itself and the same buttons would be pressed over and over.
    const std::string where = HasPopup() ? face : place;
    std::erase_if(controls, [&, count = 0](const Trial::Control& control) mutable {
        // Only the controls of the first screen are shared out among the parts. Deeper screens are
        // reached through a control of this part, so all of theirs belong to it.
        const bool isOfThisPart = screen.depth > 0 || count++ % _parts == _part % _parts;
        return !_pressed.insert(where + control.id).second || !isOfThisPart;
    });
    // The back key is tried once for each place. It leaves the screen, which does no harm, as the
    // loops below find their way back before each press.
    if (isNew) GoBack(screen.way);
    const bool isMapAgain = place == ResourceName::SCENE_WORLDMAP && place != _firstPlace;  // a crawl of its own
    if (screen.depth >= MOST_DEPTH || isMapAgain) return;
    for (const Trial::Control& control : controls)
        if (Return(screen.way, face)) PressOne(screen, face, control);
    if (isNew) PressPairs(screen.way, face, controls);
}

void Crawl::PressOne(const Screen& screen, const std::string& face, const Trial::Control& control) {
    const Way way = Then(screen.way, control.id);
    // This has to be asked before the press, because afterwards the question whether to leave may
    // be gone, and a game that ends on request is no fault.
    const bool asksToLeave = AsksToLeave(Trial::Place());
    Outcome outcome;
    if (!Take(way, outcome)) return;
    if (outcome.quits && !asksToLeave) Blame("the game ends", way, face);
    if (outcome.quits) return;
    // The new screen isn't explored at once but waits its turn, one level deeper.
    if (outcome.face != face && !_faces.contains(outcome.face)) _waiting.push_back({way, screen.depth + 1});
    // A button that changed neither the face nor the goods isn't worth a second try with two
    // presses.
    if (control.isButton && (outcome.face != face || !outcome.goods.empty())) PressTwice(way, face, outcome);
}

// They do what one does. From the saves both begin alike; after other presses the player may own something else.
void Crawl::PressTwice(const Way& way, const std::string& face, const Outcome& once) {
    // For the way "a > b" these are "a" and "a > b x2".
    const Way before(way.begin(), way.end() - 1), twice = Then(before, way.back() + " x2");
    const auto differ = [](const Outcome& a, const Outcome& b) {
        return a.place != b.place || a.goods != b.goods || a.quits != b.quits;
    };
    Outcome one, two;
    // This quick try starts from whatever the player owns now. Only when its result differs is the
    // slower proof made, which starts the game anew for one press and again for two.
    if (!Return(before, face) || !Take(twice, two) || !differ(once, two)) return;
    if (!Reach(before) || !Take(way, one) || !Reach(before) || !Take(twice, two) || !differ(one, two)) return;
    Blame("two presses count twice", twice,
          Text::Format("one: {0}{1}; two: {2}{3}", one.place, one.goods, two.place, two.goods));
}

void Crawl::PressPairs(const Way& way, const std::string& face, std::vector<Trial::Control> controls) {
    constexpr int PAIRS = 8, DELAYS[] = {0, 8, 20, 40};  // frames
    std::erase_if(controls, [](const Trial::Control& control) { return !control.isButton; });
    if (controls.empty()) return;
    for (int i = 0; i < PAIRS && Return(way, face); ++i) {
        // The upper end must be excluded from the draw, since the number is used as an index.
        const auto any = [&] { return controls[size_t(_random.Int(0, int(controls.size())))].id; };
        const std::string first = any(), second = any();
        const int delay = DELAYS[_random.Int(0, int(std::size(DELAYS)))];
        // A step such as "A +8 B" presses B eight frames after A. If the same control is drawn
        // twice, the back key takes the second place, as double presses have their own test.
        const Way pair = Then(way, Text::Format("{0} +{1} {2}", first, delay, first == second ? Trial::BACK : second));
        Outcome outcome;
        // A pair that opens something else must still leave a way out, which GoBack tries.
        if (Take(pair, outcome) && !outcome.quits && outcome.face != face) GoBack(pair);
    }
}

// The back key alone leads to the question whether to leave. Beside the popup a press does no harm.
void Crawl::GoBack(const Way& way) {
    constexpr int MOST = 14, DEAF = 3;  // presses
    Outcome outcome;
    // The press beside the popup may close it or do nothing, and the back key goes on from
    // wherever that leads.
    if (HasPopup() && Take(Then(way, Trial::BESIDE), outcome) && outcome.quits) return Blame("the game ends", way, "");
    std::string passed;
    for (int i = 0, deaf = 0; i < MOST; ++i) {
        const std::string place = Trial::Place();
        const bool isStory = MissionScriptEventManager::Instance().playingEvent() || place == ResourceName::SCENE_INTRO;
        // Reaching the question whether to leave is the good end of this walk.
        if (isStory || AsksToLeave(place)) return;  // a story has a button of its own, and the key does nothing
        passed += place + " / ";
        Trial::Take(Trial::BACK);
        Check(Then(way, Trial::BACK), Trial::Settle());
        if (Application::IsQuitting()) return Blame("the back key ends the game", way, passed);
        // Only presses in a row that leave the place unchanged count, and the fourth of them hands
        // over to LeaveByTouch.
        deaf = Trial::Place() == place ? deaf + 1 : 0;
        if (deaf > DEAF) return LeaveByTouch(way);
    }
    // So many presses without reaching the question mean that the screens lead to one another in a
    // circle; the detail lists those passed.
    Blame("the back key leads round", way, passed);
}

// Some popups want a choice first, and don't hear the key. Then something else has to lead on.
void Crawl::LeaveByTouch(const Way& way) {
    const std::string face = Trial::Face();
    for (const Trial::Control& control : Trial::Controls()) {
        Trial::Take(control.id);
        Check(Then(way, control.id), Trial::Settle());
        // The first control that changes the face is enough, and the others aren't touched.
        if (Application::IsQuitting() || Trial::Face() != face) return;
    }
    Blame("nothing leads on", way, face);
}

// What a player would call a fault

void Crawl::Check(const Way& way, bool isSettled) {
    Log::Deliver();
    // The log is looked at before anything else, so errors are told even when the press has ended
    // the game.
    for (const std::string& fault : Inspection::OfLog(_log)) Blame("an error", way, fault);
    // Cleared here, an error is blamed on one step and not on those after it.
    _log.clear();
    if (Application::IsQuitting()) return;
    if (!isSettled) return Blame("still busy after half a minute", way, Sight::Describe());
    if (!HasPopup() && Sight::Controls().empty() && !Sight::Hint()) Blame("nothing takes touches", way, Trial::Place());
    std::set<std::string> popups;
    // The place names the open popups with blanks between them, so a name that can't be inserted
    // again is open twice.
    for (const std::string& popup : Text::Split(Trial::Place(), ' '))
        if (!popups.insert(popup).second) Blame("a popup opens twice", way, Trial::Place());
}

void Crawl::CheckTexts(const Way& way) {
    const auto popup = PopupManager::Instance().topPopup();
    // An open popup is inspected alone, without the screen behind it.
    for (const std::string& fault : popup ? Inspection::Of(*popup) : Inspection::OfScreen())
        if (popup || !Text::Contains(fault, "leaves the screen"))  // people walk about on the map
            Blame("a text or a picture", way, (popup ? Sight::TopPopup() : Scene::Active().Name()) + ": " + fault);
}

// Each once
void Crawl::Blame(const std::string& what, const Way& way, const std::string& detail) {
    // The way isn't part of the key, so a fault met again by another way isn't told a second time.
    if (!_faults.insert(what + detail).second) return;
    std::cout << "FAULT " << what << "\n    " << ToText(way) << "\n    " << Text::Replace(detail, "\n", " ")
              << std::endl;
}
