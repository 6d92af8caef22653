/*
 * Checks when events, pushes, notices, maintenance, campaigns and maps are open. A test loads rows
 * with fixed dates, moves the clock with At, and asks the same row again on either side of a
 * limit. Limits differ by table: some include their last second and some do not, and events may
 * count in the player's zone or in UTC. Unless a test moves it, the clock stands at noon on
 * Wednesday, 15 January 2020.
 */
#include "data/PermanentEventExtension.h"
#include "data/Tables.h"
#include "data/statics/events/Events.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/messages/LocalPush.h"
#include "data/statics/messages/Notice.h"
#include "data/statics/service/Maintenance.h"
#include "data/statics/world/Minimap.h"
#include "engine/files/Preferences.h"

namespace {

using namespace ServerStatics;

class ScheduleTables : public Tables {
protected:
    // Runs all of January 2020, unless the columns say otherwise.
    const PermanentEvent& Event(std::string_view columns) {
        // The columns given replace these or are added to them. The table is loaded anew on each
        // call and the result points into it, so use a result before the next call.
        Json row = Json::Parse(R"({"id": 1, "event_id": 18, "subevent_id": 101, "week_days": "0,1,2,3,4,5,6",
            "start_date": "2020-01-01", "end_date": "2020-01-31 10:00", "checker": "true"})");
        for (const auto& [column, value] : Json::Parse(columns).Members()) row.Set(column, value);
        Table("permanent_event", Json::Array().Add(row).Write());
        return *statics.permanent_event.Get(1);
    }
};

TEST_F(ScheduleTables, HoursAcrossMidnightTurnAtNoon) {
    struct Case {
        const char *from, *until, *now, *start, *end;
        bool isOpen;
    };
    // Before noon, hours that cross midnight are those that began yesterday; from noon on, those
    // that begin today. So at 03:00 the start is still on the 14th, and hours from 10 to 02 are
    // closed at 11:00. Equal hours are open all day. A lone 9 is read as an hour, and the last
    // moment, 18:00, still counts.
    for (const Case& c : {Case{"22:00:00", "02:00:00", "23:30", "15 22", "16 02", true},
                          {"22:00:00", "02:00:00", "01:30", "14 22", "15 02", true},
                          {"22:00:00", "02:00:00", "03:00", "14 22", "15 02", false},
                          {"22:00:00", "02:00:00", "20:00", "15 22", "16 02", false},
                          {"10:00:00", "02:00:00", "11:00", "14 10", "15 02", false},
                          {"09:00:00", "09:00:00", "03:00", "15 09", "16 09", true},
                          {"9", "18:00", "18:00", "15 09", "15 18", true}}) {
        SCOPED_TRACE(c.from + std::string(" at ") + c.now);
        const auto& event = Event(Json::Object().Set("start", c.from).Set("end", c.until).Write());
        At(std::string("2020-01-15 ") + c.now);
        EXPECT_EQ(event.start().ToText("dd HH"), c.start);
        EXPECT_EQ(event.end().ToText("dd HH"), c.end);
        EXPECT_EQ(event.IsEnabled(), c.isOpen);
    }
}

TEST_F(ScheduleTables, AnEventHasItsDatesWeekdaysAndClock) {
    using namespace PermanentEventExtension;
    const Schedule& schedule = statics.permanent_event;
    const auto& event = Event("{}");
    // The end belongs to the event; one second later it is expired, with -1 second left.
    At("2020-01-31 10:00:00");
    EXPECT_TRUE(event.IsEnabled());
    At("2020-01-31 10:00:01");
    EXPECT_TRUE(event.isExpired());
    EXPECT_EQ(event.GetLeftTime().TotalSeconds(), -1);
    // With 24 as its last argument the list still holds the event that has just ended, while the
    // list for the UI has dropped it.
    EXPECT_EQ(GetEnableList(schedule, PUNCH, 24).size(), 1u);
    EXPECT_TRUE(GetEnableListForUI(schedule, PUNCH).empty());

    // It is Wednesday 20:00 in UTC and Thursday 05:00 nine hours further east. Weekday 4 is
    // Thursday, so timer_type 0 goes by the player's zone and 1 by UTC.
    At("2020-01-15 20:00");  // Thursday in Korea
    Preferences::SetInt("GLOBAL_TIME_OFFSET", 9);
    EXPECT_TRUE(Event(R"({"week_days": "4", "timer_type": 0})").IsEnabled());
    EXPECT_FALSE(Event(R"({"week_days": "4", "timer_type": 1})").IsEnabled());
    EXPECT_FALSE(Event(R"({"week_days": ""})").IsEnabled());

    // At 05:00 the event itself ended an hour ago, but it may be shown until 6:00. It is no
    // candidate either, as today's hours are over.
    EXPECT_TRUE(Event(R"({"start": "3:00:00", "end": "4:00:00", "ui_out": "6:00:00"})").IsUIEnabled());
    EXPECT_TRUE(GetEnableList(schedule, PUNCH).empty());
    EXPECT_TRUE(GetCandidateList(schedule, PUNCH).empty());
    // Today's start is a minute away, so the event is a candidate. The next day's start is
    // nevertheless tomorrow's, on the 17th.
    EXPECT_EQ(Event(R"({"start": "5:01:00", "end": "6:00:00"})").nextDayStart().Plain(), Date("2020-01-17 05:01"));
    EXPECT_EQ(GetCandidateList(schedule, PUNCH).size(), 1u);

    // The offset is in minutes from the named moment: 60 before 10:00 is 09:00. A moment called
    // middle is not known and gives an empty time.
    Table("permanent_event_push", R"([{"id": 1, "time_offset": "end, -60"}, {"id": 2, "time_offset": "middle,5"}])");
    EXPECT_EQ(statics.permanent_event_push.Get(1)->GetPushTime(Event("{}")).Plain(), Date("2020-01-31 09:00"));
    EXPECT_EQ(statics.permanent_event_push.Get(2)->GetPushTime(Event("{}")), RoundTime());
}

TEST_F(ScheduleTables, AConditionKnowsOnlyTheQueriesAndAlwaysEnds) {
    State(R"({"stage_info": {"current_stage": 12}, "mission_stat_set": {"DOOR": {"clear": 1}},
        "structure_skins_set": {"ROOF": {"RED": {"use": 1}}}})");
    // A number holds unless it is zero, although Lua itself takes 0 for true. Texts and tables do
    // not hold.
    for (const char* holds : {"true", "statics.StageId() > 5", "0.5", "statics.CheckCompleteMission('DOOR')",
                              "statics.CheckSelectedSkin('RED') and statics.GetCurrentSkinName('ROOF') == 'RED'"})
        EXPECT_TRUE(PermanentEvent::CheckLuaParam(holds)) << holds;
    // True with a capital is an unset variable in Lua, and os is absent because a condition gets
    // no system library.
    for (const char* fails : {"NONE", "", "True", "0", "'text'", "{}", "statics.StageId() > 12", "os ~= nil"})
        EXPECT_FALSE(PermanentEvent::CheckLuaParam(fails)) << fails;

    // A syntax error, an endless loop, a query for an event that is not known, and a pattern that
    // would search for ages: each has to end with false. The two tries leave one line in the log,
    // so a failure is not reported again every time it is asked.
    for (const char* broken : {"1 +", "(function() while true do end end)()", "statics.CheckPermanentEvent('EASTER')",
                               "('a'):rep(9999):find('.-.-.-.-.-b')"}) {
        Log::Recorder log;
        for (int i = 0; i < 2; ++i) EXPECT_FALSE(PermanentEvent::CheckLuaParam(broken)) << broken;
        EXPECT_EQ(log.Lines().size(), 1u) << log.Text();
    }
    // The raw string needs its own delimiter, since the condition contains a bracket followed by a
    // quote. The query leads back to this very event, and the circle ends with false.
    EXPECT_FALSE(Event(R"json({"checker": "statics.CheckPermanentEvent('PUNCH')"})json").IsEnabled())
        << "asks for itself";
    EXPECT_TRUE(Event(R"json({"checker": "not statics.CheckPermanentEvent('TARO')"})json").IsEnabled());
}

TEST_F(ScheduleTables, MaintenanceIsAnnouncedAndLastsAMinuteLonger) {
    using enum ServerDatas::Maintenance::EStatus;
    const std::string row =
        R"({"id": 1, "enabled": 1, "start": "2020-01-15 12:00", "duration": 60, "pre_alert_time": 10})";
    // The same row comes once from the tables and once from the server's data, and both have to
    // agree. The second row of the latter has an unreadable duration and never takes effect.
    Table("maintenance", "[" + row + "]");
    State(R"({"maintenance_list": [)" + row + R"(, {"enabled": 1, "start": "2020-01-15 12:00", "duration": "long"}]})");
    // The alert begins 10 minutes before 12:00. The 60 minutes would end at 13:00, and the extra
    // one moves the end to 13:01:00, which is already outside.
    for (const auto& [time, status] : {std::pair("11:49:59", NONE),
                                       {"11:50:00", PRE_ALERT},
                                       {"12:00:00", MAINTENANCE},
                                       {"13:00:59", MAINTENANCE},
                                       {"13:01:00", NONE}}) {
        At(std::string("2020-01-15 ") + time);
        EXPECT_EQ(statics.maintenance.Get(1)->GetStatus(), status) << time;
        EXPECT_EQ(model.maintenance_list[0]->GetStatus(), status) << time;
        EXPECT_EQ(model.maintenance_list[1]->GetStatus(), NONE) << time;
    }
}

TEST_F(ScheduleTables, APushFiresOnItsWeekdaysBeforeItsEnd) {
    Table("local_push", R"([{"id": 1, "week_days": "3,4,6,0", "send_time": "21:00:00",
        "start_date": "2020-01-15 21:00", "end_date": "2020-01-19 21:00"}])");
    // The day is counted from now: 0 is Wednesday the 15th, 1 Thursday, 3 Saturday and 4 Sunday.
    // Sunday is missing because its push would come exactly at the end. At 21:00 today's moment
    // has been reached, so 0 drops out as well.
    for (const auto& [now, expected] : {std::pair("2020-01-15 20:59", "013"), {"2020-01-15 21:00", "13"}}) {
        std::string days;
        for (int day = 0; day < 7; ++day)
            if (statics.local_push.Get(1)->CheckEnableAtCurrentDay(Date(now), day)) days += std::to_string(day);
        EXPECT_EQ(days, expected);
    }
}

TEST_F(ScheduleTables, ANoticeCanBeHiddenFromTheMapForADay) {
    using enum Notice::E_NOTICE_TYPE;
    Table("notice", R"([{"id": 1, "type": 2, "over_stage": 10, "start": "2020-01-01", "end": "2020-01-16"},
        {"id": 2, "type": 0, "start": "2020-01-01", "end": "2020-01-16"}])");
    Notice& notice = *statics.notice.Get(1);
    State(R"({"stage_info": {"current_stage": 9}})");
    // over_stage includes its own number: stage 9 is too low and 10 is enough.
    EXPECT_FALSE(notice.CheckEvent(setting));
    State(R"({"stage_info": {"current_stage": 10}})");
    EXPECT_TRUE(notice.CheckEvent(worldmap));
    // The second notice differs in its type, which is not shown on the map.
    EXPECT_FALSE(statics.notice.Get(2)->CheckEvent(worldmap));

    notice.RegistDontShowAgain();
    EXPECT_FALSE(notice.CheckEvent(worldmap));
    EXPECT_TRUE(notice.CheckEvent(setting));
    // Midnight begins a new day, so the notice is back on the map. It is also the notice's last
    // moment, which still counts.
    At("2020-01-16");
    EXPECT_TRUE(notice.CheckEvent(worldmap));

    // The link has to begin as a web address; http somewhere inside it, or as part of a longer
    // word, is not enough.
    for (const auto& [link, opens] : {std::pair("https://x", true), {"file:///http", false}, {"httpd x", false}}) {
        notice.bt_link = link;
        EXPECT_EQ(notice.HasLink(), opens) << link;
    }
}

TEST_F(ScheduleTables, CampaignsAndEventWorldsAreOpenBetweenTheirDates) {
    At("2020-01-15 12:00");
    Table("events",
          R"([{"id": 1, "condition_type": 701, "start": "2020-01-01", "ui_out": "2020-01-10", "end": "2020-01-20",
        "title": "A\\nB", "item_ids": "3:20001:1,2:0"},
        {"id": 2, "condition_type": 701, "start": "2020-01-01", "ui_out": "2020-02-01", "end": "2020-02-01", "market": "all"}])");
    // With true the first campaign is judged by ui_out, which has passed, and with false by its
    // end on the 20th. The second is missing from both, as all is no market here.
    EXPECT_TRUE(Events::GetEnabledEventList(701, true).empty());
    ASSERT_EQ(Events::GetEnabledEventList(701, false).size(), 1u);
    // The table holds a backslash and an n, which become a line break only when the title is read.
    EXPECT_EQ(Events::GetById(1)->GetTitle(), "A\nB");
    const auto rewards = Events::GetById(1)->GetItemRewards();
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0].rewardSubType, 20001);
    // An entry with two parts instead of three is kept as a reward of type 0, so the positions in
    // the list do not shift.
    EXPECT_EQ(int(rewards[1].rewardType), 0);

    // Only the fourth row fits: the others have another type, no dates or too high a version. It
    // is open for a single moment, since both of its limits are included.
    Table("minimap", R"([{"id": 1, "type": 1, "start": "2020-01-01", "end": "2020-02-01"}, {"id": 2, "type": 2},
        {"id": 3, "type": 2, "start": "2020-01-01", "end": "2020-02-01", "min_version": "998.0.0"},
        {"id": 4, "type": 2, "start": "2020-01-15 12:00", "end": "2020-01-15 12:00"}])");
    EXPECT_EQ(Minimap::GetEventMinimap(), statics.minimap.Get(4));
    At("2020-01-15 12:00:01");
    EXPECT_FALSE(Minimap::GetEventMinimap());
}

}  // namespace
