#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/Clocks.h"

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
// A day that lies ahead comes from a clock that has been set right since. StoredTimes::Correct makes it today.
class OnceADay {
public:
    using Clock = DateTime (*)();
    enum class EForm {
        DATE,         // "2027-01-13 09:30:00"; more may follow after a "|"
        COUNTED,      // {"date":"2027-01-13 09:30:00","count":"2"}
        DAY_OF_YEAR,  // "13,2": twice on the year's 13th day
        RECEIPT,      // "2027-01-13 09:30:00_" and a checksum. Who has written one by hand gets no more
    };
    enum class EPlace { PLAYER, DEVICE };  // a flag that travels with the player, or this device's note about them

    OnceADay(std::string key, Clock clock, EForm form = EForm::DATE, EPlace place = EPlace::PLAYER);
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

    void Correct() const;
    static void CorrectAll();  // and the receipts of the days' gifts
    const std::string& Key() const { return _key; }
    DateTime Now() const { return _clock(); }
    static const std::vector<const OnceADay*>& All();

private:
    struct Last {
        DateTime time;
        int count;  // on that day
    };

    static DateTime NowOf(int event);
    std::string Read() const;
    void Write(DateTime time, int count, const std::string& more = "") const;
    std::optional<Last> FindLast() const;

    std::string _key;
    Clock _clock;
    EForm _form;
    EPlace _place;
};

// Tells that a new day has begun by one of the clocks by which days begin.
class DayWatch {
public:
    bool HasTurned();  // since the last question

private:
    std::vector<DateTime> _days = Days();
    static std::vector<DateTime> Days();
};
