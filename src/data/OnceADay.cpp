#include "data/OnceADay.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/PermanentEventExtension.h"
#include "data/model/PlayerFlag.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

static constexpr double SLACK = 60;  // seconds; each reply sets the game's clock a little

static std::vector<const OnceADay*>& Declared() {
    static std::vector<const OnceADay*> all;
    return all;
}

OnceADay::OnceADay(std::string key, Clock clock, EForm form, EPlace place)
    : _key(std::move(key)), _clock(clock), _form(form), _place(place) {
    Declared().push_back(this);
}

OnceADay::~OnceADay() { std::erase(Declared(), this); }

const std::vector<const OnceADay*>& OnceADay::All() { return Declared(); }

OnceADay::Clock OnceADay::Of(const ServerStatics::PermanentEvent& round) {
    return round.IsLocalTimeBase() ? OfThePlayer : OfTheServer;
}

OnceADay OnceADay::GiftOf(const ServerStatics::PermanentEvent& round) {
    return {UserFlagExtension::DAILY_REWARDS_DATE + std::to_string(round.subevent_id), Of(round), EForm::RECEIPT};
}

DateTime OnceADay::NowOf(int event) {
    for (const auto& [id, round] : Statics::Instance().permanent_event)
        if (round->event_id == event) return Of(*round)();
    return OfThePlayer();
}

std::string OnceADay::Read() const {
    return _place == EPlace::PLAYER ? PlayerFlag<std::string, std::string>(_key).Get()
                                    : PlayerValue<std::string, std::string>(_key).Get();
}

void OnceADay::Write(DateTime time, int count, const std::string& more) const {
    std::string value = time.ToText() + more;
    if (_form == EForm::DAY_OF_YEAR) value = Text::Format("{0},{1}", time.DayOfYear(), count);
    else if (_form == EForm::RECEIPT) value = UserFlagExtension::Receipt(value);
    else if (_form == EForm::COUNTED)
        value = Json::Object().Set("date", value).Set("count", Text::From(count)).WriteCompact();

    if (_place == EPlace::PLAYER) PlayerFlag<std::string, std::string>(_key).Set(value);
    else PlayerValue<std::string, std::string>(_key).Set(value);
}

// None for what isn't written in its form.
std::optional<OnceADay::Last> OnceADay::FindLast() const {
    const std::string value = Read();
    if (_form == EForm::COUNTED) {
        const Json counted = Json::Parse(value);
        const auto time = DateTime::Parse(counted["date"].View());
        return time ? std::optional(Last{*time, counted["count"].AsInt()}) : std::nullopt;
    }
    const std::string date = value.substr(0, value.find_first_of("|_"));
    if (_form == EForm::RECEIPT && value != UserFlagExtension::Receipt(date)) return std::nullopt;
    const auto time = DateTime::Parse(date);
    return time ? std::optional(Last{*time, 1}) : std::nullopt;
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

void OnceADay::Note() const { Write(Now(), Count() + 1); }

void OnceADay::Correct() const {
    const auto last = _form == EForm::DAY_OF_YEAR ? std::nullopt : FindLast();
    if (!last || last->time.AddSeconds(-SLACK) <= Now()) return;
    const std::string value = Read();
    Write(Now(), last->count, _form == EForm::DATE ? value.substr(std::min(value.find('|'), value.size())) : "");
}

void OnceADay::CorrectAll() {
    for (const OnceADay* one : Declared()) one->Correct();
    std::vector<std::shared_ptr<ServerStatics::PermanentEvent>> rounds;  // a reply may replace the table
    for (const auto& [id, round] : Statics::Instance().permanent_event)
        if (round->event_id == PermanentEventExtension::DAILY_REWARDS) rounds.push_back(round);
    for (const auto& round : rounds) GiftOf(*round).Correct();
}

// The days

std::vector<DateTime> DayWatch::Days() {
    return {PlayerTime::Today().Plain(), ServerTime::Today().Plain(), ServerDatas::CardTime::Today().Plain()};
}

bool DayWatch::HasTurned() {
    const auto before = std::exchange(_days, Days());
    return before != _days;
}
