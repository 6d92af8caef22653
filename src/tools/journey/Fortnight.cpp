#include "tools/journey/Fortnight.h"

#include <algorithm>
#include <iostream>
#include <utility>

#include "app/AppManager.h"
#include "app/StartOptions.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/DrivenDate.h"
#include "engine/Time.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"
#include "tools/journey/EventTour.h"
#include "ui/popup/PanelBase.h"
#include "world/hud/SlotColumn.h"

namespace {

// That run now.
PermanentEventExtension::Runs RoundsOf(const EventTour& event) {
    if (event.isOpen && !event.isOpen()) return {};
    return PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event, event.event);
}

// Of what is on the screen.
template <class Base> std::vector<std::string> ClassesOfAll() {
    std::vector<std::string> classes;
    for (const auto& one : GameObject::FindComponents<Base>())
        if (const Base& part = *one; part.gameObject->IsActive()) classes.push_back(ShortTypeName(typeid(part)));
    return classes;
}

DateTime Now() { return DrivenDate::Now().value_or(DateTime::UtcNow()); }
int DayOf(DateTime time) { return int((time.Date() - DateTime::FromUnixMilliseconds(0)).TotalHours() / 24); }

// The second day of each event that comes once a year, from then on.
std::vector<DateTime> FeastsAfter(DateTime time) {
    std::set<DateTime> days;
    const Json events = Json::Parse(Files::ReadContent("tables/permanent_event.json").value_or(""));
    for (const Json event : events.Items()) {
        const std::string day = event["repeat"]["each_year"].AsText();
        if (day.empty()) continue;
        const DateTime thisYear = DateTime::Parse(Text::Format("{0}-{1}", time.Year(), day))->AddDays(1);
        days.insert(thisYear < time ? thisYear.AddYears(1) : thisYear);
    }
    return {days.begin(), days.end()};
}

}  // namespace

Fortnight::Fortnight(int days) : _end(Now().Date().AddDays(days)), _stagesLeft(StartOptions::Given().stages) {
    if (days >= DAYS_WITH_FEASTS) _feasts = FeastsAfter(_end);
}

bool Fortnight::IsOver() const { return Now() >= _end && _feasts.empty(); }

void Fortnight::Look() {
    const std::string popup = Sight::TopPopup();
    if (std::exchange(_popup, popup) == popup || IsOver()) return;  // the schedule's conditions take their time
    const int today = DayOf(Now());
    _visits.insert(today);
    for (const EventTour& event : EventTour::All())
        for (const auto& round : RoundsOf(event)) {
            _events[event.event].ran.insert(today);
            _events[event.event].rounds[round->subevent_id] = round->end_date.Plain();
        }

    const auto see = [&](const std::string& className) {
        if (const EventTour* event = EventTour::Of(className, &EventTour::classes))
            _events[event->event].seen.insert(today);
    };
    std::ranges::for_each(ClassesOfAll<SlotEntry>(), see);
    std::ranges::for_each(ClassesOfAll<PanelBase>(), see);
    see(popup);
    if (!popup.empty()) _popups.push_back(popup);
}

static void Pass(TimeSpan time) {
    DrivenDate::Advance(time);
    Time::real += time.TotalSeconds();
}

// They arrive just before noon.
void Fortnight::TravelToNextFeast() {
    const DateTime day = _feasts.front();
    _feasts.erase(_feasts.begin());
    _end = day.AddDays(1);
    Pass(day.AddMinutes(11 * 60 + 55) - Now());
}

void Fortnight::RestUntilNextVisit() {
    constexpr int NEW_START = 12, STILL_OPEN = 19;  // o'clock
    if (!_popups.empty())
        std::cout << Now().ToText("yyyy-MM-dd HH:mm: ") << Text::Join(std::exchange(_popups, {}), " ") << std::endl;
    if (Now() >= _end && !_feasts.empty()) TravelToNextFeast();
    const int before = Now().Hour();
    Pass(TimeSpan::FromMinutes(10));
    const int hour = Now().Hour();
    if (hour == before || (hour != NEW_START && hour != STILL_OPEN)) return;
    _stagesLeft = StartOptions::Given().stages;
    errands.BeginAnew();
    if (hour == NEW_START) AppManager::GoToTitle(false);
}

// The report

namespace {

using Rows = std::vector<std::vector<std::string>>;

constexpr double A_WEEK = 7 * 24;  // hours

// Whoever comes on the day after its end has claimed the reward. A round that the schedule has forgotten is long over.
bool IsUnpaid(const EventTour& event, const std::map<int, DateTime>& ends, const std::set<int>& visits,
              const Rows& scores) {
    return event.paysEverybody && std::ranges::any_of(scores, [&](const auto& score) {
               const auto end = ends.find(std::stoi(score[2]));
               return score[3] == "0" && (end == ends.end() || visits.contains(DayOf(end->second) + 1));
           });
}

// Rounds of an event are more than a week apart. One reward may have several parts, all at the same time.
bool IsPaidTwice(const EventTour& event, const Rows& gains) {
    DateTime last;
    for (const auto& gain : gains) {
        if (gain[2] != event.finalReward) continue;
        const DateTime time = DateTime::Parse(gain[1]).value_or(DateTime());
        if (time != last && (time - last).TotalHours() < A_WEEK) return true;
        last = time;
    }
    return false;
}

// "1:0:50" and "1:0:20" are "1:0:70".
std::string SumOf(const Rows& gains) {
    std::map<std::string, int> counts;
    for (const auto& gain : gains) {
        const size_t count = gain[3].rfind(':') + 1;
        counts[gain[3].substr(0, count)] += std::stoi(gain[3].substr(count));
    }
    std::string sum;
    for (const auto& [goods, count] : counts) sum += Text::Format(" {0}{1}", goods, count);
    return sum.empty() ? " none" : sum;
}

}  // namespace

bool Fortnight::Report(const Books& books) const {
    const auto isOthers = [me = ServerModel::Instance().user_id()](const auto& row) { return row[0] != me; };
    Rows allScores = books("SELECT user_id, event, round, place FROM scores WHERE points > 0 ORDER BY round");
    Rows allGains = books("SELECT user_id, time, reason, goods FROM gains ORDER BY id");
    std::erase_if(allScores, isOthers);
    std::erase_if(allGains, isOthers);

    bool isWhole = true;
    for (const EventTour& event : EventTour::All()) {
        const auto found = _events.find(event.event);
        const Event known = found == _events.end() ? Event() : found->second;
        Rows scores = allScores, gains = allGains;
        std::erase_if(scores, [&](const auto& score) { return score[1] != std::to_string(event.event); });
        std::erase_if(gains, [&](const auto& gain) {
            const bool isOther = std::ranges::count(Text::Split(event.otherRewards, ' '), gain[2]) > 0;
            const bool isShared = gain[2].starts_with("action/");  // with an event that runs on other days
            const int day = DayOf(DateTime::Parse(gain[1]).value_or(DateTime()));
            return gain[2] != event.finalReward && (!isOther || (isShared && !known.ran.contains(day)));
        });
        std::string places;
        for (const auto& score : scores) places += " " + (score[3] == "0" ? "-" : score[3]);

        const char* fault = !known.ran.empty() && known.seen.empty()         ? ": NEVER SHOWED"
                            : IsUnpaid(event, known.rounds, _visits, scores) ? ": NOT PAID"
                            : IsPaidTwice(event, gains)                      ? ": PAID TWICE"
                                                                             : "";
        isWhole &= !*fault;
        std::cout << Text::Format("{0}: ran on {1} days, seen on {2}; places{3}; rewards{4}{5}", event.name,
                                  int(known.ran.size()), int(known.seen.size()), places.empty() ? " none" : places,
                                  SumOf(gains), fault)
                  << std::endl;
    }
    return isWhole;
}
