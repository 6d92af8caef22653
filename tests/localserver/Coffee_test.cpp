#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Online.h"
#include "WireClient.h"

namespace {

class ServedCoffee : public Online {
protected:
    ServedCoffee() {
        Json rows = Json::Parse(R"([{"id": 1, "type": "buy_bean", "condition": 1, "reward": "30"},
                                    {"id": 10, "type": "buy_wash", "condition": 60, "reward": "40"},
                                    {"id": 11, "type": "buy_wash", "condition": 121, "reward": "60"},
                                    {"id": 20, "type": "tuto", "condition": 1, "reward": "10", "game": 2},
                                    {"id": 30, "type": "per_low", "condition": 1, "reward": "10", "game": 0},
                                    {"id": 40, "type": "per_high", "condition": 1, "reward": "10", "game": 0},
                                    {"id": 50, "type": "per_hot", "condition": 1, "reward": "15", "game": 1}])");
        for (int place = 1; place <= 30; ++place)
            rows.Add(Json::Object().Set("type", "rank").Set("condition", place).Set("reward", PrizeFor(place)));
        serverOptions.tables.Set("coffee_cave", rows.WriteCompact());
        ServeRounds({40}, 3);
        anna.LogIn();
        anna.Upload("1012:1:0:100:100:0;");
        anna.Call("coffee", RACE);
    }

    static std::string PrizeFor(int place) { return "1:0:" + std::to_string(500 - place); }
    Json Call(const std::string& path, WireClient::Arguments arguments = {}) {
        arguments.insert(arguments.end(), RACE.begin(), RACE.end());
        return anna.Call("coffee/" + path, arguments);
    }
    Json Info() { return anna.Call("coffee", RACE)["coffee_info"]; }
    int Cash() { return anna.Call("userattr")["user_attr"]["cash"].AsInt(); }

    const WireClient::Arguments RACE = {{"race_id", "7"}};
    WireClient anna{"anna"};
};

}  // namespace

TEST_F(ServedCoffee, ABeanAndACupMakeACoffeeWhosePointsCount) {
    EXPECT_EQ(Info()["mug"].AsInt(), 10);
    EXPECT_FALSE(Call("makecoffee", {{"type", "tuto"}, {"cash", "false"}})["coffee"].IsObject());  // no beans

    Call("addbean", {{"count", "3"}});
    const Json first = Call("makecoffee", {{"type", "tuto"}, {"cash", "false"}});
    EXPECT_EQ(first["coffee"]["id"].AsInt(), 20);
    EXPECT_EQ(first["coffee_info"]["tuto_clear"].AsInt(), 2);
    EXPECT_EQ(Info()["score"].AsInt(), 10);

    Call("addscore", {{"score", "9000"}});  // ten seconds of pouring, two points each
    Call("addscore", {{"score", "20"}});
    EXPECT_EQ(Info()["score"].AsInt(), 30);

    EXPECT_EQ(Call("makecoffeeall", {{"type", "per_low"}})["coffee_list"].Count(), 2);
    EXPECT_EQ(Info()["bean"].AsInt(), 0);
    EXPECT_EQ(Info()["mug"].AsInt(), 7);

    const int cash = Cash();
    EXPECT_TRUE(Call("makecoffee", {{"type", "per_hot"}, {"cash", "true"}})["coffee"].Has("id"));
    EXPECT_EQ(Cash(), cash - 30);
    EXPECT_EQ(Info()["mug"].AsInt(), 7);
    EXPECT_EQ(Call("makecoffee", {{"type", "rank"}, {"cash", "true"}})["error"]["code"].AsInt(), 9002);
    ExpectLog(ELog::ERROR, "there is no such coffee");
}

TEST_F(ServedCoffee, CupsAreWashedInTwoHoursOrForCash) {
    const auto useAllCups = [&] {
        anna.Upload("", R"({"stage_info": {"current_stage": "12"}})");
        Call("addbean", {{"count", "12"}});
        EXPECT_EQ(Call("makecoffeeall", {{"type", "per_high"}})["coffee_list"].Count(), 10);
    };
    useAllCups();
    Later(TimeSpan(1, 59, 0));
    EXPECT_EQ(Call("wash", {{"cash", "false"}})["coffee_info"]["mug"].AsInt(), 0);
    Later(TimeSpan(0, 1, 0));
    EXPECT_EQ(Call("wash", {{"cash", "false"}})["coffee_info"]["mug"].AsInt(), 10);

    useAllCups();
    Later(TimeSpan(1, 0, 30));  // less than an hour is left
    for (int time = 0; time < 2; ++time) EXPECT_EQ(Call("wash", {{"cash", "true"}})["coffee_info"]["mug"].AsInt(), 10);
    EXPECT_EQ(Cash(), 100 - 40);

    useAllCups();
    Later(TimeSpan(2, 0, 1));  // while the question whether to pay was open
    EXPECT_EQ(Call("wash", {{"cash", "true"}})["coffee_info"]["mug"].AsInt(), 10);
    EXPECT_EQ(Cash(), 100 - 40);

    useAllCups();
    Later(TimeSpan(-10, 0, 0));  // the machine's clock was ahead, and is set right
    Info();
    Later(TimeSpan(2, 0, 1));
    EXPECT_EQ(Call("wash", {{"cash", "false"}})["coffee_info"]["mug"].AsInt(), 10);
}

TEST_F(ServedCoffee, TheGameFindsItsRewardInTheList) {
    EXPECT_EQ(Info()["rank"].View(), "");
    Call("addbean", {{"count", "1"}});
    Call("makecoffee", {{"type", "tuto"}, {"cash", "false"}});
    Later(TimeSpan::FromDays(3));
    EXPECT_FALSE(Call("makecoffee", {{"type", "tuto"}, {"cash", "true"}})["coffee"].IsObject());

    const Json reply = Call("reward", {{"rank", "1"}});
    const int place = reply["coffee_info"]["rank"].AsInt();
    EXPECT_GT(place, 10);
    EXPECT_EQ(reply["reward_list"][0]["reason"].View(), "coffeecave");
    EXPECT_EQ(reply["reward_list"][0]["item_ids"].View(), PrizeFor(place));
}
