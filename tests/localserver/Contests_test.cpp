#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "Online.h"
#include "WireClient.h"
#include "engine/network/HttpRequest.h"
#include "engine/values/Text.h"

namespace {

// One of the races that rank the player in a group, by the names of its calls.
struct Race {
    int event;
    std::string path, count, argument;
    const char *entry, *members, *points, *prizes;
    bool namesRound;

    WireClient::Arguments With(WireClient::Arguments arguments = {}) const {
        if (namesRound) arguments.emplace_back("race_id", "7");
        return arguments;
    }
};

std::ostream& operator<<(std::ostream& out, const Race& race) { return out << race.path; }

class Races : public Online, public testing::WithParamInterface<Race> {
protected:
    Races() {
        serverOptions.tables.Set(race.prizes, R"([{"id": 1, "rank": 1, "item_ids": "1:0:500,3:3011:1,3:3001:1"}])");
        ServeRounds({race.event}, 3);
        anna.LogIn();
        bert.LogIn();
    }

    // Of three days each, numbers 7 and 8, which begins so many days later.
    void ServeTwoRaces(int daysApart) {
        const DateTime today = DateTime::UtcNow().Date();
        Json rounds = Json::Array();
        for (const int number : {7, 8}) {
            const DateTime begins = today.AddDays((number - 7) * daysApart);
            Json round = Json::Object().Set("id", number).Set("event_id", race.event).Set("subevent_id", number);
            round.Set("enabled", 1).Set("timer_type", 1).Set("start_date", begins.ToText());
            rounds.Add(round.Set("end_date", begins.AddDays(3).AddSeconds(-1).ToText()));
        }
        ServeTable("permanent_event", rounds.WriteCompact());
    }

    Json Enter(WireClient& player) { return player.Call(race.path, race.With())[race.entry]; }
    int Points(WireClient& player) { return Enter(player)[race.points].AsInt(); }
    // The game asks again with the same bytes until it has the answer.
    void Add(WireClient& player, int points) {
        const std::string form = player.Form(race.With({{race.argument, std::to_string(points)}}));
        while (!WireClient::DataOf(player.Post(race.path + race.count, form))) {
        }
    }
    void Clear(WireClient& player, int points) {
        player.Upload("1012:1:0:10:10:0;");
        Add(player, points);
    }
    Json Claim(WireClient& player) { return player.Call(race.path + "/reward", race.With({{"rank", "1"}})); }

    // Best first, as the game ranks them.
    std::vector<std::string> Ranking(WireClient& player) {
        std::vector<Json> members;
        for (const auto& [id, member] : player.Call(race.path + "/group", race.With())[race.members].Members())
            members.push_back(member);
        std::ranges::sort(members, [&](const Json& a, const Json& b) {
            const int left = a[race.points].AsInt(), right = b[race.points].AsInt();
            return left != right ? left > right : a["updated"].View() < b["updated"].View();
        });
        std::vector<std::string> ids;
        for (const Json& member : members) ids.push_back(member["user_id"].AsText());
        return ids;
    }
    int PlaceOf(const WireClient& player) {
        const auto ids = Ranking(anna);
        return int(std::ranges::find(ids, player.userId) - ids.begin()) + 1;
    }

    const Race& race = GetParam();
    WireClient anna{"anna"}, bert{"bert"};
};

}  // namespace

// Without a list the game would take it that what stands in its tables was paid.
TEST_P(Races, AClaimThatPaysNothingSaysSo) {
    Enter(anna);
    const Json answer = Claim(anna);
    EXPECT_TRUE(answer.Has("reward_list"));
    EXPECT_EQ(answer["reward_list"].Count(), 0);
}

// Who knows the number of somebody's account could name it, and have their town. And a list that got too long would
// keep all the others from their race.
TEST_P(Races, ARivalIsToldNeitherAnAccountNorATale) {
    const std::string tale(100'000, 'a');
    anna.Call("init", {{"platform_id", anna.playerId}, {"lang", tale}, {"tz_offset", tale}, {"uuid", "778899"}});
    Enter(anna);
    Enter(bert);
    const Json group = bert.Call(race.path + "/group", race.With());
    EXPECT_TRUE(Text::Contains(group.Write(), anna.userId));
    EXPECT_FALSE(Text::Contains(group.Write(), "778899"));
    EXPECT_LT(group.Write().size(), 50'000u);
}

TEST_P(Races, ARoundIsPlayedByTwoAndPaidOnce) {
    EXPECT_EQ(Enter(anna)["race_id"].AsInt(), 7);
    EXPECT_EQ(Enter(bert)["group_id"].AsText(), Enter(anna)["group_id"].AsText());
    EXPECT_EQ(Ranking(anna).size(), 21u);

    Clear(anna, 90);
    Order(race.path + race.count, {Fault::LOSE_REPLY});
    Clear(anna, 50);
    Add(anna, 30);  // of a clear without a network, which came with the same upload
    Clear(bert, 100'000);
    EXPECT_EQ(Points(anna), 170);
    EXPECT_EQ(PlaceOf(bert), 1);
    EXPECT_FALSE(Claim(bert).Has("user_attr"));  // too early
    EXPECT_EQ(Enter(bert)["rank"].AsInt(), 0);

    Later(TimeSpan::FromDays(3));
    Clear(anna, 60);  // of the last evening, since the network was gone
    EXPECT_EQ(Points(anna), 230);
    Order(race.path + "/reward", {Fault::LOSE_REPLY});
    const int cash = bert.Call("userattr")["user_attr"]["cash"].AsInt();
    EXPECT_FALSE(Claim(bert));
    for (int time = 0; time < 2; ++time) {
        const Json paid = Claim(bert);
        EXPECT_EQ(paid[race.entry]["rank"].AsInt(), 1);
        EXPECT_EQ(paid["user_attr"]["cash"].AsInt(), cash + 500);
        EXPECT_EQ(paid["item_set"].Count(), 2);
        for (const auto& [id, item] : paid["item_set"].Members()) EXPECT_EQ(item["count"].AsInt(), 1) << id;
    }
    const int place = PlaceOf(anna);
    EXPECT_EQ(Claim(anna)[race.entry]["rank"].AsInt(), place);
    Clear(anna, 200'000);  // from another device
    EXPECT_EQ(Points(anna), 200'230);
    EXPECT_EQ(Claim(anna)[race.entry]["rank"].AsInt(), place) << "until the letter that brings the rest";
}

// They were on a device that lay in a drawer.
TEST_P(Races, PointsThatComeAfterThePrizeBringTheRestOfIt) {
    Json prizes = Json::Array();
    for (int place = 1; place <= 23; ++place)
        prizes.Add(Json::Object()
                       .Set("id", place)
                       .Set("rank", place)
                       .Set("item_ids", place == 1 ? "1:0:500,3:3011:1,3:3001:1" : "1:0:60,3:3001:1"));
    ServeTable(race.prizes, prizes.WriteCompact());
    WireClient clara("clara");
    for (WireClient* player : {&anna, &bert, &clara}) player->LogIn();
    Clear(anna, 1);
    Clear(bert, 1);
    Later(TimeSpan::FromDays(3));
    EXPECT_GT(Claim(bert)[race.entry]["rank"].AsInt(), 1);
    Later(TimeSpan::FromDays(30));

    const auto letters = [](WireClient& player) {
        std::vector<std::string> goods;
        for (const auto& [id, letter] : player.Call("message/list", {{"reset_stat", "False"}})["message_set"].Members())
            if (letter["m_type"].AsInt() == 51) goods.push_back(letter["item_ids"].AsText());
        return goods;
    };
    const auto bringLate = [&](WireClient& player, const std::string& points) {
        player.Call(race.path + race.count, {{race.argument, points}, {"race_id", "7"}});
        letters(player);
        return letters(player);
    };
    using testing::ElementsAre;
    EXPECT_THAT(letters(anna), ElementsAre("1:0:60,3:3001:1"));
    EXPECT_THAT(letters(bert), ElementsAre()) << "he has claimed it";
    EXPECT_THAT(letters(clara), ElementsAre()) << "she has played without a network";
    EXPECT_THAT(bringLate(clara, "100000"), ElementsAre("1:0:500,3:3011:1,3:3001:1"));
    EXPECT_THAT(bringLate(anna, "1"), ElementsAre("1:0:60,3:3001:1")) << "they don't change her place";
    ServeTable("permanent_event", "[]");
    EXPECT_THAT(bringLate(anna, "200000"), ElementsAre("1:0:60,3:3001:1", "1:0:440,3:3011:1"));
    EXPECT_THAT(bringLate(bert, "300000"), ElementsAre("1:0:440,3:3011:1"));
}

TEST_P(Races, WhoBringsNoPointsOrComesTooLateGetsNothing) {
    Enter(anna);
    Later(TimeSpan::FromDays(3));
    EXPECT_FALSE(Enter(bert).IsObject());
    EXPECT_FALSE(Claim(bert)[race.entry].IsObject());
    EXPECT_TRUE(Ranking(bert).empty());
    Clear(bert, 50);  // he had no network in all these days
    EXPECT_EQ(Points(bert), 50);
    EXPECT_EQ(Claim(bert)[race.entry]["rank"].AsInt(), PlaceOf(bert));

    Later(TimeSpan::FromDays(3));
    Clear(anna, 50);
    EXPECT_EQ(Points(anna), 50) << "until she looks at her letters";
    Claim(anna);
    EXPECT_EQ(anna.Call("userattr")["user_attr"]["cash"].AsInt(), 10);
    anna.Call("message/stat");
    Clear(anna, 50);
    if (race.namesRound) EXPECT_EQ(Points(anna), 100);
    else EXPECT_LE(Points(anna), 50) << "such calls may mean any race";
}

// Some calls name no race. They mean the last one until it has paid.
TEST_P(Races, TheNextRaceMayFollowWithoutAPause) {
    ServeTwoRaces(3);
    anna.LogIn();
    bert.LogIn();
    Enter(bert);
    Clear(anna, 100'000);
    const int cash = anna.Call("userattr")["user_attr"]["cash"].AsInt();
    Later(TimeSpan::FromDays(3));
    EXPECT_EQ(Enter(anna)["race_id"].AsInt(), 7);
    EXPECT_EQ(Claim(anna)["user_attr"]["cash"].AsInt(), cash + 500);
    if (race.namesRound) return;
    EXPECT_EQ(Enter(anna)["race_id"].AsInt(), 8);
    EXPECT_EQ(Enter(bert)["race_id"].AsInt(), 8) << "he had no points";
}

// The game marks its claims as kept, and sends them until they are answered.
TEST_P(Races, AKeptClaimIsForTheLastRaceAndNotForOneThatWasMissed) {
    if (race.namesRound) return;
    const auto claim = [&](WireClient& player) {
        return player.Call(race.path + "/reward", {{"rank", "1"}, {"kept", "1"}})[race.entry]["race_id"].AsInt();
    };
    ServeTwoRaces(14);
    anna.LogIn();
    bert.LogIn();
    Clear(anna, 100'000);
    Clear(bert, 50);
    Later(TimeSpan::FromDays(14));
    EXPECT_EQ(claim(bert), 7) << "on its way since the race";
    Clear(anna, 10);
    const int cash = anna.Call("userattr")["user_attr"]["cash"].AsInt();
    Later(TimeSpan::FromDays(3));
    EXPECT_EQ(claim(anna), 8);
    Later(TimeSpan::FromDays(5));
    EXPECT_EQ(claim(anna), 0);
    EXPECT_EQ(anna.Call("userattr")["user_attr"]["cash"].AsInt(), cash) << "her place has no prize";
}

TEST_P(Races, TheRivalsGoOnByThemselvesAndNeverFallBack) {
    std::vector<int> sums;
    Enter(anna);
    for (int day = 0; day < 4; ++day, Later(TimeSpan::FromDays(1))) {
        int& sum = sums.emplace_back();
        for (const auto& [id, member] : anna.Call(race.path + "/group", race.With())[race.members].Members())
            sum += member[race.points].AsInt();
    }
    EXPECT_GT(sums[0], 0);
    EXPECT_TRUE(std::ranges::is_sorted(sums));
    EXPECT_GT(sums[2], 2 * sums[0]);
}

INSTANTIATE_TEST_SUITE_P(, Races,
                         testing::Values(Race{18, "punch", "/addscore", "score", "punch_info", "group_punch_info_set",
                                              "score", "punch_reward", false},
                                         Race{19, "taco", "/addwafflecnt", "waffle_cnt", "user_race_info",
                                              "group_race_info_set", "waffle_cnt", "waffle_racing_reward", false},
                                         Race{21, "hero", "/clearstage", "stage_count", "hero_info",
                                              "group_hero_info_set", "clear_stage", "hero_reward", true}),
                         testing::PrintToStringParamName());
