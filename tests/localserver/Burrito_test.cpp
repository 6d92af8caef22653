/*
 * Plays the team event on the local server: members add points to round 7, the neighbours in the
 * team bring more as time passes, and at the goal of 300 each member is paid once. The fixture
 * logs Anna and Ben in and puts them into team 1; the tests then move the clock towards the goal,
 * the end of the round or a change of teams. Points stay with the team they were earned in, while
 * a prize belongs to the player.
 */
#include "Online.h"
#include "WireClient.h"

namespace {

constexpr int BURRITO = 736;

// Anna and Ben are in the neighbours' team TideTable (1). A round of three days has just begun; its number is 7.
class ServedBurrito : public Online {
protected:
    ServedBurrito() {
        ServeTable("team", R"([{"key": "team_burrito_goal_point", "value": "300"},
                               {"key": "team_burrito_reward", "value": "1:0:200"}])");
        ServeRounds({BURRITO}, 3);
        for (WireClient* client : {&anna, &ben}) {
            client->LogIn();
            // Clear comes before Join because its upload brings the player to stage 30. The zero
            // adds no points, so the tests start with the neighbours' share alone.
            Clear(*client, 0);
            Join(*client, "1");
        }
    }

    static void Join(WireClient& client, const std::string& team) {
        client.Call("team/jointeam", {{"team_id", team}, {"nickname", client.device}, {"img_id", "0"}});
    }
    // Uploads a cleared stage and then sends its points. The returned reply is the one to the
    // points, with the player's own sum and the team's total.
    static Json Clear(WireClient& client, int points) {
        client.Upload("1012:1:0:10:10:0;", R"({"stage_info": {"current_stage": "30"}})");
        return Add(client, points);
    }
    static Json Add(WireClient& client, int points) {
        return client.Call("burrito/addpoint", {{"race_id", "7"}, {"point", std::to_string(points)}});
    }
    // The total includes the neighbours, whose share grows with the clock. The tests therefore
    // read it first and compare the difference, with no Later in between.
    static int Total(WireClient& client, const char* team = "1") {
        return client.Call("burrito", {{"team_id", team}, {"race_id", "7"}})["burrito_team_info"]["total"].AsInt();
    }

    WireClient anna{"anna"}, ben{"ben"};
};

}  // namespace

TEST_F(ServedBurrito, ATeamRollsTogetherAndEachIsPaidOnce) {
    const int neighbours = Total(anna);
    EXPECT_EQ(neighbours, 30) << "a sixth of the round is over";
    const Json added = Clear(anna, 15);
    EXPECT_EQ(added["burrito_user_info"]["point"].AsInt(), 15);
    EXPECT_EQ(added["burrito_team_info"]["total"].AsInt(), neighbours + 15);
    Clear(ben, 85);
    EXPECT_EQ(Total(anna), neighbours + 100);
    // 30 + 15 + 85 = 130 is still below the goal of 300, so there is no prize yet.
    EXPECT_EQ(anna.Call("burrito/reward", {{"race_id", "7"}})["reward_list"].Count(), 0);

    // It is noon of the first day, twelve hours into the round; 59 more make 71 of its 72 hours.
    // The neighbours' 200 and the 100 of Anna and Ben reach the goal exactly.
    Later(TimeSpan::FromHours(59));
    EXPECT_EQ(Total(anna), 300) << "the neighbours have brought two thirds";
    const int cash = anna.Call("userattr")["user_attr"]["cash"].AsInt();
    // The second request gets the same answer, with the prize in its list, but the cash stays at
    // cash + 200. A game that has lost the first reply can ask again without being paid twice.
    for (const char* attempt : {"first", "second"}) {
        const Json paid = anna.Call("burrito/reward", {{"race_id", "7"}, {"attempt", attempt}});
        EXPECT_EQ(paid["user_attr"]["cash"].AsInt(), cash + 200);
        EXPECT_EQ(paid["reward_list"][0]["item_ids"].AsText(), "1:0:200");
        EXPECT_TRUE(paid["burrito_user_info"]["reward"].AsBool());
    }
    EXPECT_FALSE(ben.Call("burrito/user", {{"race_id", "7"}})["burrito_user_info"]["reward"].AsBool());

    Later(TimeSpan::FromHours(2));
    const int atTheEnd = Total(ben);
    Add(ben, 15);
    EXPECT_EQ(Total(ben), atTheEnd + 15) << "earned before the end, and sent after it";
}

TEST_F(ServedBurrito, ATeamsSumIsCutToWhatTheGameCanRead) {
    Clear(anna, INT32_MAX);
    // The two sums together don't fit into 32 bits. The total is read as a long, so a value beyond
    // INT32_MAX would show up here and not wrap around.
    EXPECT_EQ(Clear(ben, INT32_MAX)["burrito_team_info"]["total"].AsLong(), INT32_MAX);
}

TEST_F(ServedBurrito, WhoJoinsATeamAtItsGoalGetsNothing) {
    Clear(ben, 300);
    Later(TimeSpan::FromHours(1));
    WireClient cleo("cleo");
    cleo.LogIn();
    cleo.Upload("1012:1:0:10:10:0;", R"({"stage_info": {"current_stage": "30"}})");
    Join(cleo, "1");
    // Anna is paid without points of her own, as she was a member when Ben reached the goal. Cleo
    // came an hour later and gets nothing, yet her reward counts as taken, so her game has nothing
    // left to ask for.
    for (WireClient* client : {&cleo, &anna, &ben}) {
        const Json answer = client->Call("burrito/reward", {{"race_id", "7"}});
        EXPECT_EQ(answer["reward_list"].Count(), client == &cleo ? 0 : 1) << client->device;
        EXPECT_TRUE(answer["burrito_user_info"]["reward"].AsBool());
    }
}

TEST_F(ServedBurrito, PointsStayWithTheTeamAndNothingIsRefused) {
    const int neighbours = Total(anna);
    Clear(anna, 40);
    anna.Call("team/withdrawteam", {{"team_id", "1"}});
    EXPECT_FALSE(Clear(anna, 10).Has("error")) << "she was playing when she left";
    // The 10 points sent after she left are accepted but not counted, so only the 40 from before
    // remain with the team.
    EXPECT_EQ(Total(ben), neighbours + 40);
    const Json members = ben.Call("burrito", {{"team_id", "1"}, {"race_id", "7"}})["burrito_user_info_list"];
    // A member who has left stays in the list, behind the others and marked as such.
    EXPECT_TRUE(members[members.Count() - 1]["left"].AsBool());

    Later(TimeSpan::FromHours(25));
    Join(anna, "2");
    const int before = Total(anna, "2");
    Clear(anna, 10);
    EXPECT_EQ(Total(anna, "2"), before + 10);
    // In the new team her own sum starts again: the 40 points stay behind in team 1.
    EXPECT_EQ(anna.Call("burrito/user", {{"race_id", "7"}})["burrito_user_info"]["point"].AsInt(), 10);
    const int old = Total(ben);
    Clear(anna, 10);
    EXPECT_EQ(Total(ben), old);
    for (const char* race : {"6", "-1"})
        EXPECT_FALSE(anna.Call("burrito/addpoint", {{"race_id", race}, {"point", "5"}}).Has("error")) << race;

    // 12 + 25 + 48 = 85 hours, so the round of 72 is over, and the points that arrive late still
    // count.
    Later(TimeSpan::FromDays(2));
    const int last = Total(anna, "2");
    Clear(anna, 10);  // before the end, without a network
    EXPECT_EQ(Total(anna, "2"), last + 10);
}

// She leaves before her game has asked for the prize, and the next team gives her none.
TEST_F(ServedBurrito, WhoChangesTeamsHasAPrizeThatWasDueByLetter) {
    Clear(anna, 10);
    // Ben reaches the goal while Anna is still in the team, so the prize is due to her although
    // she leaves without asking for it.
    Clear(ben, 300);
    anna.Call("team/withdrawteam", {{"team_id", "1"}});
    WireClient cleo("cleo");
    cleo.LogIn();
    Clear(cleo, 0);
    Join(cleo, "2");
    // Cleo takes team 2 to the goal before Anna joins it, so this team owes her nothing.
    Clear(cleo, 300);
    Later(TimeSpan::FromHours(25));
    Join(anna, "2");
    EXPECT_TRUE(anna.Call("burrito/user", {{"race_id", "7"}})["burrito_user_info"]["reward"].AsBool())
        << "there is nothing to ask for";
    const Json answer = anna.Call("burrito/reward", {{"race_id", "7"}});
    EXPECT_EQ(answer["reward_list"].Count(), 0);
    EXPECT_TRUE(answer["burrito_user_info"]["reward"].AsBool());
    Add(anna, 10);
    // Strings together the goods of the letters with this title, so a prize sent twice would read
    // "1:0:200 1:0:200 ".
    const auto letters = [&] {
        std::string goods;
        for (const auto& [id, letter] : anna.Call("message/list", {{"reset_stat", "False"}})["message_set"].Members())
            if (letter["title"].View() == "POPUP_TEAM_BURRITO_TITLE_TEXT") goods += letter["item_ids"].AsText() + " ";
        return goods;
    };
    // Only 12 + 25 = 37 of the 72 hours are over, and the letter isn't there before the round has
    // ended.
    EXPECT_EQ(letters(), "");
    // The first look finds the letter after the end of the round. The second, ten days later, must
    // find the same one and no other.
    for (int day = 0; day < 2; ++day) {
        Later(TimeSpan::FromDays(10));
        EXPECT_EQ(letters(), "1:0:200 ") << "once";
    }
}

TEST_F(ServedBurrito, OnlyPresentMembersWearTheCrown) {
    Clear(anna, 10);
    anna.Call("team/withdrawteam", {{"team_id", "1"}});
    // Anna now leads a team of her own but is still listed in team 1 for her points. The sum of
    // the leader flags there has to be 1, so she must not be counted.
    anna.Call("team/maketeam", {{"name", "Crumbs"},
                                {"emblem", "7"},
                                {"is_open", "1"},
                                {"min_level", "20"},
                                {"intro", "Hi"},
                                {"nickname", "anna"},
                                {"img_id", "0"}});
    int leaders = 0;
    const Json members = ben.Call("burrito", {{"team_id", "1"}, {"race_id", "7"}})["burrito_user_info_list"];
    for (const Json member : members.Items()) leaders += member["leader"].AsInt();
    EXPECT_EQ(leaders, 1);
}
