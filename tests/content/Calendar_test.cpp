/*
 * Works out on which days the live events run and compares that with the calendar in the manual.
 * Calendar loads the event table as the server sends it, sets the clock to each evening of four
 * weeks and asks the game's own checks through RunsToday. Yearly feasts are listed below with
 * their dates. The test puts the new text between the marks in the manual and passes the whole to
 * ExpectWrittenDown.
 */
#include "WrittenDown.h"
#include "data/Tables.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "localserver/Downloads.h"
#include "localserver/Tables.h"

// docs/events.md shows the calendar of the live events between two lines of three backticks. After a change of their
// days `CALENDAR=keep ./test content` writes it anew.
namespace {

constexpr const char *MANUAL = "docs/events.md", *BEGIN = "```calendar\n", *END = "```\n";
constexpr int WEEKS = 4, LONGEST_NAME = 22;  // all rhythms repeat after four weeks
constexpr const char* MONTHS[] = {"January", "February", "March",     "April",   "May",      "June",
                                  "July",    "August",   "September", "October", "November", "December"};

std::string Day(DateTime date) { return Text::Format("{0} {1}", date.Day(), MONTHS[date.Month() - 1]); }

// The name must fit in LONGEST_NAME: the difference is unsigned, so a longer one would wrap around
// and make the string constructor throw.
std::string Line(std::string_view name, const std::string& days) {
    return std::string(name) + std::string(LONGEST_NAME - name.size(), ' ') + days + "\n";
}

}  // namespace

class Manual : public Tables {
protected:
    // As the game sees the tables that its server sends.
    std::string Calendar() {
        const Local::Downloads downloads;
        const Local::Tables served(downloads, {});
        // This date is a Monday, so day 0 falls under the first M of the heading.
        const DateTime monday(2026, 12, 28);
        Table("permanent_event", served.RowsAt("permanent_event", monday).Write());

        std::string weeks = Line("", "M T W T F S S  M T W T F S S  M T W T F S S  M T W T F S S"), feasts;
        for (const Json event : served.Rows("permanent_event").Items()) {
            const std::string name = event["event_name"].AsText(), day = event["repeat"]["each_year"].AsText();
            if (!day.empty()) {
                // The first day counts too: a feast of 3 days from 1 January ends on 3 January.
                const DateTime first = Date("2027-" + day), last = first.AddDays(event["repeat"]["days"].AsInt() - 1);
                feasts += Line(name, Day(first) + " to " + Day(last));
                continue;
            }
            std::string days;
            for (int number = 0; number < WEEKS * 7; ++number) {
                At(monday.AddDays(number).AddHours(18).ToText());
                // The gaps follow the heading: none before the first day, two spaces before each
                // later Monday, and one elsewhere.
                days += number == 0 ? "" : number % 7 == 0 ? "  " : " ";
                days += RunsToday(event["event_id"].AsInt()) ? "x" : ".";
            }
            weeks += Line(name, days);
        }
        return weeks + "\n" + feasts;
    }

private:
    bool RunsToday(int event) const {
        // An event can have several rows, and one that runs is enough.
        return std::ranges::any_of(statics.permanent_event, [event](const auto& entry) {
            const auto& run = *entry.value;
            return run.event_id == event && run.CheckWeek() && run.CheckEnabledDate(0);
        });
    }
};

TEST_F(Manual, ShowsTheCalendarAsItIs) {
    const std::string manual = Files::Read(MANUAL).value(), calendar = Calendar();
    // The search for the end starts behind the opening mark, so that the end of an earlier block
    // isn't taken.
    const size_t begin = manual.find(BEGIN) + std::string_view(BEGIN).size(), end = manual.find(END, begin);
    ASSERT_LE(begin, end);
    ExpectWrittenDown(MANUAL, manual.substr(0, begin) + calendar + manual.substr(end), "CALENDAR=keep ./test content");
}
