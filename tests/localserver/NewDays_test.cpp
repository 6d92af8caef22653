/*
 * Changes the rhythm of recurring events while their rounds run, and checks day by day that
 * players are still shown what they were promised. Serve writes the new table and adds to each
 * changed row the days it had before. Look then reads the calendar as a player gets it, compares
 * it with what it saw last and remembers the new state in _seen. Tests alternate Serve, Look and
 * Later, and RoundsOf tells them whether enough rounds have gone by for the checks to mean
 * something.
 */
#include <map>
#include <set>

#include "Online.h"
#include "WireClient.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

// The calendar changes with an update of the game, which may come in the middle of any round

namespace {

class NewDays : public Online {
protected:
    // The days by which an event went before stand in its row, as whoever changes them writes it there.
    void Serve(const Json& events) {
        // The changes to repeat have to reach events itself, since it is events that is written
        // out below.
        for (const Json event : events.Items()) {
            Json repeat = event["repeat"];
            // An old "before" must go first, or it would count as part of the days and make an
            // unchanged row look changed. Only the last change is told: serving the same days
            // twice leaves the second table without "before".
            repeat.Remove("before");
            const std::string id = event["id"].AsText(), days = repeat.WriteCompact();
            if (!_days[id].empty() && _days[id] != days) repeat.Set("before", Json::Parse(_days[id]));
            _days[id] = days;
        }
        ServeTable("permanent_event", events.Write());
    }

    // What a player sees of the calendar now. A round has one end, and no number comes again.
    void Look() {
        const std::string now = DateTime::UtcNow().ToText();
        SCOPED_TRACE(now);
        std::set<std::string> ids, open;
        const Json calendar = anna.Call("init/session")["statics"];
        for (const Json round : calendar["permanent_event"]["data"].Items()) {
            const std::string event = round["event_id"].AsText(), end = round["end_date"].AsText();
            EXPECT_TRUE(ids.insert(round["id"].AsText()).second) << "twice: " << round.WriteCompact();
            // The dates are compared as text, which works because year, month, day and time stand
            // in that order. Rounds that are over or still to come are checked for their id only.
            if (round["start_date"].View() > now || end < now) continue;
            EXPECT_TRUE(open.insert(event).second) << "two at once: " << event;
            Seen& last = _seen[event];
            const int number = round["subevent_id"].AsInt();
            EXPECT_GE(number, last.number) << "again: " << event;
            if (number == last.number) EXPECT_EQ(end, last.end) << "not as promised: " << event;
            // The count of rounds grows when the number differs from the last one seen. An event
            // seen for the first time starts from number 0, so its first round counts too.
            last = {number, end, last.rounds + (number != last.number)};
        }
        // Goes through events of earlier looks as well: a round whose promised end hasn't passed
        // must still be open, even if the new days would have closed it or left it out.
        for (const auto& [event, last] : _seen)
            EXPECT_TRUE(last.end < now || open.contains(event)) << "hidden: " << event;
    }
    int RoundsOf(const std::string& event) { return _seen[event].rounds; }

    WireClient anna{"anna"};

private:
    struct Seen {
        int number = 0;
        std::string end;
        int rounds = 0;
    };
    std::map<std::string, std::string> _days;
    std::map<std::string, Seen> _seen;
};

}  // namespace

// Every fourth day the table switches between the days as written and days that are two longer.
// Rows without a repeat, or with a fixed subevent_id, are left out.
TEST_F(NewDays, OfAllEventsLeaveWhatRunsAsItWasPromised) {
    const std::string written = Files::ReadContent("tables/permanent_event.json").value();
    for (int day = 0; day < 18; ++day) {
        Json events = Json::Array();
        for (const Json event : Json::Parse(written).Items()) {
            Json repeat = event["repeat"];
            if (!repeat || event.Has("subevent_id")) continue;
            const int days = repeat["days"].AsInt(), every = repeat.Has("every") ? repeat["every"].AsInt() : 365;
            // A round can't be longer than its interval: 12 of 14 days become 14, and 13 of 14
            // also become 14, not 15. A row without "every" gets 365 as its limit.
            if (day % 8 >= 4) repeat.Set("days", std::min(days + 2, every));
            events.Add(event);
        }
        if (day % 4 == 0) Serve(events);
        if (day == 0) anna.LogIn();
        Look();
        Later(TimeSpan::FromDays(1));
    }
    // Makes sure that at least one change of round fell into the 18 days.
    EXPECT_GE(RoundsOf("13"), 2);
}

// From twelve days to fourteen, and back.
TEST_F(NewDays, LeaveThePrizeOfARankingWhereItWasPromised) {
    const char* rhythm = R"([{"id": 13, "event_id": 13, "repeat": {"every": 14, "from": 2, "days": {0}}}])";
    const auto serve = [&](const char* days) { Serve(Json::Parse(Text::Replace(rhythm, "{0}", days))); };
    serverOptions.tables.Set("ranking_stage", R"([{"id": 1, "stage": 1, "type": 999, "stage_id": "3-3"}])");
    serverOptions.tables.Set("ranking_final_reward", R"([{"id": 1, "limit": 99, "item_ids": "1:0:750"}])");
    serve("12");
    anna.LogIn();
    const std::string season =
        anna.Call("init/session")["statics"]["permanent_event"]["data"][1]["subevent_id"].AsText();
    const auto call = [&](const char* path) { return anna.Call(path, {{"season", season}}); };
    anna.Call("ranking/update/point", {{"season", season}, {"point", "10"}});
    anna.Call("ranking/stageclear",
              {{"season", season}, {"stage", "1"}, {"cash", "5"}, {"not_offer_heart_reward", "True"}});
    // The days change on three days running. Anna has cleared stage 1 and so must stay at 2, and
    // no prize may be paid out, whichever length is being served.
    for (const char* days : {"14", "12", "14"}) {
        serve(days);
        Look();
        EXPECT_EQ(call("ranking")["ranking"]["stage"].AsInt(), 2) << days;
        EXPECT_EQ(call("ranking/getfinalreward")["reward_list"].Count(), 0) << "too early";
        Later(TimeSpan::FromDays(1));
    }
    // Waits day by day for the prize. It is asked for after each look, so it has to be there at
    // the latest on the day on which the next round is first seen.
    while (RoundsOf("13") == 1) {
        Later(TimeSpan::FromDays(1));
        Look();
        if (call("ranking/getfinalreward")["reward_list"].Count() > 0) break;
    }
    EXPECT_EQ(call("ranking")["ranking"]["final_reward"].AsInt(), 1);
    // 5 from the cleared stage and 750 from the final reward, paid once.
    EXPECT_EQ(anna.Call("userattr")["user_attr"]["cash"].AsInt(), 755);
}

// Serves each rhythm for 31 days: rounds that follow each other without a gap, short ones with
// gaps, a yearly one, and again without a gap. The yearly row is served from 8 March, 62 days
// after 5 January, and so in the midst of its 28 days from 10 February.
TEST_F(NewDays, MayComeMoreOrLessOften) {
    const char* const RHYTHMS[] = {R"([{"id": 7, "event_id": 7, "repeat": {"every": 12, "from": 2, "days": 12}}])",
                                   R"([{"id": 7, "event_id": 7, "repeat": {"every": 14, "from": 9, "days": 4}}])",
                                   R"([{"id": 7, "event_id": 7, "repeat": {"each_year": "02-10", "days": 28}}])",
                                   R"([{"id": 7, "event_id": 7, "repeat": {"every": 14, "from": 2, "days": 14}}])"};
    for (const char* rhythm : RHYTHMS) {
        Serve(Json::Parse(rhythm));
        anna.LogIn();
        for (int day = 0; day < 31; ++day) {
            Look();
            Later(TimeSpan::FromDays(1));
        }
    }
    // Four times 31 days make 124, in which eight or more rounds must have been seen, or the
    // changes weren't met often enough.
    EXPECT_GE(RoundsOf("7"), 8);
}
