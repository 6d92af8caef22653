#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Online.h"
#include "WireClient.h"
#include "localserver/Database.h"

namespace {

using Arguments = WireClient::Arguments;

// What a player earns in round 7 of an event, and the call that claims it.
struct Deed {
    const char* name;
    int event;
    void (*act)(WireClient& player);
    const char* claim;
    bool isPaidAtTheEnd = false;  // its popup only opens while the round runs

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
    Call(player, "taro");
    for (int day = 1; day <= 5; ++day) {
        Call(player, "taro/drawcard");
        if (day < 5) Clock::Later(TimeSpan::FromDays(1));
    }
}

void FinishErrand(WireClient& player) {
    Call(player, "quillon");
    Call(player, "quillon/getquest", {{"method", "none"}});
    Call(player, "quillon/addpoint", {{"point", "1"}});
}

void Shine(WireClient& player) {
    Call(player, "royale/privateinfo");
    Call(player, "royale/addprivatecnt", {{"cnt", "5000"}});
}

void ShineInATeam(WireClient& player) {
    Shine(player);
    Call(player, "royale/completeprivatemission");
    Call(player, "royale/addcnt", {{"cnt", "50000"}});
}

void PlayInTheTube(WireClient& player) {
    Call(player, "tube");
    const Json run = Call(player, "tube/startgame", {{"method", "tuto"}});
    Call(player, "tube/endgame", {{"key", run["tube_user_info"]["game_key"].AsText()}, {"count", "9000"}});
}

void ClearALevel(WireClient& player) {
    Call(player, "ranking/update/point", {{"point", "9000"}});
    Call(player, "ranking/stageclear", {{"stage", "1"}, {"cash", "0"}, {"not_offer_heart_reward", "True"}});
}

void RollABurrito(WireClient& player) {
    player.Upload("1012:1:0:10:10:0;", R"({"stage_info": {"current_stage": "30"}})");
    player.Call("team/jointeam", {{"team_id", "1"}, {"nickname", "Anna"}, {"img_id", "0"}});
    Call(player, "burrito/addpoint", {{"point", "300"}});
}

const Deed DEEDS[] = {
    {"Punch", 18,
     [](WireClient& player) {
         Call(player, "punch"), Call(player, "punch/addscore", {{"score", "9000"}});
     },
     "punch/reward"},
    {"Taco", 19,
     [](WireClient& player) {
         Call(player, "taco"), Call(player, "taco/addwafflecnt", {{"waffle_cnt", "900"}});
     },
     "taco/reward"},
    {"Hero", 21,
     [](WireClient& player) {
         Call(player, "hero"), Call(player, "hero/clearstage", {{"stage_count", "90"}});
     },
     "hero/reward"},
    {"Coffee", 40,
     [](WireClient& player) {
         Call(player, "coffee"), Call(player, "coffee/addbean", {{"count", "3"}});
         Call(player, "coffee/makecoffee", {{"type", "tuto"}, {"cash", "False"}});
     },
     "coffee/reward"},
    {"Tube", 32, PlayInTheTube, "tube/reward"},
    {"NightShift", 13, ClearALevel, "ranking/getfinalreward"},
    {"Burrito", 736, RollABurrito, "burrito/reward"},
    {"Team", 30, ShineInATeam, "royale/reward"},
    {"OwnGoal", 30, Shine, "royale/completeprivatemission", true},
    {"Cards", 37, DrawFiveCards, "taro/getfinalreward"},
    {"Errand", 38, FinishErrand, "quillon/questclear"},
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
        GetParam().act(anna);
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
    GoToHoursAfterTheEnd(24 * 40);
    ServeTable("permanent_event", "[]");
    const std::string before = Owned();
    const Json paid = Call(anna, GetParam().claim, {{"rank", "1"}, {"kept", "1"}});
    const bool isPaid = paid["reward_list"].Count() > 0;
    EXPECT_EQ(Owned() != before, isPaid);
    EXPECT_EQ(Letters().empty(), isPaid) << "either the one or the other";
}

// Its rounds weren't noted. Those that are still open count, and what had closed by then stays closed.
TEST_P(Settling, AnOlderGameLeavesOnlyItsOpenRounds) {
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
