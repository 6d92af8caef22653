/*
 * Uploads logs of play made offline and checks what the server books from them, what it ignores
 * and what it rejects. Upload sends a sound log with an index chosen by the test, into which
 * single arguments can be put to spoil or extend it; anna.Upload sends entries under an index the
 * client chooses. The effect is then read back through Attribute, Item and MinuteOfExpiry. Times
 * are counted in minutes from start, taken as the fixture is built, so that the results don't
 * depend on the date.
 */
#include <gmock/gmock.h>

#include "Online.h"
#include "WireClient.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/network/HttpRequest.h"
#include "engine/values/Text.h"
#include "localserver/Database.h"

namespace {

using testing::ElementsAre;

class BookedLog : public Online {
protected:
    static constexpr std::int64_t MINUTE = 60'000;

    BookedLog() {
        ServeTable("item", R"([{"id": 7, "type": 7, "value": 60},
                               {"id": 81, "type": 8, "inf_type": "heart", "value": 30},
                               {"id": 82, "type": 8, "inf_type": "heart", "value": 120},
                               {"id": 83, "type": 8, "inf_type": "bomb", "value": 10}])");
        anna.LogIn();
    }

    // A sound upload, but for the arguments that are given.
    std::string Form(int index, WireClient::Arguments arguments = {}) {
        arguments.insert(arguments.end(),
                         {{"log_idx", std::to_string(index)}, {"timestamp", "1"}, {"logs", "1012:1:0:10:10:0;"}});
        return anna.Form(arguments);
    }
    Json Upload(int index, WireClient::Arguments arguments = {}) {
        return WireClient::DataOf(anna.Post("offline/validate/log", Form(index, std::move(arguments))));
    }

    std::int64_t Attribute(const char* name) { return anna.Call("userattr")["user_attr"][name].AsLong(); }
    Json Item(const char* id) { return anna.Call("item")["item_set"][id]; }
    // An item that doesn't expire has 0 here, which would come out as a large negative minute;
    // such a test reads expire_at itself.
    std::int64_t MinuteOfExpiry(const char* id) { return (Item(id)["expire_at"].AsLong() - start) / MINUTE; }
    std::string At(int minute) const { return std::to_string(start + minute * MINUTE); }

    // Set before Anna logs in, since members are initialised before the constructor's body runs.
    // Later moves the clock but not this.
    const std::int64_t start = static_cast<std::int64_t>(DateTime::UtcNow().UnixMilliseconds());
    WireClient anna{"anna"};
};

}  // namespace

// In an entry the fifth field is the change and the fourth the result as the game sees it. Cash
// becomes 30 - 12 = 18, whatever the 500 and the 0 claim, and the hearts 5 - 1 - 2 = 2.
TEST_F(BookedLog, ChangesAreAddedAndResultsIgnored) {
    EXPECT_EQ(anna.Upload("1012:1:0:500:30:5;1013:8:0:1:1:5;1014:3:3011:1:1:5;2001:5:0:4:-1:5;").Write(),
              R"({"success":"True"})");
    // The ax is logged twice after a kill, and the heart timer may lower the count.
    anna.Upload("2006:1:0:0:-12:5;2002:3:3011:0:-1:5;2002:3:3011:-1:-1:5;1014:3:3011:1:2:5;1011:5:0:2:-2:5;");
    EXPECT_EQ(Attribute("cash"), 18);
    EXPECT_EQ(Attribute("star"), 1);
    EXPECT_EQ(Attribute("heart"), 2);
    // 1, then 0, then still 0 as a count doesn't fall below zero, then 2. Adding up all the
    // changes at once would give 1.
    EXPECT_EQ(Item("3011")["count"].AsInt(), 2);
    EXPECT_EQ(Attribute("tie"), 4);
}

// Five uploads with three different indices book 3 * 10 = 30 cash. A repeat is answered with
// success, so that a game which lost the answer can go on, and the jump from 2 to 9 is accepted.
TEST_F(BookedLog, TheRepeatOfTheLastUploadBooksNothingAndGapsAreFine) {
    for (const int index : {1, 1, 2, 9, 9}) EXPECT_TRUE(Upload(index)["success"].AsBool()) << index;
    EXPECT_EQ(Attribute("cash"), 30);
    EXPECT_EQ(anna.LogIn()["user_attr"]["tie"].AsInt(), 10);
}

// Each device counts its own uploads.
TEST_F(BookedLog, ADeviceThatThePlayerComesBackToBooksWhatItStillHasUnlessTheyHavePlayedOn) {
    Upload(1);
    Upload(3);  // whose answer may be lost
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", "guest of anna"}});
    tablet.playerId = anna.playerId;
    // The state is taken from the first login, before init/re makes this device the one in use,
    // and tells what the server says to a device that returns.
    const auto move = [&](WireClient& device) {
        const Json before = device.LogIn()["user_info"];
        device.Call("init/re", {{"platform_id", anna.playerId}});
        device.LogIn();
        return Text::Format("{0} {1}", before["log_idx"].AsInt(), before["log_fits"].AsBool() ? "fits" : "is old");
    };
    const std::string flag = R"({"user_flag_set": {"SEEN": {"value": "1"}}})";
    const std::string stage = R"({"stage_info": {"current_stage": "2"}})";

    move(tablet);
    // Five uploads of 5 cash on top of Anna's 2 * 10 make 45. They change cash and a flag but no
    // stage, so what Anna's device still holds fits afterwards.
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(tablet.Upload("1012:1:0:5:5:0;", flag)["success"].AsBool());
    EXPECT_EQ(move(anna), "3 fits");
    EXPECT_EQ(Attribute("cash"), 45);
    // Her index 3 was booked before the tablet came and isn't booked again, even after its
    // uploads. Index 5 is new and counts once: 45 + 10 = 55.
    for (const int index : {3, 5, 5}) EXPECT_TRUE(Upload(index)["success"].AsBool()) << index;
    EXPECT_EQ(Attribute("cash"), 55);

    move(tablet);
    // Progress in the stages is what makes the other device's log old. From then on its next index
    // is refused, and it has to go on from the count that the server gives it, which brings the
    // cash to 65.
    EXPECT_TRUE(tablet.Upload("", stage)["success"].AsBool());
    EXPECT_EQ(move(anna), "5 is old");
    EXPECT_EQ(Upload(7)["fail_reason"].AsText(), "invalid_log_index");
    EXPECT_TRUE(Upload(int(Attribute("tie")) + 1)["success"].AsBool());
    EXPECT_EQ(Attribute("cash"), 65);
}

// By that the game would take its first one, which the server has failed to book, for booked.
TEST_F(BookedLog, ADeviceThatHasUploadedNothingIsntToldTheCountOfAnother) {
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", "guest of anna"}});
    tablet.playerId = anna.playerId;
    tablet.Call("init/re", {{"platform_id", anna.playerId}});
    tablet.LogIn();
    for (int i = 0; i < 2; ++i)
        EXPECT_TRUE(tablet.Upload("", R"({"user_flag_set": {"SEEN": {"value": "1"}}})")["success"].AsBool());
    anna.Call("init/re", {{"platform_id", anna.playerId}});
    EXPECT_EQ(anna.LogIn()["user_attr"]["tie"].AsInt(), 0);
    EXPECT_TRUE(Upload(1)["success"].AsBool());
}

// Each case spoils one argument of an upload that is otherwise sound. The 5 sent first makes 3 an
// index of the past and 5 that of the last upload.
TEST_F(BookedLog, WhatNoSoundGameSendsIsRejectedWhole) {
    Upload(5);
    // A sound entry worth 1 cash stands before the bad one. If entries were booked one by one
    // until the first error, that cash would show in the comparison with before.
    const auto after = [](const char* entry) { return std::string("1012:1:0:1:1:0;") + entry; };
    const struct {
        std::pair<std::string, std::string> argument;
        const char* reason = "log_validation_fail";
    } cases[] = {
        {{"log_idx", "3"}, "invalid_log_index"},
        {{"log_idx", "5"}, "invalid_log_index"},  // with other content
        {{"log_idx", ""}, "invalid_log_index"},
        {{"timestamp", "noon"}, "invalid_timestamp"},
        {{"logs", after("1012:1:0:1:1;")}},
        {{"logs", after("1012:1:0:1:x:0;")}},
        {{"logs", after("3000:1:0:1:1:0;")}},
        {{"logs", after("1012:2:0:1:1:0;")}},
        {{"logs", after("1012:1:0:1:-1:0;")}},
        {{"logs", after("2006:1:0:1:1:0;")}},
        {{"logs", after("2007:8:0:-1:-1:0;")}},
        {{"data", "{"}},
        {{"data", R"({"item_set": {}})"}},
        {{"data", R"({"stage_set": {"1": 5}})"}},
        {{"c_data", "AAAA"}},
    };
    const std::string before = anna.Batch({{"userattr", {}}, {"stage/info", {}}}).Write();
    for (const auto& [argument, reason] : cases) {
        // The case's argument stands first and so wins over the index 7 and over the stage data.
        // That data would move Anna to stage 9 if a rejected upload were booked in part.
        const Json reply = Upload(7, {argument, {"data", R"({"stage_info": {"current_stage": "9"}})"}});
        EXPECT_EQ(reply.Write(), Text::Format(R"({{"success":"False", "fail_reason":"{0}"}})", reason))
            << argument.second;
        EXPECT_EQ(anna.Batch({{"userattr", {}}, {"stage/info", {}}}).Write(), before) << argument.second;
    }
    // 17 MiB of spaces pack into very little, so the size has to be judged by what comes out when
    // unpacking, not by what was sent.
    const std::string bomb = Crypto::ToBase64(Compression::ToBZip2(std::string(17 << 20, ' ')));
    EXPECT_EQ(anna.Post("offline/hb/log", Form(7, {{"c_data", bomb}})).Status(), 413);
    // None of the rejected uploads has used up the index 7.
    EXPECT_TRUE(Upload(7)["success"].AsBool());
}

// Item 7 counts its 60 minutes from the newest entry: used at 0 and again at 10, it ends at 10 +
// 60 = 70. The day between play and upload makes no difference, and a change of 0 still starts the
// time.
TEST_F(BookedLog, ExpiryComesFromTheEntrysTimeAndTheItemsRow) {
    Later(TimeSpan::FromDays(1));  // the upload is late
    anna.Upload("1004:3:7:1:1:" + At(0) + ";1004:3:7:1:0:" + At(10) + ";1004:3:83:1:1:" + At(0) + ";");
    EXPECT_EQ(MinuteOfExpiry("7"), 70);  // begins anew

    // Type 8 adds to what is left instead: 30 minutes from 0, and 30 more at minute 5, end at 60.
    anna.Upload("1004:3:81:1:1:" + At(0) + ";1004:3:81:1:0:" + At(5) + ";");
    EXPECT_EQ(MinuteOfExpiry("81"), 60);  // is extended
    // At minute 20 item 81 has 60 - 20 = 40 minutes left. They pass to 82, which ends at 20 + 120
    // + 40 = 180, and 81 is cleared. Item 83 is of another inf_type and keeps its 10.
    anna.Upload("1004:3:82:1:1:" + At(20) + ";");
    EXPECT_EQ(MinuteOfExpiry("82"), 180);  // takes over what is left of its kind
    EXPECT_EQ(Item("81")["expire_at"].AsLong(), 0);
    EXPECT_EQ(MinuteOfExpiry("83"), 10);
    // At 200 nothing is left of 82, so 81 starts afresh and ends at 200 + 30 = 230.
    anna.Upload("1004:3:81:1:0:" + At(200) + ";2002:3:7:0:-1:" + At(200) + ";");
    EXPECT_EQ(MinuteOfExpiry("81"), 230);
    EXPECT_EQ(Item("81")["count"].AsInt(), 1);
    EXPECT_EQ(Item("7")["count"].AsInt(), 0);
}

// The new record of Z has no value, and the old 40 must not shine through; Z also stays ahead of
// A. The cash sent along in user_attr is ignored, so only the 10 from the log's entry count.
TEST_F(BookedLog, RecordsAreReplacedWholeAndKeepTheirPlace) {
    anna.Upload("", R"({"user_flag_set": {"Z": {"key": "Z", "value": "40"}, "A": {"key": "A"}, "B": {"key": "B"}}})");
    const std::string packed = R"({"user_flag_set": {"Z": {"key": "Z"}}, "user_attr": {"cash": "999"}})";
    Upload(3, {{"c_data", Crypto::ToBase64(Compression::ToBZip2(packed))}});
    anna.Call("userflag/del", {{"key_list", "B,NONE"}});
    EXPECT_EQ(anna.LogIn()["user_flag_set"].Write(), R"({"Z":{"key":"Z"}, "A":{"key":"A"}})");
    EXPECT_EQ(Attribute("cash"), 10);
}

// With the clock at minute 60, a time of 30 is taken, an earlier 10 leaves it at 30, and 500 is
// cut to 60.
TEST_F(BookedLog, TheHeartTimeMovesOnlyForwardAndNotBeyondNow) {
    Later(TimeSpan::FromMinutes(60));
    int index = 0;
    for (const auto& [sent, kept] : {std::pair(30, 30), {10, 30}, {500, 60}}) {
        Upload(++index, {{"heart_tm", At(sent)}});
        EXPECT_EQ(Attribute("heart_last_changed"), start + kept * MINUTE);
    }
}

// Each row names the entry's action, or the path of the call, as its reason and the goods as type,
// id and change. The entry that adds a heart leaves no row.
TEST_F(BookedLog, TheGainsTellWhatWasGotOrGivenForWhat) {
    ServeTable("advertise_reward", R"([{"id": 5, "type": 9, "form": 1, "daily_limit": 5, "item_ids": "1:0:5"}])");
    anna.Upload("1011:5:0:5:1:5;1017:3:3011:2:2:5;2006:1:0:0:-3:5;");
    anna.Call("advertise/reward", {{"id", "5"}});
    const auto gains = Local::Database(serverOptions.database, false).Run("SELECT user_id, reason, goods FROM gains");
    EXPECT_THAT(gains, ElementsAre(ElementsAre(anna.userId, "action/1017", "3:3011:2"),
                                   ElementsAre(anna.userId, "action/2006", "1:0:-3"),
                                   ElementsAre(anna.userId, "advertise/reward", "1:0:5")));
}

// Both the heart's time and the advertisement are noted nine hours ahead. Once the clock is back,
// login sets the heart's time to now, and the second reward comes after 15 minutes; if the earlier
// one still held it back, the cash would stay at 15.
TEST_F(BookedLog, AClockThatWasAheadKeepsNothingBackOnceItIsSetRight) {
    ServeTable("advertise_reward", R"([{"id": 5, "type": 9, "form": 1, "cool_time": 10, "daily_limit": 5,
                                        "item_ids": "1:0:5"}])");
    const TimeSpan ahead = TimeSpan::FromHours(9);
    Later(ahead);
    Upload(1, {{"heart_tm", At(540)}});
    anna.Call("advertise/reward", {{"id", "5"}});
    Later(-ahead);
    EXPECT_EQ(anna.LogIn()["user_attr"]["heart_last_changed"].AsLong(), start);
    Later(TimeSpan::FromMinutes(15));
    EXPECT_EQ(Attribute("heart_last_changed"), start) << "the heart goes on growing";
    anna.Call("advertise/reward", {{"id", "5"}});
    EXPECT_EQ(Attribute("cash"), 10 + 2 * 5);
}

// The window runs from 20:00 to 02:00 in the player's own time. At noon it is closed in zone 0,
// while in zone 9 it is 21:00, which leaves 5 hours.
TEST_F(BookedLog, AnEventGivesTheRestOfItsWindowOnce) {
    ServeTable("permanent_event", R"([{"id": 1, "repeat": {"every": 1, "from": 735, "days": 1},
                                       "timer_type": 0, "start": "20:00:00", "end": "02:00:00"}])");
    const auto ask = [&](const char* zone) {
        return anna.Call("item/addbyevent", {{"item_id", "81"}, {"permanent_event_id", "100001"}, {"time_zone", zone}});
    };
    anna.Upload("1004:3:81:1:1:" + At(0) + ";");
    EXPECT_EQ(ask("0")["error"]["code"].AsInt(), 9004);  // noon
    EXPECT_EQ(ask("9")["item_set"]["81"]["event_end_at"].AsText(), At(5 * 60));
    ask("9");
    // The 30 minutes already running are extended by 300, to 330. The second call adds nothing, or
    // it would be 630.
    EXPECT_EQ(MinuteOfExpiry("81"), 30 + 5 * 60);
}
