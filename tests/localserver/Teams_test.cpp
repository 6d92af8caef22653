#include <set>

#include "Online.h"
#include "WireClient.h"
#include "engine/values/Text.h"

namespace {

// Anna and Ben are at stage 30, with 2,000 coins. The neighbours' teams have the ids 1 to 6: NightLamps (5) is closed.
class ServedTeams : public Online {
protected:
    ServedTeams() {
        ServeTable("team", R"([{"key": "join_min_level", "value": "20"}, {"key": "kick_cool_time", "value": "1"}])");
        for (WireClient* client : {&anna, &ben}) {
            client->LogIn();
            client->Upload("1012:1:0:2000:2000:0;", R"({"stage_info": {"current_stage": "30"}})");
        }
    }

    static Json Join(WireClient& client, const std::string& team) {
        return client.Call("team/jointeam", {{"team_id", team}, {"nickname", client.device}, {"img_id", "0"}});
    }
    static Json Found(WireClient& client, const char* name, const char* isOpen = "1") {
        return client.Call("team/maketeam", {{"name", name},
                                             {"emblem", "7"},
                                             {"is_open", isOpen},
                                             {"min_level", "20"},
                                             {"intro", "Hi there"},
                                             {"nickname", client.device},
                                             {"img_id", "0"}});
    }
    static std::string TeamOf(WireClient& client) {
        const Json reply = client.Call("team");
        return reply["my_team_info"].IsObject() ? reply["my_team_info"]["id"].AsText() : "none";
    }
    static Json Chat(WireClient& client, const std::string& team, const char* last = "1") {
        return client.Call("teamchat", {{"team_id", team}, {"last_id", last}})["team_chat_info_set"];
    }
    static int ErrorOf(const Json& reply) { return reply["error"]["code"].AsInt(); }
    static int HeartsFromTeam(WireClient& client) {
        int hearts = 0;
        const Json box = client.Call("message/list", {{"reset_stat", "True"}, {"msg_tm", "0"}})["message_set"];
        for (const auto& [id, message] : box.Members()) hearts += message["m_type"].AsInt() == 4003;
        return hearts;
    }

    WireClient anna{"anna"}, ben{"ben"};
};

}  // namespace

TEST_F(ServedTeams, AnOpenTeamTakesAPlayerInAndAClosedOneAsksItsLeader) {
    const Json joined = Join(anna, "1");
    EXPECT_EQ(joined["my_team_user_info"]["status"].AsInt(), 1);
    EXPECT_EQ(joined["my_team_info"]["name"].AsText(), "TideTable");
    EXPECT_EQ(joined["my_team_info"]["member_count"].AsInt(), 6);
    EXPECT_EQ(joined["my_team_user_info_list"].Count(), 6);
    EXPECT_TRUE(joined["team_notice"].IsObject() && joined.Has("team_last_ask_tm"));
    EXPECT_FALSE(Join(anna, "1").Has("error")) << "the answer was lost";
    EXPECT_EQ(ErrorOf(Join(anna, "2")), 9004);

    EXPECT_EQ(Join(ben, "5")["my_team_user_info"]["status"].AsInt(), 100);
    EXPECT_EQ(TeamOf(ben), "none");
    Later(TimeSpan::FromMinutes(5));
    EXPECT_EQ(TeamOf(ben), "5");
    EXPECT_EQ(ErrorOf(Join(ben, "99")), 1004);
}

// Whoever has just linked an account may join before the server has its picture.
TEST_F(ServedTeams, OnlyWhoeverShowsTheirPictureIsSeenWithTheLatest) {
    for (WireClient* client : {&anna, &ben}) {
        const bool showsIt = client == &anna;
        client->Call("team/jointeam", {{"team_id", "1"}, {"nickname", "Pip"}, {"img_id", showsIt ? "1" : "0"}});
        client->Call("userprofile/update", {{"name", "Pip"}, {"img_url", "pip.png"}, {"img_visible", "1"}});
        EXPECT_EQ(client->Call("team")["my_team_user_info"]["img_url"].AsText(), showsIt ? "pip.png" : "");
    }
}

TEST_F(ServedTeams, WhoHasLeftWaitsButARequestCostsNoTime) {
    Join(anna, "1");
    const Json left = anna.Call("team/withdrawteam", {{"team_id", "1"}});
    EXPECT_EQ(left["my_team_info"].AsText(), "");
    EXPECT_TRUE(left["my_team_info"].IsText());
    EXPECT_EQ(ErrorOf(Join(anna, "1")), 9004);
    Later(TimeSpan::FromMinutes(61));
    Join(anna, "5");
    EXPECT_EQ(Join(anna, "1")["my_team_user_info"]["status"].AsInt(), 1);
    Later(TimeSpan::FromMinutes(10));
    EXPECT_EQ(TeamOf(anna), "1") << "the other leader's word comes too late";
}

// The machine's clock was ahead when she left, and was set right since.
TEST_F(ServedTeams, AWaitThatAFastClockBeganCountsFromTheNextCallAlsoWhenThatIsRefused) {
    Later(TimeSpan::FromDays(30));
    Join(anna, "1");
    anna.Call("team/withdrawteam", {{"team_id", "1"}});
    Later(TimeSpan::FromDays(-30));
    EXPECT_EQ(ErrorOf(Join(anna, "1")), 9004);
    Later(TimeSpan::FromMinutes(61));
    EXPECT_EQ(Join(anna, "1")["my_team_user_info"]["status"].AsInt(), 1);
}

TEST_F(ServedTeams, FoundingIsPaidForOnceAndTheNameIsTaken) {
    EXPECT_FALSE(anna.Call("team/checkname", {{"name", "tidetable"}})["can_use"].AsBool());
    for (const char* name : {"x", "TideTable", "bad name", "fuckers", "averyveryverylongteamname"})
        EXPECT_EQ(ErrorOf(Found(anna, name)), 9004) << name;
    const Json founded = Found(anna, "Crumbs");
    EXPECT_EQ(founded["user_attr"]["cash"].AsInt(), 1000);
    EXPECT_EQ(founded["my_team_user_info"]["grade"].AsInt(), 1);
    EXPECT_EQ(founded["my_team_info"]["leader_id"].AsText(), anna.userId);
    EXPECT_EQ(ErrorOf(Found(anna, "Crusts")), 9004);
    EXPECT_EQ(anna.Call("userattr")["user_attr"]["cash"].AsInt(), 1000);
    EXPECT_EQ(anna.Call("team/searchteam", {{"keyword", "RUMB"}, {"team_ids", ""}})["team_info_list"].Count(), 1);
    EXPECT_EQ(anna.Call("team/searchteam", {{"keyword", "%_"}, {"team_ids", ""}})["team_info_list"].Count(), 0);

    const Json gift = anna.Call("team/reward");
    EXPECT_TRUE(gift["success"].AsBool());
    EXPECT_EQ(gift["user_attr"]["cash"].AsInt(), 1500);
    const Json again = anna.Call("team/reward", {{"again", "1"}});  // the reply was lost
    EXPECT_TRUE(again["success"].AsBool());
    EXPECT_EQ(again["user_attr"]["cash"].AsInt(), 1500);
    EXPECT_EQ(again["reward_list"].Count(), 1);

    // On another device nobody shows it a second time. The first one does so when the player comes back.
    WireClient tablet("tablet");
    tablet.Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", "guest of anna"}, {"server_pid", ""}});
    tablet.userId = anna.userId;
    tablet.Call("init/re", {{"platform_id", anna.playerId}});
    const Json elsewhere = tablet.Call("team/reward");
    EXPECT_TRUE(elsewhere["success"].AsBool());
    EXPECT_EQ(elsewhere["reward_list"].Count(), 0);
    anna.Call("init/re", {{"platform_id", anna.playerId}});
    EXPECT_EQ(anna.Call("team/reward", {{"again", "2"}})["reward_list"].Count(), 1);
}

TEST_F(ServedTeams, ANewTeamGrowsByOneNeighbourADayUpToFive) {
    const std::string id = Found(anna, "Crumbs")["my_team_info"]["id"].AsText();
    const auto members = [&] {
        const Json reply = anna.Call("team");
        EXPECT_EQ(reply["my_team_info"]["player_count"].AsInt(), 1);
        return reply["my_team_user_info_list"].Count();
    };
    EXPECT_EQ(members(), 1);
    Later(TimeSpan::FromMinutes(10));
    EXPECT_EQ(members(), 2);
    Later(TimeSpan::FromDays(1));
    EXPECT_EQ(members(), 3);
    Later(TimeSpan::FromDays(9));
    EXPECT_EQ(members(), 6);

    // Whoever is removed doesn't come back; the sixth takes their place.
    const Json list = anna.Call("team")["my_team_user_info_list"];
    const std::string removed = list[1]["user_id"].AsText();
    anna.Call("team/memberkick", {{"team_id", id}, {"tgt_user_id", removed}});
    Later(TimeSpan::FromDays(30));
    const Json after = anna.Call("team")["my_team_user_info_list"];
    for (const Json member : after.Items()) EXPECT_NE(member["user_id"].AsText(), removed);

    // With its last player the team is no more.
    anna.Call("team/withdrawteam", {{"team_id", id}});
    const Json gone = anna.Call("team/team", {{"team_id", id}});
    EXPECT_EQ(gone["team_info"].AsText(), "");
    EXPECT_TRUE(gone["team_user_info_list"].IsArray());
}

TEST_F(ServedTeams, AFullTeamSaysSoToWhoAsksAndToItsLeader) {
    ServeTable("team", R"([{"key": "join_min_level", "value": "20"}, {"key": "max_team_member", "value": "1"}])");
    const std::string id = Found(anna, "Crumbs", "0")["my_team_info"]["id"].AsText();
    EXPECT_EQ(ErrorOf(Join(ben, id)), 1003);
    ServeTable("team", R"([{"key": "join_min_level", "value": "20"}, {"key": "max_team_member", "value": "2"}])");
    Join(ben, id);
    ServeTable("team", R"([{"key": "join_min_level", "value": "20"}, {"key": "max_team_member", "value": "1"}])");
    EXPECT_EQ(ErrorOf(anna.Call("team/memberapproval", {{"team_id", id}, {"tgt_user_id", ben.userId}})), 1003);
}

TEST_F(ServedTeams, TheLeaderDecidesAndTheLeadPassesOn) {
    const std::string id = Found(anna, "Crumbs", "0")["my_team_info"]["id"].AsText();
    const auto lead = [&](WireClient& leader, const char* call, const std::string& target) {
        return leader.Call(std::string("team/member") + call, {{"team_id", id}, {"tgt_user_id", target}});
    };
    Later(TimeSpan::FromSeconds(2));
    Join(ben, id);
    EXPECT_EQ(anna.Call("team/notice")["team_notice"]["team_notice_join"].AsInt(), 1);
    EXPECT_EQ(ErrorOf(lead(ben, "approval", ben.userId)), 1000);
    lead(anna, "reject", ben.userId);
    Later(TimeSpan::FromSeconds(2));
    EXPECT_EQ(Join(ben, id)["my_team_user_info"]["status"].AsInt(), 100) << "being refused costs no time";
    EXPECT_EQ(lead(anna, "approval", ben.userId)["my_team_user_info_list"].Count(), 2);
    EXPECT_EQ(ErrorOf(lead(ben, "kick", anna.userId)), 1001);
    EXPECT_FALSE(lead(anna, "reject", ben.userId).Has("error")) << "he was approved meanwhile";
    EXPECT_EQ(TeamOf(ben), id);

    anna.Call("team/withdrawteam", {{"team_id", id}});
    EXPECT_EQ(ben.Call("team")["my_team_user_info"]["grade"].AsInt(), 1);
    Later(TimeSpan::FromMinutes(61));
    Join(anna, id);
    lead(ben, "approval", anna.userId);
    lead(ben, "kick", anna.userId);
    EXPECT_EQ(TeamOf(anna), "none");
    const Json box = anna.Call("message/list", {{"reset_stat", "True"}, {"msg_tm", "0"}})["message_set"];
    bool isTold = false;
    for (const auto& [key, message] : box.Members())
        isTold |= message["m_type"].AsInt() == 4002 && message["team_name"].AsText() == "Crumbs";
    EXPECT_TRUE(isTold);

    // Anna was playing a stage, and wins it.
    const Json cleared = anna.Batch(
        {{"team/incscore",
          {{"user_id", anna.userId}, {"team_id", id}, {"stage_id", "31"}, {"type", "normal"}, {"point", "1"}}}});
    EXPECT_FALSE(cleared.Has("error"));
    EXPECT_EQ(ErrorOf(anna.Call("teamchat", {{"team_id", id}, {"last_id", "3"}})), 1000);
}

TEST_F(ServedTeams, PlayersAndNeighboursTalk) {
    Join(anna, "1");
    Join(ben, "1");
    Chat(anna, "1", "0");
    const Json sent =
        ben.Call("teamchat/chat", {{"team_id", "1"}, {"type", "2"}, {"content", "fuck the tide"}, {"last_id", "0"}});
    std::string newest;
    double lastTime = 0;
    for (const auto& [id, line] : sent["team_chat_info_set"].Members()) {
        newest = line["content"].AsText();
        EXPECT_GT(line["created"].AsDouble(), lastTime);
        lastTime = line["created"].AsDouble();
    }
    EXPECT_EQ(newest, "*** the tide");
    EXPECT_FALSE(sent["team_chat_force_clear"].AsBool());

    const int before = Chat(anna, "1").Count();
    ben.Call("teamchat/chat", {{"team_id", "1"}, {"type", "3"}, {"content", "1"}, {"last_id", "0"}});
    Later(TimeSpan::FromSeconds(20));
    EXPECT_GE(Chat(anna, "1").Count(), before + 2) << "the line and an answer";
    for (int i = 0; i < 8; ++i)
        ben.Call("teamchat/chat", {{"team_id", "1"}, {"type", "3"}, {"content", "1"}, {"last_id", std::to_string(i)}});
    Later(TimeSpan::FromSeconds(20));
    EXPECT_LE(Chat(anna, "1").Count(), before + 1 + 8 + 3);
}

// The game leaves such rows out as well.
TEST_F(ServedTeams, ASlipInTheTableOfBadWordsForbidsNothing) {
    ServeTable("hard_word_filter", R"([{"id": 1, "word": "", "check_name": 1, "check_content": 1},
                                       {"id": 2, "word": "*", "check_name": 1, "check_content": 1},
                                       {"id": 3, "word": "mud", "check_name": 1, "check_content": 1}])");
    EXPECT_FALSE(Join(anna, "1").Has("error"));
    const Json sent =
        anna.Call("teamchat/chat", {{"team_id", "1"}, {"type", "2"}, {"content", "Mud *again*"}, {"last_id", "0"}});
    std::string newest;
    for (const auto& [id, line] : sent["team_chat_info_set"].Members()) newest = line["content"].AsText();
    EXPECT_EQ(newest, "*** *again*");
}

TEST_F(ServedTeams, AskingForHelpBringsFiveHeartsInThreeHours) {
    Join(anna, "1");
    const Json asked = anna.Call("teamchat/askhelp", {{"team_id", "1"}});
    EXPECT_EQ(asked["team_last_ask_tm"].AsDouble(), DateTime::UtcNow().UnixMilliseconds());
    EXPECT_TRUE(asked["team_help_info_set"].Has(anna.userId));
    Later(TimeSpan::FromMinutes(5));
    EXPECT_EQ(HeartsFromTeam(anna), 2);
    Later(TimeSpan::FromHours(3));
    EXPECT_EQ(HeartsFromTeam(anna), 5);
    const Json full = anna.Call("teamchat/helpteam", {{"team_id", "1"}, {"is_new", "True"}})["team_help_info_set"];
    EXPECT_NE(full[anna.userId]["slot5"].AsText(), "") << "it disappears from the screen only when it is seen full";
    EXPECT_EQ(anna.Call("teamchat/askhelp", {{"team_id", "1"}, {"soon", "1"}})["team_last_ask_tm"].AsText(),
              asked["team_last_ask_tm"].AsText());
}

TEST_F(ServedTeams, HelpIsThankedForOnceAndOnlyFromTheRightDevice) {
    Join(anna, "1");
    Join(ben, "1");
    anna.Call("teamchat/askhelp", {{"team_id", "1"}});
    const auto offer = [&](WireClient& client, const std::string& sender, const std::string& receiver) {
        return client.Call("teamchat/offerhelp", {{"team_id", "1"}, {"receiver_id", receiver}, {"sender_id", sender}});
    };
    EXPECT_EQ(ErrorOf(offer(anna, ben.userId, anna.userId)), 9003);
    EXPECT_EQ(ErrorOf(offer(anna, anna.userId, anna.userId)), 9004);
    const Json thanked = offer(ben, ben.userId, anna.userId);
    EXPECT_EQ(thanked["reward_list"][0]["reason"].AsText(), "team/chat/sendheart");
    EXPECT_EQ(thanked["user_attr"]["cash"].AsInt(), 2020);
    EXPECT_EQ(HeartsFromTeam(anna), 1);
    const Json again =
        ben.Call("teamchat/offerhelp",
                 {{"team_id", "1"}, {"receiver_id", anna.userId}, {"sender_id", ben.userId}, {"in", "a new request"}});
    EXPECT_FALSE(again.Has("error"));
    EXPECT_EQ(again["reward_list"].Count(), 0);
    EXPECT_EQ(HeartsFromTeam(anna), 1);
    EXPECT_EQ(ben.Call("team")["my_team_user_info"]["help_count"].AsInt(), 1);
}

TEST_F(ServedTeams, ADayInTheTeamBeginsWithAGreetingAndARequest) {
    Join(anna, "2");
    const int lines = Chat(anna, "2", "0").Count();
    EXPECT_EQ(lines, 2) << "she has joined, and somebody says hello";
    EXPECT_EQ(anna.Call("team/notice")["team_notice"]["team_notice_heart"].AsInt(), 1);
    EXPECT_EQ(anna.Call("team/noticeoff", {{"flag", "team_notice_heart"}})["team_notice"]["team_notice_heart"].AsInt(),
              0);
    EXPECT_EQ(Chat(anna, "2", "0").Count(), lines);
    Later(TimeSpan::FromHours(6));
    const Json helps = anna.Call("teamchat/helpteam", {{"team_id", "2"}, {"is_new", "True"}})["team_help_info_set"];
    ASSERT_EQ(helps.Count(), 1);
    EXPECT_NE(helps[0]["slot5"].AsText(), "");
}

TEST_F(ServedTeams, WhoeverAsksRightAfterTheNewsWereSeenIsNews) {
    const std::string id = Found(anna, "Crumbs", "0")["my_team_info"]["id"].AsText();
    const auto isNews = [this](const char* kind) { return anna.Call("team/notice")["team_notice"][kind].AsInt() == 1; };
    anna.Call("team/noticeoff", {{"flag", "team_notice_join"}});
    Later(TimeSpan::FromSeconds(0.1));
    Join(ben, id);
    EXPECT_TRUE(isNews("team_notice_join"));

    anna.Call("team/memberapproval", {{"team_id", id}, {"tgt_user_id", ben.userId}});
    anna.Call("team/noticeoff", {{"flag", "team_notice_heart"}});
    Later(TimeSpan::FromSeconds(0.1));
    ben.Call("teamchat/askhelp", {{"team_id", id}});
    EXPECT_TRUE(isNews("team_notice_heart"));
}

TEST_F(ServedTeams, NobodyThanksANewcomerOrSeesThemOff) {
    for (int day = 0; day < 12; ++day) {
        const std::string team = day % 4 < 2 ? "2" : "1";  // also the one that she has just left
        Join(anna, team);
        const Json lines = Chat(anna, team, "0");
        EXPECT_LE(lines[lines.Count() - 1]["content"].AsInt(), 3) << "on day " << day << " it isn't a hello";
        anna.Call("team/withdrawteam", {{"team_id", team}});
        Later(TimeSpan::FromDays(1));
    }
}

TEST_F(ServedTeams, TheTeamHasMoreToSayThanHello) {
    Join(anna, "2");
    std::set<std::string> all;
    std::string last;
    for (int day = 0; day < 31; ++day) {
        const Json lines = Chat(anna, "2", "0");
        const std::string greeting = lines[lines.Count() - 1]["content"].AsText();
        EXPECT_NE(greeting, last) << "on day " << day;
        all.insert(last = greeting);
        Later(TimeSpan::FromDays(1));
    }
    EXPECT_GE(all.size(), 8u);
}

TEST_F(ServedTeams, OnlyTheIcyNightBringsPoints) {
    Join(anna, "1");
    const auto score = [&](const char* type) {
        anna.Call("team/incscore", {{"team_id", "1"}, {"stage_id", "1"}, {"type", type}, {"point", "1"}});
        return anna.Call("team")["my_team_user_info"]["r2_point"].AsInt();
    };
    EXPECT_EQ(score("zaruzuzid"), 1);
    EXPECT_EQ(score("normal"), 1);
    EXPECT_EQ(score("zaruzuzid"), 2);
}

TEST_F(ServedTeams, WhoIsDeletedPassesTheirTeamOnToSomebodyWhoStays) {
    const auto leads = [](WireClient& player) {
        return player.Call("team")["my_team_user_info"]["grade"].AsInt() == 1;
    };
    const std::string id = Found(anna, "Crumbs")["my_team_info"]["id"].AsText();
    Join(ben, id);
    WireClient cleo("cleo");
    cleo.LogIn();
    cleo.Upload("1012:1:0:30:30:0;", R"({"stage_info": {"current_stage": "30"}})");
    Join(cleo, id);
    ben.Call("register/un", {{"platform_id", ben.playerId}});
    anna.Call("register/un", {{"platform_id", anna.playerId}});
    EXPECT_TRUE(leads(cleo)) << "at once, so that somebody accepts applicants";
    EXPECT_FALSE(leads(anna) || leads(ben));
    Later(TimeSpan::FromDays(7));
    anna.LogIn();
    EXPECT_TRUE(leads(cleo));
    EXPECT_EQ(TeamOf(anna), "none");
}

// Players say themselves how far they are, and the team's level is the sum.
TEST_F(ServedTeams, NobodyGetsBeyondTheLastStage) {
    const std::string id = Found(anna, "Kites")["my_team_info"]["id"].AsText();
    Join(ben, id);
    ServeTable("stage", R"([{"stage": 1}, {"stage": 2}])");
    anna.Upload("", R"({"stage_info": {"current_stage": "2147483647"}})");
    EXPECT_EQ(anna.Call("team/rank", {{"team_id", id}})["team_rank_info"]["level"].AsInt(), 2 * 3);
}

TEST_F(ServedTeams, TheRankingAndTheRecommendations) {
    const Json ranking = anna.Call("team/rank", {{"team_id", "3"}});
    EXPECT_EQ(ranking["team_rank_info_list"].Count(), 6);
    EXPECT_EQ(ranking["team_rank_info_list"][0]["rank"].AsInt(), 1);
    EXPECT_EQ(ranking["team_rank_info"]["id"].AsInt(), 3);
    const Json recommended = anna.Call("team/recommendteam", {{"team_ids", ""}})["team_info_list"];
    ASSERT_EQ(recommended.Count(), 5) << "FullSails begins at stage 40";
    EXPECT_EQ(recommended[4]["is_open"].AsInt(), 0);
}
