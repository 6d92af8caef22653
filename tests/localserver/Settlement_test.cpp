#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <map>

#include "Online.h"
#include "WireClient.h"
#include "localserver/Database.h"

namespace {

using Arguments = WireClient::Arguments;

// What a player earns in round 7 of an event, and the call that claims it.
struct Deed {
    const char* name;
    int event;
    void (*begin)(WireClient& player);
    void (*earn)(WireClient& player);  // may also reach the server later
    const char* claim;
    bool isPaidAtTheEnd = false;  // its popup only opens while the round runs
    bool comesLate = true;

    friend std::ostream& operator<<(std::ostream& out, const Deed& deed) { return out << deed.name; }
};

struct Clock : Online {
    using Online::Later;
};

Json Call(WireClient& player, const std::string& path, Arguments arguments = {}) {
    arguments.emplace_back("race_id", "7");
    arguments.emplace_back("season", "7");
    return player.Call(path, arguments);
}

void DrawFiveCards(WireClient& player) {
    for (int day = 1; day <= 5; ++day) {
        Call(player, "taro/drawcard");
        if (day < 5) Clock::Later(TimeSpan::FromDays(1));
    }
}

void TakeErrand(WireClient& player) {
    Call(player, "quillon");
    Call(player, "quillon/getquest", {{"method", "none"}});
}

void Shine(WireClient& player) { Call(player, "royale/addprivatecnt", {{"cnt", "5000"}}); }

void GoIntoATeam(WireClient& player) {
    Call(player, "royale/privateinfo");
    Shine(player);
    Call(player, "royale/completeprivatemission");
}

void BeginInTheTube(WireClient& player) {
    Call(player, "tube");
    Call(player, "tube/startgame", {{"method", "tuto"}});
}

void EndInTheTube(WireClient& player) {
    const std::string key = Call(player, "tube")["tube_user_info"]["game_key"].AsText();
    Call(player, "tube/endgame", {{"key", key}, {"count", "9000"}});
}

void ClearALevel(WireClient& player) {
    Call(player, "ranking/update/point", {{"point", "9000"}});
    Call(player, "ranking/stageclear", {{"stage", "1"}, {"cash", "0"}, {"not_offer_heart_reward", "True"}});
}

void JoinATeam(WireClient& player) {
    player.Upload("1012:1:0:10:10:0;", R"({"stage_info": {"current_stage": "30"}})");
    player.Call("team/jointeam", {{"team_id", "1"}, {"nickname", "Anna"}, {"img_id", "0"}});
    Call(player, "burrito/user");
}

const Deed DEEDS[] = {
    {"Punch", 18, [](WireClient& player) { Call(player, "punch"); },
     [](WireClient& player) {
         Call(player, "punch/addscore", {{"score", "9000"}});
     },
     "punch/reward"},
    {"Taco", 19, [](WireClient& player) { Call(player, "taco"); },
     [](WireClient& player) {
         Call(player, "taco/addwafflecnt", {{"waffle_cnt", "900"}});
     },
     "taco/reward"},
    {"Hero", 21, [](WireClient& player) { Call(player, "hero"); },
     [](WireClient& player) {
         Call(player, "hero/clearstage", {{"stage_count", "90"}});
     },
     "hero/reward"},
    {"Coffee", 40,
     [](WireClient& player) {
         Call(player, "coffee"), Call(player, "coffee/addbean", {{"count", "3"}});
     },
     [](WireClient& player) {
         Call(player, "coffee/makecoffee", {{"type", "tuto"}, {"cash", "False"}});
     },
     "coffee/reward", false, false},
    {"Tube", 32, BeginInTheTube, EndInTheTube, "tube/reward"},
    {"NightShift", 13, [](WireClient&) {}, ClearALevel, "ranking/getfinalreward"},
    {"Burrito", 736, JoinATeam,
     [](WireClient& player) {
         Call(player, "burrito/addpoint", {{"point", "300"}});
     },
     "burrito/reward"},
    {"Team", 30, GoIntoATeam,
     [](WireClient& player) {
         Call(player, "royale/addcnt", {{"cnt", "50000"}});
     },
     "royale/reward"},
    {"OwnGoal", 30, [](WireClient& player) { Call(player, "royale/privateinfo"); }, Shine,
     "royale/completeprivatemission", true},
    {"Cards", 37, [](WireClient& player) { Call(player, "taro"); }, DrawFiveCards, "taro/getfinalreward", false, false},
    {"Errand", 38, TakeErrand,
     [](WireClient& player) {
         Call(player, "quillon/addpoint", {{"point", "1"}});
     },
     "quillon/questclear"},
};

class Settling : public Online, public testing::WithParamInterface<Deed> {
protected:
    static constexpr int DAYS = 5;

    Settling() {
        ServeTable("team", R"([{"key": "team_burrito_goal_point", "value": "300"},
                               {"key": "team_burrito_reward", "value": "1:0:200"}])");
        ServeTable("quillon_quest", R"([{"id": 21, "server_enable": 1, "weight": 1, "tier": 3, "goal": 1,
            "min_level_s1": 1, "type": "level", "condition": "{\"action\": \"Play\"}", "bonus_reward": "1:0:50"}])");
        ServeRounds({GetParam().event}, DAYS);
        begun = DateTime::UtcNow().Date();
        anna.LogIn();
        GetParam().begin(anna);
    }

    void GoToHoursAfterTheEnd(int hours) { Later(begun.AddDays(DAYS).AddHours(hours) - DateTime::UtcNow()); }
    std::vector<Json> Letters() {
        std::vector<Json> letters;
        for (const auto& [id, letter] : anna.Call("message/list", {{"reset_stat", "False"}})["message_set"].Members())
            if (letter["m_type"].AsInt() == 51) letters.push_back(letter);
        return letters;
    }
    std::string Owned() { return anna.Call("item").Write() + anna.Call("userattr").Write(); }

    DateTime begun;
    WireClient anna{"anna"};
};

INSTANTIATE_TEST_SUITE_P(Of, Settling, testing::ValuesIn(DEEDS), [](const auto& deed) { return deed.param.name; });

}  // namespace

TEST_P(Settling, WhatNobodyHasClaimedComesAsALetterOnce) {
    GetParam().earn(anna);
    GoToHoursAfterTheEnd(1);
    EXPECT_EQ(Letters().size(), GetParam().isPaidAtTheEnd ? 1u : 0u);
    GoToHoursAfterTheEnd(24 * 40);
    ServeTable("permanent_event", "[]");  // the schedule has forgotten it
    const int unread = anna.Call("message/stat")["message_stat"]["unread_cnt"].AsInt();
    EXPECT_GE(unread, 1);
    const auto letters = Letters();
    ASSERT_GE(letters.size(), 1u);
    EXPECT_EQ(Letters().size(), letters.size());

    const std::string before = Owned();
    const Json late = Call(anna, GetParam().claim, {{"rank", "1"}, {"kept", "1"}});
    EXPECT_EQ(late["reward_list"].Count(), 0) << "it has come by letter";
    EXPECT_EQ(Owned(), before);

    for (const Json& letter : letters) {
        EXPECT_FALSE(letter["expire"]);
        anna.Call("message/accept", {{"msg_id", letter["id"].AsText()}});
    }
    EXPECT_NE(Owned(), before);
    EXPECT_TRUE(Letters().empty());
}

TEST_P(Settling, AClaimThatWasKeptMayComeFirst) {
    GetParam().earn(anna);
    GoToHoursAfterTheEnd(24 * 40);
    ServeTable("permanent_event", "[]");
    const std::string before = Owned();
    const Json paid = Call(anna, GetParam().claim, {{"rank", "1"}, {"kept", "1"}});
    const bool isPaid = paid["reward_list"].Count() > 0;
    EXPECT_EQ(Owned() != before, isPaid);
    EXPECT_EQ(Letters().empty(), isPaid) << "either the one or the other";
}

// It was on a device that lay in a drawer until long after.
TEST_P(Settling, WhatComesAfterTheSettlementBringsALetterToo) {
    if (!GetParam().comesLate) return;
    GoToHoursAfterTheEnd(24 * 40);
    const auto before = Letters();
    GetParam().earn(anna);
    const auto letters = Letters();
    ASSERT_GT(letters.size(), before.size());
    EXPECT_NE(letters.back()["item_ids"].AsText(), "");
    GetParam().earn(anna);
    EXPECT_EQ(Letters().size(), letters.size());
}

// Its rounds weren't noted. Those that are still open count, and what had closed by then stays closed.
TEST_P(Settling, AnOlderGameLeavesOnlyItsOpenRounds) {
    GetParam().earn(anna);
    for (const bool isOpen : {true, false}) {
        if (!isOpen) GoToHoursAfterTheEnd(24 * 40);
        Local::Database(serverOptions.database, false).Run("DELETE FROM open_rounds");
        RestartServer();
        if (isOpen) {
            const auto noted = Local::Database(serverOptions.database, false).First("SELECT COUNT(*) FROM open_rounds");
            EXPECT_EQ(noted, "1");
        }
    }
    EXPECT_TRUE(Letters().empty());
}

// Until it is set right: then the round goes on, and the player may earn what they hadn't yet.
TEST_F(Clock, ThatWasAheadClosesNoRoundForGood) {
    constexpr int PUNCH = 18, HERO = 21, ROYALE = 30;
    ServeRounds({PUNCH, HERO, ROYALE}, 5);
    WireClient anna("anna");
    anna.LogIn();
    Call(anna, "punch");
    Call(anna, "hero");
    Call(anna, "hero/clearstage", {{"stage_count", "90"}});
    Call(anna, "royale/privateinfo");
    Shine(anna);
    const auto titles = [&](TimeSpan later) {
        Later(later);
        std::vector<std::string> titles;
        for (const auto& [id, letter] : anna.Call("message/list", {{"reset_stat", "False"}})["message_set"].Members())
            if (letter["m_type"].AsInt() == 51) titles.push_back(letter["title"].AsText());
        return titles;
    };
    const std::string hero = "POPUP_HERO_TITLE", punch = "POPUP_PUNCH_TITLE", royale = "LAZER_ROYALE_TITLE";
    EXPECT_THAT(titles(TimeSpan::FromDays(40)), testing::UnorderedElementsAre(hero, royale));
    EXPECT_THAT(titles(TimeSpan::FromDays(-40)), testing::ElementsAre(royale)) << "she has reached her own goal";

    Call(anna, "punch/addscore", {{"score", "9000"}});
    Call(anna, "royale/privateinfo");
    Call(anna, "royale/addcnt", {{"cnt", "50000"}});
    EXPECT_EQ(Call(anna, "royale/info")["royale_race_info"]["cnt"].AsInt(), 50000) << "she has a team";
    EXPECT_THAT(titles(TimeSpan::FromDays(40)), testing::UnorderedElementsAre(hero, punch, royale, royale, royale));
}

TEST_F(Clock, ThatWasAheadPaysNothingTwice) {
    constexpr int PUNCH = 18, ROYALE = 30;
    ServeRounds({PUNCH, ROYALE}, 5);
    WireClient anna("anna");
    anna.LogIn();
    const auto letters = [&](TimeSpan later) {
        Later(later);
        std::map<std::string, std::string> goods;
        for (const auto& [id, letter] : anna.Call("message/list", {{"reset_stat", "False"}})["message_set"].Members())
            if (letter["m_type"].AsInt() == 51) goods[letter["msg_text"].AsText()] = letter["item_ids"].AsText();
        return goods;
    };
    Call(anna, "punch");
    Call(anna, "punch/addscore", {{"score", "1"}});
    GoIntoATeam(anna);
    Call(anna, "royale/addcnt", {{"cnt", "50000"}});

    letters(TimeSpan::FromDays(6));
    EXPECT_GT(Call(anna, "punch/reward")["punch_info"]["rank"].AsInt(), 1);
    Call(anna, "punch/addscore", {{"score", "900000"}});  // these bring the rest of the first prize
    auto waiting = letters(TimeSpan::FromDays(34));
    ASSERT_THAT(waiting, testing::UnorderedElementsAre(testing::Key("ROUND_LETTER_BETTER_PLACE"),
                                                       testing::Key("LAZER_ROYALE_TEAM_REWARD"),
                                                       testing::Key("LAZER_ROYALE_LEADER_REWARD")));
    for (const auto& [id, letter] : anna.Call("message/list", {{"reset_stat", "False"}})["message_set"].Members())
        if (letter["msg_text"].View() == "LAZER_ROYALE_TEAM_REWARD")
            anna.Call("message/accept", {{"msg_id", std::string(id)}});
    waiting.erase("LAZER_ROYALE_TEAM_REWARD");
    for (const int days : {-40, 40}) EXPECT_EQ(letters(TimeSpan::FromDays(days)), waiting) << days;
}

// The round is over, but not for as long as that clock has said. Or it still runs, and the points come before the
// player looks into the inbox.
TEST_F(Clock, ThatWasAheadLosesNoLatePoints) {
    for (const auto& [device, daysBack] : {std::pair("anna", 34), {"ben", 39}}) {
        SCOPED_TRACE(device);
        ServeRounds({21}, 5);
        WireClient player(device);
        player.LogIn();
        Call(player, "hero");
        Call(player, "hero/clearstage", {{"stage_count", "1"}});
        const auto letters = [&](int days) {
            Later(TimeSpan::FromDays(days));
            return player.Call("message/stat")["message_stat"]["total_cnt"].AsInt();
        };
        const int before = letters(40);
        Later(TimeSpan::FromDays(-daysBack));
        Call(player, "hero/clearstage", {{"stage_count", "90000"}});
        EXPECT_EQ(letters(daysBack), before + 1);
    }
}
