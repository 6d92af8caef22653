#include "tools/journey/Fortnight.h"

#include <algorithm>
#include <iostream>

#include "data/statics/Stage.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/DrivenDate.h"
#include "engine/Time.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"
#include "events/EventBase.h"
#include "events/EventHelper.h"
#include "world/hud/banners/UIBannerBase.h"
#include "world/hud/bookmarks/UIBookmarkBase.h"

namespace {

// An event is seen when one of these stands in the class of a popup, a banner or a bookmark that is on the screen.
constexpr struct {
    int id;
    const char *name, *classes;
    bool isContest = false;
} CALENDAR[] = {{18, "Punch", "Punch", true},
                {21, "Hero", "PopupHero BannerHero", true},
                {19, "Taco race", "TacoRacing", true},
                {40, "Coffee", "CoffeeCave", true},
                {30, "Royale", "DiradAdizuz", true},
                {37, "Cards", "Taro"},
                {35, "Pizza", "Pizza"},
                {38, "Quillon", "Quillon"},
                {8, "Level-up", "LevelUp"},
                {34, "Spring", "Spring"},
                {31, "Valentine", "Valentine"},
                {734, "Sandbar", "Summer"},
                {26, "Christmas", "Christmas"},
                {36, "Wedding", "Wedding"},
                {20, "Halloween", "PopupHalloween BannerHalloween"},
                {735, "Lantern Wood", "Halloween19 Season"},
                {13, "Ranking", "HighLevel"},
                {32, "Tube", "EveryoneTube"},
                {736, "Burrito", "Burrito"},
                {1, "Roulette", "Roulette"},
                {5, "Find Wendel", "Wendel"}};

int EventOf(std::string_view className) {
    for (const auto& event : CALENDAR)
        for (const std::string& part : Text::Split(event.classes, ' '))
            if (Text::Contains(className, part)) return event.id;
    return 0;
}

std::string ClassOf(const SlotEntry& entry) { return ShortTypeName(typeid(entry)); }

DateTime Now() { return DrivenDate::Now().value_or(DateTime::UtcNow()); }
int DayOf(DateTime time) { return int((time.Date() - DateTime::FromUnixMilliseconds(0)).TotalHours() / 24); }

}  // namespace

Fortnight::Fortnight(int days) : _end(Now().Date().AddDays(days)), _day(DayOf(Now())) {}

bool Fortnight::IsOver() const { return Now() >= _end; }

void Fortnight::Look() {
    if (const int today = DayOf(Now()); std::exchange(_day, today) != today) _visited.clear();
    for (const auto& event : CALENDAR) {
        EventHelper::EventBase* rules = EventHelper::GetEventBaseByEventId(event.id);
        if (!rules) continue;
        const auto rounds = rules->Get(true, false);
        const bool waitsForTheEnd = event.id == 13 && !ServerStatics::Stage::IsLastStage();
        if (rounds.empty() || waitsForTheEnd) continue;
        Event& known = _events[event.id];
        known.ran.insert(_day);
        if (rules->GetProgressData(rounds.front()->subevent_id) > 0)
            known.roundsTaken.insert(rounds.front()->subevent_id);
    }

    const auto see = [this](const std::string& className) {
        const int id = EventOf(className);
        if (id != 0) _events[id].seen.insert(_day);
        return id;
    };
    for (const auto& banner : GameObject::FindComponents<SlotEntry>())
        if (banner->gameObject->IsActive()) see(ClassOf(*banner));
    const std::string popup = Sight::TopPopup();
    if (std::exchange(_popup, popup) == popup || popup.empty()) return;
    if (const int id = see(popup); id != 0) _lastEvent = id;
    const bool isReward = popup == "PopupAngelReward" || Text::Contains(popup, "GetReward");
    if (isReward && _lastEvent != 0) ++_events[_lastEvent].rewards;
}

void Fortnight::RestUntilNextVisit() {
    constexpr int VISITS[] = {12, 19};  // o'clock
    const int before = Now().Hour();
    DrivenDate::Advance(TimeSpan::FromSeconds(600));
    Time::real += 600;
    const int hour = Now().Hour();
    if (hour != before && std::ranges::find(VISITS, hour) != std::end(VISITS)) {
        _stagesLeft = STAGES_A_VISIT;
        _claims.clear();
    }
}

std::optional<Vector2> Fortnight::FindInvitation(const std::vector<Sight::Control>& buttons) {
    for (const auto& button : buttons) {
        const auto entry = button.object->GetComponentInParent<SlotEntry>();
        if (!entry) continue;
        const std::string name = ClassOf(*entry);
        if (EventOf(name) != 0 && _visited.insert(name).second) return button.point;
    }
    return std::nullopt;
}

bool Fortnight::Report() const {
    bool isWhole = true;
    for (const auto& event : CALENDAR) {
        const auto found = _events.find(event.id);
        const Event known = found == _events.end() ? Event() : found->second;
        const int rounds = int(known.roundsTaken.size());
        std::string verdict;
        if (!known.ran.empty() && known.seen.empty()) verdict = " NEVER SHOWED";
        else if (event.isContest && known.rewards < rounds) verdict = " NOT PAID";
        else if (event.isContest && known.rewards > std::max(rounds, 1)) verdict = " PAID TOO OFTEN";
        isWhole &= verdict.empty();
        std::cout << Text::Format("{0}: ran on {1} days, seen on {2}, rounds {3}, rewards {4}{5}", event.name,
                                  int(known.ran.size()), int(known.seen.size()), rounds, known.rewards, verdict)
                  << std::endl;
    }
    return isWhole;
}
