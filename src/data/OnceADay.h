#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/Clocks.h"

struct FlagVersions;
namespace ServerStatics {
struct PermanentEvent;
}

// Something that comes once a day, or so many times: a gift, a turn of the wheel, an offer that may be declined.
// Whoever has one declares it beside its code, with the clock by which its days begin. The day on which it came last is
// kept here:
//
//   static const OnceADay GIFT(UserFlagExtension::SNS_SHARING_REWARD_DATE, OnceADay::OfThePlayer);
//   if (!GIFT.HasCome()) Grant(items), GIFT.Note();
//
// A day that lies ahead comes from a clock that has been set right since. StoredTimes::Correct makes it today. When the
// next day begins, the map hears of it (DayWatch).
class OnceADay {
public:
    using Clock = DateTime (*)();
    enum class EForm {
        DATE,         // "2027-01-13 09:30:00"; more may follow after a "|"
        COUNTED,      // {"date":"2027-01-13 09:30:00","count":"2"}
        DAY_OF_YEAR,  // "13,2": twice on the year's 13th day
        NAMED,        // "2027-01-13|offer|team": who has come on that day, each of them once
        RECEIPT,      // "2027-01-13 09:30:00_" and a checksum. Whoever has written one by hand gets no more
    };
    enum class EPlace { PLAYER, DEVICE };  // a flag that travels with the player, or this device's note about them

    struct Last {
        DateTime time;
        int count = 1;  // on that day
    };
    // What the server notes in a record, and sends with its answer. The game only looks, and sets back what lies ahead.
    struct Record {
        std::function<std::optional<Last>()> find;
        std::function<void(DateTime now)> setBack;
    };

    OnceADay(std::string key, Clock clock, EForm form = EForm::DATE, EPlace place = EPlace::PLAYER);
    OnceADay(std::string name, Clock clock, Record record);
    ~OnceADay();
    OnceADay(const OnceADay&) = delete;

    static DateTime OfTheServer() { return ServerClock::Now(); }
    static DateTime OfThePlayer() { return PlayerClock::Now(); }
    template <int event> static DateTime OfEvent() { return NowOf(event); }  // by the clock of its row
    static Clock Of(const ServerStatics::PermanentEvent& round);

    // The gift of each day of such a round.
    static OnceADay GiftOf(const ServerStatics::PermanentEvent& round);

    int Count() const;  // so often it has come today
    bool HasCome() const { return Count() > 0; }
    void Note() const;  // it comes now
    bool HasCome(std::string_view who) const;
    void Note(std::string_view who) const;
    TimeSpan UntilTomorrow() const { return Now().Date().AddDays(1) - Now(); }

    void Correct() const;
    static void CorrectAll();
    const std::string& Key() const { return _key; }
    DateTime Now() const { return _clock(); }

    // Of a flag that was written on two devices (data/model/FlagVersions.h)
    static std::string Together(const std::string& key, const FlagVersions& flag);

    // Some are made only when they are asked for, such as the gifts of the rounds. Their maker lists them here.
    using Visitor = std::function<void(const OnceADay&)>;
    struct Many {
        explicit Many(std::function<void(const Visitor&)> visitAll);
    };
    static void VisitAll(const Visitor& visit);

private:
    friend class DayWatch;

    static DateTime NowOf(int event);
    std::string Read() const;
    void Write(const Last& last, const std::string& more = {}) const;
    std::string Format(const Last& last, const std::string& more) const;
    std::optional<Last> Parse(const std::string& value) const;
    std::optional<Last> FindLast() const { return _record ? _record->find() : Parse(Read()); }
    std::string Together(const FlagVersions& flag) const;
    std::string More() const;  // from the first "|" on

    std::string _key;
    Clock _clock;
    EForm _form = EForm::DATE;
    EPlace _place = EPlace::PLAYER;
    std::optional<Record> _record;
};

// Tells that a new day has begun by one of the clocks by which something comes once a day.
class DayWatch {
public:
    bool HasTurned();  // since the last question

private:
    std::vector<DateTime> _days = Days();
    static std::vector<DateTime> Days();
};
