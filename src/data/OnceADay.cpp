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

OnceADay::OnceADay(std::string name, Clock clock, Record record)
    : _key(std::move(name)), _clock(clock), _record(std::move(record)) {
    Declared().push_back(this);
}

OnceADay::~OnceADay() { std::erase(Declared(), this); }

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

bool DayWatch::HasTurned() {
    const auto before = std::exchange(_days, Days());
    return before != _days;
}

// The gifts of rounds

OnceADay OnceADay::GiftOf(const ServerStatics::PermanentEvent& round) {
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

std::string OnceADay::More() const {
    const std::string value = Read();
    return value.substr(std::min(value.find('|'), value.size()));
}

void OnceADay::Write(const Last& last, const std::string& more) const {
    const std::string date = last.time.ToText();
    std::string value = date + more;
    if (_form == EForm::DAY_OF_YEAR) value = Text::Format("{0},{1}", last.time.DayOfYear(), last.count);
    else if (_form == EForm::NAMED) value = last.time.ToText("yyyy-MM-dd") + more;
    else if (_form == EForm::RECEIPT) value = UserFlagExtension::Receipt(date);
    else if (_form == EForm::COUNTED)
        value = Json::Object().Set("date", date).Set("count", Text::From(last.count)).WriteCompact();

    if (_place == EPlace::PLAYER) PlayerFlag<std::string, std::string>(_key).Set(value);
    else PlayerValue<std::string, std::string>(_key).Set(value);
}

// None for what isn't written in its form.
std::optional<OnceADay::Last> OnceADay::FindLast() const {
    if (_record) return _record->find();

    const std::string value = Read();
    if (_form == EForm::COUNTED) {
        const Json counted = Json::Parse(value);
        const auto time = DateTime::Parse(counted["date"].View());
        return time ? std::optional(Last{*time, counted["count"].AsInt()}) : std::nullopt;
    }
    const std::string date = value.substr(0, value.find_first_of("|_"));
    if (_form == EForm::RECEIPT && value != UserFlagExtension::Receipt(date)) return std::nullopt;
    const auto time = DateTime::Parse(date);
    return time ? std::optional(Last{*time}) : std::nullopt;
}

// Until it is corrected, a day that lies ahead counts as today.
int OnceADay::Count() const {
    if (_form == EForm::DAY_OF_YEAR) {
        const auto parts = Text::Split(Read(), ',');
        const bool isOfToday = parts.size() == 2 && ExtensionMethod::IntValue(parts[0]) == Now().DayOfYear();
        return isOfToday ? ExtensionMethod::IntValue(parts[1]) : 0;
    }
    const auto last = FindLast();
    if (!last) return _form == EForm::RECEIPT && !Read().empty() ? 1 : 0;
    return last->time.Date() >= Now().Date() ? last->count : 0;
}

void OnceADay::Note() const { Write({Now(), Count() + 1}); }

bool OnceADay::HasCome(std::string_view who) const {
    return HasCome() && std::ranges::count(Text::Split(More(), '|'), who) > 0;
}

void OnceADay::Note(std::string_view who) const { Write({Now()}, (HasCome() ? More() : "") + "|" + std::string(who)); }

void OnceADay::Correct() const {
    const auto last = _form == EForm::DAY_OF_YEAR ? std::nullopt : FindLast();
    if (!last || last->time.AddSeconds(-SLACK) <= Now()) return;
    if (_record) _record->setBack(Now());
    else Write({Now(), last->count}, More());
}

void OnceADay::CorrectAll() {
    VisitAll([](const OnceADay& one) { one.Correct(); });
}
