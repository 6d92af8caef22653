/*
 * Keeps when each daily thing last came, as text under a key or in a server's record, and tells
 * how often it has come today by that thing's own clock. Each object lists itself when it is
 * constructed, and VisitAll reaches those and the short-lived ones that the Many lists make. A
 * question goes through FindLast and Parse to Count, and a note through Format to Write, which
 * replaces the whole value. Correct and Together mend values that a wrong clock or a second device
 * has left, and DayWatch compares the dates of the declared clocks.
 */
#include "data/OnceADay.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/PermanentEventExtension.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "storage/Stored.h"

static constexpr double SLACK = 60;  // seconds; each reply sets the game's clock a little

// A static inside a function, because declarations in other files may run before this file's own
// statics are made. It also outlives the static objects that list themselves here.
static std::vector<const OnceADay*>& Declared() {
    static std::vector<const OnceADay*> all;
    return all;
}

static std::vector<std::function<void(const OnceADay::Visitor&)>>& Lists() {
    static std::vector<std::function<void(const OnceADay::Visitor&)>> all;
    return all;
}

OnceADay::OnceADay(std::string key, Clock clock, EForm form, EPlace place)
    : _key(std::move(key)), _clock(clock), _form(form), _place(place) {
    Declared().push_back(this);
}

// The name is no flag's key here: FindLast asks the record, and the static Together passes over
// it.
OnceADay::OnceADay(std::string name, Clock clock, Record record)
    : _key(std::move(name)), _clock(clock), _record(std::move(record)) {
    Declared().push_back(this);
}

// One that is made for a single visit leaves the list here, before its address goes stale.
OnceADay::~OnceADay() { std::erase(Declared(), this); }

// Nothing takes a list out again, so what visitAll captures must stay alive for as long as
// VisitAll may be called.
OnceADay::Many::Many(std::function<void(const Visitor&)> visitAll) { Lists().push_back(std::move(visitAll)); }

void OnceADay::VisitAll(const Visitor& visit) {
    const auto declared = Declared();  // the lists add theirs for as long as they are visited
    for (const OnceADay* one : declared) visit(*one);
    for (const auto& list : Lists()) list(visit);
}

// Clocks

OnceADay::Clock OnceADay::Of(const ServerStatics::PermanentEvent& round) {
    return round.IsLocalTimeBase() ? OfThePlayer : OfTheServer;
}

// The first row of the event decides. Without a row it is the player's clock.
DateTime OnceADay::NowOf(int event) {
    for (const auto& [id, round] : Statics::Instance().permanent_event)
        if (round->event_id == event) return Of(*round)();
    return OfThePlayer();
}

// Each clock once.
std::vector<DateTime> DayWatch::Days() {
    std::vector<OnceADay::Clock> clocks;
    for (const OnceADay* one : Declared())
        if (std::ranges::count(clocks, one->_clock) == 0) clocks.push_back(one->_clock);
    std::vector<DateTime> days;
    for (const auto now : clocks) days.push_back(now().Date());
    return days;
}

// The first question compares with the dates at which this object was made. Each answer keeps the
// new dates, so one change is told once.
bool DayWatch::HasTurned() {
    const auto before = std::exchange(_days, Days());
    return before != _days;
}

// The gifts of rounds

OnceADay OnceADay::GiftOf(const ServerStatics::PermanentEvent& round) {
    // Built directly in the caller's object: the class can't be copied, and the address that the
    // constructor lists must remain the object's own.
    return {UserFlagExtension::DAILY_REWARDS_DATE + std::to_string(round.subevent_id), Of(round), EForm::RECEIPT};
}

static const OnceADay::Many GIFTS([](const OnceADay::Visitor& visit) {
    std::vector<std::shared_ptr<ServerStatics::PermanentEvent>> rounds;  // a reply may replace the table
    for (const auto& [id, round] : Statics::Instance().permanent_event)
        if (round->event_id == PermanentEventExtension::DAILY_REWARDS) rounds.push_back(round);
    for (const auto& round : rounds) visit(OnceADay::GiftOf(*round));
});

// What is written

std::string OnceADay::Read() const {
    return _place == EPlace::PLAYER ? PlayerFlag<std::string, std::string>(_key).Get()
                                    : PlayerValue<std::string, std::string>(_key).Get();
}

// "2027-01-13|offer|team" gives "|offer|team". Without a "|" find returns npos, and the min turns
// that into "" where substr would throw.
static std::string MoreOf(const std::string& value) { return value.substr(std::min(value.find('|'), value.size())); }

std::string OnceADay::More() const { return MoreOf(Read()); }

// Only COUNTED and DAY_OF_YEAR write the count, and only DATE and NAMED write more.
std::string OnceADay::Format(const Last& last, const std::string& more) const {
    const std::string date = last.time.ToText();
    switch (_form) {
        case EForm::DAY_OF_YEAR: return Text::Format("{0},{1}", last.time.DayOfYear(), last.count);
        case EForm::NAMED: return last.time.ToText("yyyy-MM-dd") + more;
        case EForm::RECEIPT: return UserFlagExtension::Receipt(date);
        case EForm::COUNTED:
            return Json::Object().Set("date", date).Set("count", Text::From(last.count)).WriteCompact();
        case EForm::DATE: break;
    }
    return date + more;
}

// ETogether::DAY sends a flag that two devices have changed to Together below. A device's own
// value needs no such rule.
void OnceADay::Write(const Last& last, const std::string& more) const {
    const std::string value = Format(last, more);
    if (_place == EPlace::PLAYER) PlayerFlag<std::string, std::string>(_key, ETogether::DAY).Set(value);
    else PlayerValue<std::string, std::string>(_key).Set(value);
}

// None for what isn't written in its form. The last such day of the year is meant.
std::optional<OnceADay::Last> OnceADay::Parse(const std::string& value) const {
    if (_form == EForm::DAY_OF_YEAR) {
        constexpr int MOST_DAYS = 366;
        const auto parts = Text::Split(value, ',');
        const int day = ExtensionMethod::IntValue(parts[0]);
        if (parts.size() != 2 || day < 1 || day > MOST_DAYS) return std::nullopt;
        // Day 1 is 1 January, hence the -1. On 2 January 2027 "365,1" would be 31 December 2027,
        // which lies ahead, so it is read as 31 December 2026.
        const auto dayIn = [day](int year) { return DateTime(year, 1, 1).AddDays(day - 1); };
        const int year = Now().Year();
        return Last{dayIn(year) > Now() ? dayIn(year - 1) : dayIn(year), ExtensionMethod::IntValue(parts[1])};
    }
    if (_form == EForm::COUNTED) {
        const Json counted = Json::Parse(value);
        const auto time = DateTime::Parse(counted["date"].View());
        return time ? std::optional(Last{*time, counted["count"].AsInt()}) : std::nullopt;
    }
    // Cuts off the names after a "|" or the checksum after a "_". A receipt must then equal the
    // one that is made anew from its date.
    const std::string date = value.substr(0, value.find_first_of("|_"));
    if (_form == EForm::RECEIPT && value != UserFlagExtension::Receipt(date)) return std::nullopt;
    const auto time = DateTime::Parse(date);
    return time ? std::optional(Last{*time}) : std::nullopt;
}

// Until it is corrected, a day that lies ahead counts as today.
int OnceADay::Count() const {
    const auto last = FindLast();
    // A receipt that can't be read still counts as one for today, so an altered one doesn't bring
    // the gift again. In the other forms such a value counts as never.
    if (!last) return _form == EForm::RECEIPT && !Read().empty() ? 1 : 0;
    // Dates are compared, not spans of 24 hours: what came at 23:59 no longer counts at 00:00.
    return last->time.Date() >= Now().Date() ? last->count : 0;
}

// Count is 0 on a new day, so the first note of a day writes 1 and the next one 2.
void OnceADay::Note() const { Write({Now(), Count() + 1}); }

// The day is asked first, because yesterday's names stay in the value until the next note.
bool OnceADay::HasCome(std::string_view who) const {
    return HasCome() && std::ranges::count(Text::Split(More(), '|'), who) > 0;
}

// On the same day "|offer" becomes "|offer|team". On a later day the old names are dropped and
// "|team" stands alone.
void OnceADay::Note(std::string_view who) const { Write({Now()}, (HasCome() ? More() : "") + "|" + std::string(who)); }

// At 12:00:00 a time of 12:00:40 is within the slack and stays, while 12:02:00 becomes 12:00:00.
// Count and names are kept, so that what has come today isn't given again.
void OnceADay::Correct() const {
    const auto last = FindLast();
    if (!last || last->time.AddSeconds(-SLACK) <= Now()) return;
    if (_record) _record->setBack(Now());
    else Write({Now(), last->count}, More());
}

void OnceADay::CorrectAll() {
    VisitAll([](const OnceADay& one) { one.Correct(); });
}

// On two devices

std::string OnceADay::Together(const std::string& key, const FlagVersions& flag) {
    std::string together = std::max(flag.here, flag.there);  // of a round that is gone: these begin with their date
    // Goes through the lists as well, since a round's gift exists only while it is visited.
    // Records and device notes are no player flags, even if their key is the same.
    VisitAll([&](const OnceADay& one) {
        if (one._key == key && !one._record && one._place == EPlace::PLAYER) together = one.Together(flag);
    });
    return together;
}

std::string OnceADay::Together(const FlagVersions& flag) const {
    const auto before = Parse(flag.before), here = Parse(flag.here), there = Parse(flag.there);
    if (!here || !there) return here ? flag.here : flag.there;
    // Both counts contain what was there before, so that is taken off once: 1 before, 2 here and 3
    // there on the same day make 2 + 3 - 1 = 4. A version of an earlier day adds 0.
    const DateTime last = std::max(here->time, there->time);
    const auto countOf = [&](const std::optional<Last>& day) {
        return day && day->time.Date() == last.Date() ? day->count : 0;
    };
    return Format({last, countOf(here) + countOf(there) - countOf(before)},
                  MoreOf(here->time < there->time ? flag.there : flag.here));
}
