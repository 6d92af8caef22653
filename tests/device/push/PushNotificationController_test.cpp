#include "device/push/PushNotificationController.h"

#include <gmock/gmock.h>

#include "account/QorVXP.h"
#include "data/Tables.h"
#include "data/model/UserFlagExtension.h"
#include "device/VellicorNativeExtension.h"
#include "engine/platform/Notifications.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/tube/EveryoneTube.h"
#include "shop/offers/GrowthPackage.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::UnorderedElementsAre;

// It is Wednesday noon.
class Reminders : public Tables {
protected:
    Reminders() {
        UseTexts("en");
        VellicorNativeExtension::Instance().Initialize("", {});
        QorVXP::SetGLOBAL_TIME_OFFSET(0);
        State(R"({"user_data": {"push_disabled": "0"}, "stage_info": {"current_stage": 30}})");
        controller.OnEnterLobby();
    }

    // Ids and minutes of what is planned when the player leaves now, without the developers' test.
    std::vector<std::pair<int, double>> Leave() {
        controller.OnEnterFocus(0);
        controller.OnLeaveFocus();
        std::vector<std::pair<int, double>> planned;
        for (const auto& one : Notifications::Planned())
            if (one.id != 1) planned.emplace_back(one.id, one.seconds / 60.0);
        return planned;
    }

    void Events(std::string_view rows) {
        const Json all = Json::Parse(rows);
        for (Json row : all.Items()) {
            row.Set("week_days", "0,1,2,3,4,5,6")
                .Set("checker", "true")
                .Set("start", "00:00:00")
                .Set("end", "00:00:00");
            row.Set("ui_out", "00:00:00")
                .Set("start_date", "2020-01-14 00:00:00")
                .Set("end_date", "2020-01-23 12:00:00");
        }
        Table("permanent_event", all.Write());
    }
    static std::string Milliseconds(std::string_view date) { return Text::From(Date(date).UnixMilliseconds()); }

    PushNotificationController controller;
};

TEST_F(Reminders, ComebacksFollowTheServersNumbersAndThePlayersSwitch) {
    EXPECT_THAT(Leave(), IsEmpty());
    Table("systems", R"([{"key": "comeback_push_start_time_min", "value": "-180"},
                         {"key": "comeback_push_interval_min", "value": "180"}])");
    const double morning = 21 * 60;
    EXPECT_THAT(Leave(),
                ElementsAre(Pair(6, 180), Pair(7, 360), Pair(8, morning), Pair(9, morning), Pair(10, morning)));
    EXPECT_THAT(Notifications::Planned().back().message, testing::StartsWith("Baker, "));

    model.registered = true;
    EXPECT_THAT(Leave(), IsEmpty());
    model.registered = false;
    State(R"({"user_data": {"push_disabled": "1"}})");
    Leave();
    EXPECT_THAT(Notifications::Planned(), IsEmpty());

    State(R"({"user_data": {"push_disabled": "0"}})");
    PushNotificationController().OnLeaveFocus();  // has not seen the lobby
    EXPECT_THAT(Notifications::Planned(), IsEmpty());
}

TEST_F(Reminders, OnlyTheQuietHoursThatBeginTodayMoveOne) {
    const struct {
        const char* now;
        int hours, converted;
    } cases[] = {{"12:00", 8, 8}, {"12:00", 9, 21}, {"22:00", 1, 11}, {"22:00", 12, 12}, {"02:00", 3, 3}};
    for (const auto& c : cases) {
        At(std::string("2020-01-15 ") + c.now);
        EXPECT_EQ(PushNotificationController::GetConvertedTime(c.hours * 3600), c.converted * 3600) << c.now;
    }
}

TEST_F(Reminders, TheMissionThatEndsFirstCountsInEveryTimeZone) {
    QorVXP::SetGLOBAL_TIME_OFFSET(2);
    State(Text::Format(
        R"({{"mission_stat_set": {{"A": {{"id": "A", "complete_tm": "{0}"}}, "B": {{"id": "B", "complete_tm": "{1}"}}}}}})",
        Milliseconds("2020-01-15 14:00"), Milliseconds("2020-01-15 13:00")));
    EXPECT_THAT(Leave(), ElementsAre(Pair(11, 60)));
    At("2020-01-15 13:30");
    EXPECT_THAT(Leave(), IsEmpty());
}

TEST_F(Reminders, RowsOfTheTableComeTodayOrTomorrow) {
    const struct {
        const char* columns;
        double minutes;  // 0 for never
    } cases[] = {
        {R"("send_time": "15:00:00")", 180},
        {R"("send_time": "11:00:00")", 23 * 60},
        {R"("send_time": "15:00:00", "week_days": "5")", 0},
        {R"("send_time": "23:00:00")", 11 * 60},
        {R"("send_time": "23:00:00", "check_arrow_time": 1)", 21 * 60},
        {R"("send_time": "23:00:00", "check_arrow_time": 1, "end_date": "2020-01-16 08:00:00")", 0},
        {R"("send_time": "15:00:00", "param": "NONE")", 0},
        {R"("send_time": "15:00:00", "param": "statics.StageId() > 30")", 0},
    };
    for (const auto& c : cases) {
        Json row = Json::Parse(R"({"id": 1, "push_id": 101, "title_id": "BT_LATER", "aos_msg_id": "BT_LATER",
            "week_days": "3,4", "start_date": "2020-01-01", "end_date": "2021-01-01", "param": "true"})");
        for (const auto& [column, value] : Json::Parse("{" + std::string(c.columns) + "}").Members())
            row.Set(column, value);
        Table("local_push", Json::Array().Add(row).Write());
        if (c.minutes == 0) EXPECT_THAT(Leave(), IsEmpty()) << c.columns;
        else EXPECT_THAT(Leave(), ElementsAre(Pair(101, c.minutes))) << c.columns;
    }
}

TEST_F(Reminders, AConditionIsWorkedOutButNeverRun) {
    for (const char* holds : {"true", "0", "'a' < \"b\"", "statics.StageId() % 7 == 2 and not (1 + 2 * 3 ~= 7)",
                              "statics.OS() == 'aos' or 1 < nil", "-2 ^ 2 == -4", "10 - 4 - 3 == 3", "1 / 2 >= .5",
                              "not statics.CheckCompleteMission('A')"})
        EXPECT_TRUE(PushNotificationController::CheckLuaParam(holds)) << holds;
    const std::string deep = std::string(5000, '(') + "1";
    for (const char* fails :
         {"", "NONE", "nil", "1 == '1'", "1 < nil", "true or statics.Unknown()", "os.exit()", "true; x = 1",
          "(function() return true end)()", "'open", "statics.StageId(1 + 1)", "notnil", deep.c_str()})
        EXPECT_FALSE(PushNotificationController::CheckLuaParam(fails)) << fails;
}

TEST_F(Reminders, AnEventNumbersThoseOfItsNextSevenDays) {
    Events(R"([{"id": 1, "event_id": 12, "subevent_id": 7, "local_push_key": " far , b, a"},
               {"id": 2, "event_id": 8, "subevent_id": 1, "local_push_key": "a"}])");  // too few stages are left for it
    const Json rows = Json::Parse(R"([{"id": 1, "push_key": "a", "time_offset": "start,2220"},
        {"id": 2, "push_key": "b", "time_offset": "end,-1440"}, {"id": 3, "push_key": "far", "time_offset": "end,-720"},
        {"id": 4, "push_key": "a", "time_offset": "start,0"}])");
    for (Json row : rows.Items()) row.Set("title", "BT_LATER").Set("message_aos", "BT_LATER");
    Table("permanent_event_push", rows.Write());
    EXPECT_THAT(Leave(), ElementsAre(Pair(12100007, 7 * 1440), Pair(12200007, 60)));
}

TEST_F(Reminders, TheGrowthPackageAndTheTubeAnnounceThemselves) {
    EventHelper::EventInstances();  // resets them when it is first asked
    auto& package = EventHelper::GrowthPackage::It();
    auto& tube = EventHelper::EveryoneTube::It();
    Events(Text::Format(
        R"([{{"id": 1, "event_id": {0}, "subevent_id": 7}}, {{"id": 2, "event_id": {1}, "subevent_id": 1}}])",
        package.EVENT_ID, tube.EVENT_ID));
    package.PreCheck(false);
    tube.PreCheck(false);
    State(R"({"stage_info": {"current_stage": 900}})");
    EXPECT_THAT(Leave(), IsEmpty());

    const auto seconds = [](std::string_view date) { return Text::From(Date(date).UnixMilliseconds() / 1000); };
    UserFlagExtension::Set(model.user_flag_set, package.DateKey(), "7_" + Milliseconds("2020-01-14 12:00"));
    State(R"({"tube_user_info": {"game_started": ")" + seconds("2020-01-15 11:45") + "\"}}");
    EXPECT_THAT(Leave(), UnorderedElementsAre(Pair(13, 5 * 1440), Pair(14, 45)));

    Table("systems",
          R"([{"key": "tube_reset_condition", "value": "1:0,1800:5"}, {"key": "growth_reward_max", "value": "1"}])");
    UserFlagExtension::Set(model.user_flag_set, UserFlagExtension::HVN_REWARD_HISTORY, "PERMANENT_25_7_1");
    EXPECT_THAT(Leave(), ElementsAre(Pair(14, 15)));
}

}  // namespace
