// Whoever plays, and whatever they answer to a question about accounts, stands in the right town: also when a request
// on the way is refused or loses its answer, or when the game ends with it.
//
// Each case begins in saves on which somebody has played. It walks some ways to their end, and then gives every answer
// to every question, the nearest first, wherever an answer leads: to the next question, to the map, or to a game that
// has closed. `./test` takes a short look; `tools/roads` takes all.
//
//     ROAD='phone > btnGMail > adult > Robin > btnAgreeAll' build/test/tests --gtest_filter='*EveryRoad*/TwoGuests'
//
// takes only this road, to see a fault again. "phone later" is a start eight days later, when what was deleted is
// erased.
#include <algorithm>
#include <climits>
#include <cstdlib>
#include <deque>
#include <iostream>
#include <map>

#include "TwoDevices.h"
#include "account/QorVXP.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

namespace {

using Road = std::vector<std::string>;
using Account = QorVXP::AccountType;

// A device is "phone later" for a start eight days later, when what was deleted has been erased.
struct Visit {
    const char* device;
    Road choices;
};

struct Way : Visit {
    const char* town;  // where it leads; "" to a new one
    Account account;
};

struct Beginning {
    const char* name;
    std::vector<Visit> visits;  // by two guests with a town each
    std::vector<Way> ways;
};
void PrintTo(const Beginning& beginning, std::ostream* out) { *out << beginning.name; }

const Road ROBIN = {"btnGMail", "Robin", "btnAgreeAll"}, SAM = {"btnFacebook", "Sam", "btnAgreeAll"};
const Road SIGNS_OUT = {"BTN_Logout", "BTN_yes"}, DELETES = {"BTN_Unregister", "BTN_yes", "BTN_yes"};
const char *const BACK = "(back)", *const TABLET_AGREES = "(tablet agrees)";

const Beginning BEGINNINGS[] = {
    {"TwoGuests",
     {},
     {{{"phone", ROBIN}, "phone's town 1", Account::google_plus},
      {{"phone", {}}, "phone's town 1", Account::guest},
      {{"new phone", {}}, "", Account::guest},
      {{"phone", {"btnParlo", "child"}}, "phone's town 1", Account::guest},
      {{"phone", DELETES}, "", Account::guest}}},
    {"GuestBesideAnAccount",
     {{"tablet", SAM}},
     {{{"phone", SAM}, "tablet's town 1", Account::facebook},
      {{"phone", {"btnFacebook", "Sam", "BTN_close"}}, "phone's town 1", Account::guest}}},
    {"GuestHasRefusedTerms",
     {{"phone", {"btnGMail", "Robin", "BTN_close"}}},
     {{{"phone", SIGNS_OUT}, "phone's town 1", Account::guest}}},
    {"GuestHasDeletedTown", {{"phone", DELETES}}, {{{"phone", ROBIN}, "phone's town 2", Account::google_plus}}},
    {"TwoAccounts",
     {{"tablet", SAM}, {"phone", ROBIN}},
     {{{"phone", SAM}, "tablet's town 1", Account::facebook},
      {{"phone", {"btnFacebook", "BTN_close"}}, "phone's town 1", Account::google_plus},
      {{"phone", SIGNS_OUT}, "", Account::guest},
      {{"phone", {"btnGMail", "BTN_yes"}}, "", Account::guest},
      {{"phone", DELETES}, "", Account::guest}}},
    {"SignedOut",
     {{"phone", ROBIN}, {"phone", SIGNS_OUT}},
     {{{"phone", ROBIN}, "phone's town 1", Account::google_plus}}},
    {"BothAgreeAtOnce",
     {{"phone", {"btnGMail", "Robin", TABLET_AGREES, "btnAgreeAll"}}},
     {{{"phone", SIGNS_OUT}, "phone's town 1", Account::guest}}},
    {"OneTownOnBoth", {{"phone", ROBIN}, {"tablet", ROBIN}}, {{{"phone", {}}, "phone's town 1", Account::google_plus}}},
    {"DeletedOnOne",
     {{"phone", ROBIN}, {"tablet", ROBIN}, {"tablet", DELETES}},
     {{{"phone", {"BTN_yes"}}, "phone's town 1", Account::google_plus},
      {{"phone", {BACK, "BTN_yes"}}, "phone's town 1", Account::google_plus},
      {{"phone", {"BTN_no"}}, "", Account::guest}}},
    {"AccountHasBeenDeleted",
     {{"phone", ROBIN}, {"phone", DELETES}},
     {{{"phone", {"btnGMail", "Robin", "btnAgreeAll", "BTN_yes"}}, "phone's town 1", Account::google_plus},
      {{"phone", {"btnGMail", "Robin", "btnAgreeAll", "BTN_no"}}, "phone's town 2", Account::guest},
      {{"phone later", ROBIN}, "phone's town 2", Account::google_plus}}},
};

// What players can do about their account: in the settings, where the third switch does what these two do, and with the
// letters.
const Road DEEDS = {"btnFacebook", "btnGMail", "BTN_Logout", "BTN_Unregister", "BTN_facebookLogin"};
// One account of each kind is enough, since the saves differ in whose they are.
const std::map<std::string, std::string> ACCOUNTS = {
    {"btnFacebook", "Sam"}, {"BTN_facebookLogin", "Sam"}, {"btnGMail", "Robin"}};
const std::set<std::string> HARMLESS = {"btnDetail1", "btnDetail2", "btnAgree1", "btnAgree2"};  // a page or a mark

std::string Given(const char* name, const char* usual) {
    const char* given = std::getenv(name);
    return given ? given : usual;
}
int Number(const char* name, const char* usual) { return std::atoi(Given(name, usual).c_str()); }
// "ways" lets every request on the ways fail by itself, "answers" gives all of them, and "late" does so while a start
// doesn't wait for the platform. Without it, the test takes a short look: the first way, and the nearest answers.
std::string Part() { return Given("ROADS", ""); }

}  // namespace

class FromPlayedGames : public TwoDevices, public testing::WithParamInterface<Beginning> {
protected:
    World Prepare() {
        World world = TwoGuests();
        for (const Visit& visit : GetParam().visits) {
            Open(world, visit.device);
            Walk(visit.choices);
            world = Close();
        }
        return world;
    }
    // A guest is signed in once, and those who have an account at each start.
    static bool HasAccount(const World& world) { return world.book.HasAccount(world.book.TownOn("phone")); }

    void Blame(const std::string& fault) override {  // each once, by the shortest road
        if (_faults.insert(fault + " " + _lastQuestion).second)
            TwoDevices::Blame(fault + "\n" + Text::Join(_road, " > "));
    }

    Road _road;                 // from the beginning, for whoever wants to see a fault again
    std::string _lastQuestion;  // that was answered

private:
    std::set<std::string> _faults;
};

// Ways that go wrong

class FailingRoads : public FromPlayedGames {
protected:
    void TryWays(const World& world) {
        int number = 0;
        for (const Way& way : GetParam().ways) {
            TryAllAtOnce(world, way, ++number);
            if (Part().empty()) return;
            TryOneByOne(world, way);
        }
    }

private:
    // The number of requests on it. With a late sign-in, the platform signs the player in when they choose an account.
    int Try(const World& world, const Way& way, const Mishaps& mishaps, bool isLate = false) {
        const auto isThere = [&] { return IsThere(way, world.book); };
        _road = {way.device, Text::Join(way.choices, " > ")};
        SetSignsInLate(isLate);
        Open(world, way.device);
        const bool beginsOnMap = !way.choices.empty() && std::ranges::count(DEEDS, way.choices[0]) > 0;
        if (beginsOnMap && GoOn() == EStop::REST) Arrive();
        LetFail(mishaps);
        Walk(way.choices, isThere);
        const int requests = Requests();
        LetFail({});
        return requests;
    }

    // Every request fails once, each in its way; and there they stay.
    void TryAllAtOnce(const World& world, const Way& way, int number) {
        const auto failsOnce = [number](int request, bool isFirstOfItsKind) {
            return isFirstOfItsKind ? EMishap(1 + (request + number) % 3) : EMishap::NONE;
        };
        Try(world, way, failsOnce, HasAccount(world) && number % 2 == 1);
        OpenAgain();
        Walk({}, [&] { return IsThere(way, world.book); });
    }

    void TryOneByOne(const World& world, const Way& way) {
        const int requests = Try(world, way, [](int, bool) { return EMishap::NONE; });
        for (int fatal = 0; fatal < requests && !HasFailure(); ++fatal) {
            SCOPED_TRACE(fatal);
            const auto fails = [fatal](EMishap mishap) {
                return [=](int request, bool) { return request == fatal ? mishap : EMishap::NONE; };
            };
            for (const EMishap mishap : {EMishap::REFUSAL, EMishap::LOST_ANSWER, EMishap::KILL})
                Try(world, way, fails(mishap));
            if (HasAccount(world)) Try(world, way, fails(EMishap::KILL), true);
        }
    }

    bool IsThere(const Way& way, const TownBook& before) {
        const std::string town = Book().Town(), wanted = way.town;
        return QorVXP::ACCOUNT_TYPE() == way.account && (wanted.empty() ? !before.Knows(town) : town == wanted);
    }
};

// Every answer

class EveryRoad : public FailingRoads {
protected:
    // All games are closed.
    struct Place {
        World world;
        Road road = {};
        int starts = 0;
    };
    // Where something can be chosen. Whoever comes by takes what nobody has tried yet.
    struct Stop {
        Road road;  // of choices, from the start of the game
        Road untried;
    };

    void ExploreAll(const World& world) {
        const int mostStarts = Number("STARTS", "1");
        for (_waiting = {{world}}; !_waiting.empty(); _waiting.pop_front()) {
            Place place = _waiting.front();
            if (place.starts >= mostStarts) continue;
            for (const std::string& device : place.world.book.DevicesWithNews()) {
                Explore(place, device);
                if (place.world.book.IsAnyGivenUp()) Explore(place, device + LATER);
            }
        }
        std::cout << Text::Format("    {0} screens, {1} roads, {2} answers", int(_stops.size()), _roads, _answers)
                  << std::endl;
    }

    void Follow(const World& world, const std::string& road) {
        std::vector<Road> starts;
        for (const std::string& step : Text::Split(road, '>')) {
            const std::string choice(Text::Trim(step));
            if (IsDevice(choice)) starts.emplace_back();
            starts.back().push_back(choice);
        }
        _isAlone = true;
        _place = {world};
        for (const Road& start : starts) {
            Start(Place(_place), start[0]);
            Go(Road(start.begin() + 1, start.end()));
        }
        std::cout << "    " << Text::Join(_road, " > ") << " [" << Question() << "]" << std::endl;
    }

private:
    void Start(const Place& place, const std::string& device) {
        _place = place;
        ++_place.starts;
        _road = place.road;
        _road.push_back(device);
        _deeds = 0;
        _deed = _lastQuestion = "";
        Open(place.world, device);
    }

    void Explore(const Place& place, const std::string& device) {
        _ofThisStart.clear();
        Stop first;
        for (Stop* stop = &first; _roads < _mostRoads;) {
            const size_t untried = stop->untried.size();
            ++_roads;
            Start(place, device);
            Go(stop->road);
            if (untried > 0 && stop->untried.size() == untried) {
                Blame("the same answers lead elsewhere: " + Text::Join(stop->road, " > "));
                stop->untried.clear();
            }
            const auto next = std::ranges::find_if(_ofThisStart, [](const Stop* at) { return !at->untried.empty(); });
            if (next == _ofThisStart.end()) return;
            stop = *next;
        }
    }

    // Takes these choices, and from then on what nobody has tried yet.
    void Go(const Road& given) {
        Road taken;
        for (std::string before;;) {
            const EStop found = GoOn();
            const bool hasPressed = !taken.empty() && taken.back() != BACK && taken.back() != BESIDE;
            if (found == EStop::STUCK) return Blame("nothing goes on: " + Sight::Describe() + " " + TitleStatus());
            if (found == EStop::CLOSED) {
                if (hasPressed && Book().IsShutOut()) Blame("shut out for two starts");
                return Shut();
            }
            if (found == EStop::REST) Arrive();
            else CheckNotice();
            if (found == EStop::REST && SignInAtLast()) continue;

            const std::string here = Here();
            if (here == before && hasPressed && Scene::Active().Name() == "Title") Blame("asks the same again");
            before = here;
            const std::string choice = taken.size() < given.size() ? given[taken.size()] : Untried(here, taken);
            if (choice.empty()) return;
            taken.push_back(choice);
            if (!Choose(choice)) return Blame("can't be pressed: " + choice + ", " + Sight::Describe());
            if (choice == KILL || choice == CLOSE) return Shut();
        }
    }

    std::string Here() {
        return Text::Format("{0} {1} {2} {3}\n{4}\n{5}", Device(), Question(), _deed, _deeds, Book().OfDevice(),
                            Book().Describe());
    }

    std::string Untried(const std::string& here, const Road& taken) {
        const auto [entry, isNew] = _stops.try_emplace(here);
        Stop& stop = entry->second;
        if (_isAlone) return "";
        if (isNew) {
            stop = {taken, IsFree() ? Deeds() : Answers()};
            _ofThisStart.push_back(&stop);
        }
        if (stop.untried.empty()) return "";
        const std::string choice = stop.untried.front();
        stop.untried.erase(stop.untried.begin());
        ++_answers;
        return choice;
    }

    static bool IsFree() { return Question().empty() || IsInSettings(); }  // nothing is asked

    Road Deeds() const {
        Road deeds = _deeds < _mostDeeds ? DEEDS : Road();
        deeds.push_back(CLOSE);
        return deeds;
    }

    Road Answers() const {
        if (IsAgeAsked() && _place.starts > 1) return {ADULT};  // it is the same question each time
        if (IsAgeAsked()) return {BESIDE, BACK, "IV_BTN_X", CHILD, ADULT, KILL};
        if (Question() == "PretendSignIn") return {BESIDE, BACK, "BTN_close", ACCOUNTS.at(_deed), KILL};
        Road answers = {BESIDE, BACK, KILL};
        if (Question() == "WARNING_UNREGISTER") answers.push_back("BTN_yes" + std::string(TWICE));
        const auto popup = PopupManager::Instance().topPopup();
        for (const Sight::Control& button : Sight::Buttons())
            if (button.object->GetComponentInParent<QorPopup>() == popup && !HARMLESS.contains(button.name))
                answers.push_back(button.name);
        return answers;
    }

    bool Choose(const std::string& choice) {
        _road.push_back(choice);
        if (choice == KILL) Book().Interrupt();
        if (choice == KILL || choice == CLOSE) return true;
        if (IsFree()) {
            ++_deeds;
            _deed = choice;
        } else if (choice != BESIDE) {
            _lastQuestion = Question();
        }
        return Take(choice);
    }

    void Shut() {
        _place.world = Close();
        _place.road = _road;
        if (_known.insert(_place.world.book.Describe()).second) _waiting.push_back(_place);
    }

    std::deque<Place> _waiting;
    std::set<std::string> _known;
    std::map<std::string, Stop> _stops;
    std::vector<Stop*> _ofThisStart;
    Place _place;
    std::string _deed;
    int _deeds = 0, _roads = 0, _answers = 0;
    bool _isAlone = false;                        // on a given road
    const int _mostDeeds = Number("DEEDS", "1");  // in one start
    const int _mostRoads = Part().empty() ? 2 : INT_MAX;
};

INSTANTIATE_TEST_SUITE_P(From, EveryRoad, testing::ValuesIn(BEGINNINGS), testing::PrintToStringParamName());

TEST_P(EveryRoad, LeadsToTheRightTown) {
    const World world = Prepare();
    if (const std::string road = Given("ROAD", ""); !road.empty()) return Follow(world, road);
    if (Part().empty() || Part() == "ways") TryWays(world);
    SetSignsInLate(Part() == "late");
    if (Part().empty() || Part() == "answers" || (Part() == "late" && HasAccount(world))) ExploreAll(world);
}
