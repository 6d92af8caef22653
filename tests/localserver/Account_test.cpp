/*
 * Drives the account calls of the local server over the wire, with one WireClient for each device.
 * Linking an account yields a player id, which the client carries into its login and the calls
 * after it. Later moves the clock, so the week before a deletion passes at once, and a restart
 * shows what the database has kept. Many tests look for error 9003, the answer to a device that
 * asks for a player it doesn't hold.
 */
#include "Online.h"
#include "WireClient.h"
#include "engine/values/Text.h"
#include "localserver/Database.h"

namespace {

class ServedAccount : public Online {
protected:
    // Returns what the server says about the player behind an account. An unknown account is tied
    // to the given player, or to a new one if no id is sent. A known account keeps its player
    // whatever id comes with it, so callers have to read server_pid from the reply.
    static Json Link(WireClient& client, const char* platform, const char* account, const std::string& playerId = "") {
        return client.Call(
            "vxp/platform",
            {{"platform", platform}, {"platform_id", account}, {"server_pid", playerId}})["server_platform_info"];
    }

    // Returns the platforms of Anna's player, each followed by a blank, as in "QOR_GUEST FACEBOOK
    // ". The same call unlinks the dropped platform if the server allows it, and the list shows
    // the state after that; an empty name drops nothing.
    std::string Platforms(const char* dropped = "") {
        std::string names;
        const Json reply = anna.Call("vxp/platform/list", {{"server_pid", anna.playerId}, {"del_platform", dropped}});
        for (const Json link : reply["vxp_platform_list"].Items()) names += link["platform"].AsText() + " ";
        return names;
    }

    WireClient anna{"anna"};
};

}  // namespace

TEST_F(ServedAccount, TheFirstStartGetsAllItNeeds) {
    const Json guest = Link(anna, "QOR_GUEST", "guest");
    EXPECT_TRUE(guest["new_user"].AsBool());
    anna.playerId = guest["server_pid"].AsText();
    const Json login = anna.LogIn();
    EXPECT_TRUE(login["registered"].AsBool());
    EXPECT_EQ(login["user_info"]["device_id"].AsText(), "anna");
    EXPECT_EQ(login["user_info"]["status"].AsText(), "1");
    EXPECT_EQ(login["user_info"]["created"].AsText(), "2026-01-05 12:00:00");
    EXPECT_EQ(login["user_attr"]["heart"].AsInt(), 5);
    // The clock of the tests stands still between calls of Later, which is why times can be
    // compared exactly, here and in the creation date above.
    EXPECT_EQ(login["user_attr"]["heart_last_changed"].AsDouble(), DateTime::UtcNow().UnixMilliseconds());
    EXPECT_TRUE(login.Has("user_flag_set") && login.Has("user_data") && login["maintenance_list"].IsArray());
    // The login leaves the stage out; it comes with "stage/info" in the batch below.
    EXPECT_FALSE(login.Has("stage_info"));

    // With the player's id sent along, the second account joins the same player and no new user is
    // made.
    const Json member = Link(anna, "PARLO", "77", anna.playerId);
    EXPECT_EQ(member["server_pid"].AsText(), anna.playerId);
    EXPECT_FALSE(member["new_user"].AsBool());
    EXPECT_EQ(anna.Call("parloapi/character", {{"member_no", "77"}})["parlo_character_info_list"].Count(), 0);
    anna.Call("parloapi/character/add", {{"member_no", "77"}, {"nickname", "QOR77"}});
    const Json character = anna.Call("parloapi/character", {{"member_no", "77"}})["parlo_character_info_list"][0];
    EXPECT_EQ(character["nickname"].AsText(), "QOR77");
    EXPECT_GT(character["nickname_no"].AsLong(), 0);

    const WireClient::Arguments world = {{"ids", ""}, {"season_num", "1"}};
    // The replies to all these calls come back merged into one object, so the keys checked below
    // stem from different calls of the batch.
    const Json pull = anna.Batch({{"userattr", {}},
                                  {"item", {}},
                                  {"mission", {}},
                                  {"eventworld/mission", {}},
                                  {"stage/info", {}},
                                  {"wepisode", {}},
                                  {"structure", world},
                                  {"skin", {}},
                                  {"character", world},
                                  {"userflag", {}},
                                  {"payment/payment/stat", {}},
                                  {"friend/list", {}},
                                  {"stage/friend/stage", {}},
                                  {"useragree", {}},
                                  {"userprofile", {}},
                                  {"team", {}},
                                  {"vxp/sessiontime", {{"data", "{}"}}},
                                  {"roulette/interval", {{"reset", "False"}}},
                                  {"advertise", {}},
                                  {"kochava/user/set", {{"kochava_device_id", "k"}}},
                                  {"vxp/set/member", {{"member_no", "77"}}},
                                  {"message/stat", {}},
                                  {"cashshop", {}}});
    for (const char* key : {"user_attr", "item_set", "mission_stat_set", "ev_mission_stat_set", "structure_stat_set",
                            "structure_skins_set", "character_set", "user_flag_set", "payment_stats_total_set",
                            "friend_set", "friend_stage_set", "user_profile", "my_team_user_info", "roulette_interval",
                            "ad_user_info_set", "message_stat", "cashshop_info", "cashshop_targeted_offer_set"})
        EXPECT_TRUE(pull[key].IsObject()) << key;
    // Compared as written text, so the order of the keys, the blank after the comma and the quotes
    // around the numbers count too.
    EXPECT_EQ(pull["stage_info"].Write(), R"({"current_stage":"1", "current_episode":"1"})");
    EXPECT_EQ(pull["episode_hvn_set"]["1"]["area"].AsInt(), 1);
    // The date stays empty until "useragree/update" has been called.
    EXPECT_EQ(pull["agree_per_user"]["updated"].AsText(), "");
    // The first login has already registered the player, so this one finds her.
    EXPECT_EQ(anna.LogIn()["registered"].AsText(), "False");
}

TEST_F(ServedAccount, AKnownAccountKeepsItsPlayerAndAnUnknownPlayerHisId) {
    anna.LogIn();
    Link(anna, "FACEBOOK", "5", anna.playerId);
    EXPECT_EQ(Platforms(), "QOR_GUEST FACEBOOK ");
    EXPECT_EQ(Platforms("QOR_GUEST"), "FACEBOOK ");

    WireClient ben("ben");
    ben.playerId = "123";  // from a database that was deleted
    // The server doesn't know player 123 but accepts the id instead of handing out another. The
    // game can go on under the id it has stored, and the login below registers it.
    EXPECT_EQ(Link(ben, "PARLO", "6", "123")["server_pid"].AsText(), "123");
    EXPECT_TRUE(ben.LogIn()["registered"].AsBool());
    EXPECT_NE(ben.userId, anna.userId);
    // Account 5 already belongs to Anna, so the reply names her player although Ben has sent his
    // own id.
    EXPECT_EQ(Link(ben, "FACEBOOK", "5", "123")["server_pid"].AsText(), anna.playerId);

    WireClient developer("developer");
    const std::string first = developer.Call("init")["user_info"]["id"].AsText();
    EXPECT_NE(first, "");
    // Without a player id the device is enough to find the user again: the second call must not
    // make another one.
    EXPECT_EQ(developer.Call("init")["user_info"]["id"].AsText(), first);
}

TEST_F(ServedAccount, OnlyANewLoginMovesItToAnotherDevice) {
    anna.LogIn();
    anna.Upload("1012:1:0:30:30:0;");
    WireClient tablet("tablet");
    // This account leads the tablet to Anna's player, but linking alone doesn't move her: the
    // calls below are still refused.
    tablet.playerId = Link(tablet, "QOR_GUEST", "guest of anna")["server_pid"].AsText();
    const std::string there = tablet.LogIn()["user_info"]["device_id"].AsText();
    // The tablet learns that the player is on some other device, as the id is neither empty nor
    // its own. It doesn't learn which, as the id isn't Anna's real one either.
    EXPECT_TRUE(there != "" && there != "anna" && there != "tablet") << there;
    EXPECT_EQ(tablet.Call("userattr")["error"]["code"].AsInt(), 9003);
    EXPECT_EQ(tablet.Call("register/un", {{"platform_id", anna.playerId}})["error"]["code"].AsInt(), 9003);
    EXPECT_FALSE(tablet.Call("vxp/set/member", {{"member_no", "7"}}).Has("error"));  // it comes before the move

    // This call moves the player, and from now on Anna's old device is the one that is refused.
    // Its upload with 31 is dropped, so the cash goes from 30 to the 35 that the tablet sends.
    const Json moved = tablet.Call("init/re", {{"platform_id", anna.playerId}});
    EXPECT_EQ(moved["user_info"]["device_id"].AsText(), "tablet");
    EXPECT_EQ(anna.Upload("1012:1:0:31:1:0;")["error"]["code"].AsInt(), 9003);
    tablet.LogIn();
    EXPECT_TRUE(tablet.Upload("1012:1:0:35:5:0;")["success"].AsBool());
    EXPECT_EQ(tablet.Call("userattr")["user_attr"]["cash"].AsInt(), 35);
}

// The stranger plays on the same server and is a friend of Anna, and so knows its secret and her ids.
TEST_F(ServedAccount, AStrangerCanNeitherSeeNorSpendNorTakeOverNorUnlink) {
    anna.LogIn();
    anna.Upload("1012:1:0:30:30:0;");
    Link(anna, "FACEBOOK", "5", anna.playerId);

    WireClient ben("ben");
    ben.LogIn();
    // Ben's own id is put aside for the end of the test. With Anna's user id in his client, the
    // calls below name her and come from his device.
    const std::string own = ben.playerId;
    ben.userId = anna.userId;
    // Taking over, linking, deleting, reading and spending are each tried with the right ids.
    // Unlike the tablets in the other tests, Ben has linked none of Anna's accounts, so even
    // "init/re" is refused.
    const std::pair<const char*, WireClient::Arguments> attempts[] = {
        {"init/re", {{"platform_id", anna.playerId}}},
        {"vxp/platform", {{"platform", "PARLO"}, {"platform_id", "8"}, {"server_pid", anna.playerId}}},
        {"register/un", {{"platform_id", anna.playerId}}},
        {"userattr", {}},
        {"offline/hb/log", {{"logs", "2006:1:0:0:-30:0;"}, {"timestamp", "1"}, {"log_idx", "9"}, {"heart_tm", "0"}}},
    };
    for (const auto& [path, arguments] : attempts)
        EXPECT_EQ(ben.Call(path, arguments)["error"]["code"].AsInt(), 9003) << path;

    // The plain "init" isn't checked for an error but for what it gives away: none of her values,
    // and not the name of her device.
    const Json login = ben.Call("init", {{"platform_id", anna.playerId}});
    EXPECT_FALSE(login.Has("user_attr") || login.Has("user_flag_set") || login.Has("user_data"));
    EXPECT_FALSE(::Text::Contains(login.Write(), "\"anna\"")) << login.Write();
    // The list is empty for him and the unlinking has no effect, as Anna's own list shows in the
    // next check.
    const Json accounts = ben.Call("vxp/platform/list", {{"server_pid", anna.playerId}, {"del_platform", "FACEBOOK"}});
    EXPECT_EQ(accounts["vxp_platform_list"].Count(), 0);
    EXPECT_EQ(Platforms(), "QOR_GUEST FACEBOOK ");
    EXPECT_EQ(anna.Call("userattr")["user_attr"]["cash"].AsInt(), 30);

    // With the user id cleared and his own player id back, the login makes him Ben again.
    ben.userId.clear();
    ben.playerId = own;
    ben.LogIn();
    // A friendship needs both sides. Ben has named Anna and sees nobody, and neither does she; as
    // soon as she names him too, he gets one friend.
    EXPECT_EQ(ben.Call("friend/list/set", {{"friend_list", anna.playerId}})["friend_set"].Count(), 0);
    EXPECT_EQ(ben.Call("stage/friend/stage")["friend_stage_set"].Count(), 0);
    EXPECT_EQ(anna.Call("friend/list")["friend_set"].Count(), 0) << "she hasn't named him";
    anna.Call("friend/list/set", {{"friend_list", own}});
    EXPECT_EQ(ben.Call("friend/list")["friend_set"].Count(), 1);
}

TEST_F(ServedAccount, ADeletionIsCalledOffOnlyWhereThePlayerIs) {
    anna.LogIn();
    Link(anna, "FACEBOOK", "5", anna.playerId);
    // From here the status is "6" instead of "1". A login on the same device shows it and doesn't
    // call the deletion off.
    anna.Call("register/un", {{"platform_id", anna.playerId}});
    EXPECT_EQ(anna.LogIn()["user_info"]["status"].AsText(), "6");

    WireClient tablet("tablet");
    Link(tablet, "FACEBOOK", "5");
    tablet.playerId = anna.playerId;
    const auto statusAfterMove = [&] {
        return tablet.Call("init/re", {{"platform_id", anna.playerId}})["user_info"]["status"].AsText();
    };
    // The first "init/re" only brings the player to the tablet and reports the pending deletion,
    // as does the login after it. The second one comes from the device that now has the player,
    // and this one calls the deletion off.
    EXPECT_EQ(statusAfterMove(), "6") << "they were not asked yet";
    EXPECT_EQ(tablet.LogIn()["user_info"]["status"].AsText(), "6");
    EXPECT_EQ(statusAfterMove(), "1");
}

TEST_F(ServedAccount, ADeletionIsCarriedOutAfterAWeek) {
    const std::string user = anna.LogIn()["user_info"]["id"].AsText();
    anna.Upload("1012:1:0:30:30:0;");
    Link(anna, "FACEBOOK", "5", anna.playerId);
    anna.Call("register/un", {{"platform_id", anna.playerId}});
    // One day short of the week the login still finds the old user, with the deletion pending.
    Later(TimeSpan::FromDays(6));
    EXPECT_EQ(anna.LogIn()["user_info"]["status"].AsText(), "6");

    Later(TimeSpan::FromDays(1));
    // On the seventh day the login itself carries the deletion out and goes straight on with a
    // fresh user, so the player sees a normal status, a new user id and no cash.
    const Json welcome = anna.LogIn();
    EXPECT_EQ(welcome["user_info"]["status"].AsText(), "1");
    EXPECT_NE(welcome["user_info"]["id"].AsText(), user);
    EXPECT_EQ(welcome["user_attr"]["cash"].AsInt(), 0);

    // This guest account gets a player other than the deleted one. Account 5 then follows the id
    // sent with it, which shows that the deletion has also freed the links: a known account would
    // have kept its old player.
    const std::string hers = Link(anna, "QOR_GUEST", "guest")["server_pid"].AsText();
    ASSERT_NE(hers, anna.playerId);
    EXPECT_EQ(Link(anna, "FACEBOOK", "5", hers)["server_pid"].AsText(), hers) << "the account joins the town at hand";
}

TEST_F(ServedAccount, TheLastWayToATownStaysUntilItIsDeleted) {
    anna.LogIn();
    Link(anna, "PARLO", "77", anna.playerId);
    // PARLO doesn't count as a way back, so the guest account is kept although two are listed.
    // With FACEBOOK as the other account, as in an earlier test, it could be dropped.
    EXPECT_EQ(Platforms("QOR_GUEST"), "QOR_GUEST PARLO ") << "no start asks for the second name";
    anna.Call("register/un", {{"platform_id", anna.playerId}});
    // Once the deletion has been asked for, nothing is held back any more and even the last
    // account can go.
    EXPECT_EQ(Platforms("QOR_GUEST"), "PARLO ");
    EXPECT_EQ(Platforms("PARLO"), "");
}

// Whoever logs in first, or the next start of the server, finds what is due.
TEST_F(ServedAccount, WhoNeverComesBackIsDeletedToo) {
    // Looks into the database beside the running server. Asking through a login of the player
    // would not do, since a login carries out what is due and changes the answer.
    const auto isKnown = [this](const WireClient& player) {
        return !Local::Database(serverOptions.database, false)
                    .Run("SELECT 1 FROM records WHERE user_id = ?", {player.userId})
                    .empty();
    };
    WireClient ben("ben"), cleo("cleo");
    const auto leaves = [](WireClient& player) {
        player.LogIn();
        player.Call("register/un", {{"platform_id", player.playerId}});
    };
    // Anna asks on day 0 and Ben on day 4. On day 7 Cleo's login removes Anna, while Ben has
    // waited only three days. On day 11 his week is over too, and the restart removes him without
    // any login. Cleo has asked for nothing and stays.
    leaves(anna);
    Later(TimeSpan::FromDays(4));
    leaves(ben);
    cleo.LogIn();
    EXPECT_TRUE(isKnown(anna));
    Later(TimeSpan::FromDays(3));
    cleo.LogIn();
    EXPECT_FALSE(isKnown(anna));
    EXPECT_TRUE(isKnown(ben));
    Later(TimeSpan::FromDays(4));
    RestartServer();
    EXPECT_FALSE(isKnown(ben));
    EXPECT_TRUE(isKnown(cleo));
}

// A team mate's first pull has all of it.
TEST_F(ServedAccount, AProfileMakesNobodysListsTooLong) {
    anna.LogIn();
    // 23 + 1500 = 1523 characters are still kept whole. Twice that, 3046, is too long, and the
    // address is emptied instead of cut, since a part of it would lead nowhere. A name can be cut
    // and still be of use, so a million letters shrink to fewer than 1000.
    const std::string fair = "https://people.example/" + std::string(1500, 'a');
    const auto profileWith = [&](const std::string& name, const std::string& address) {
        return anna.Call("userprofile/update",
                         {{"name", name}, {"img_url", address}, {"img_visible", "1"}})["user_profile"];
    };
    EXPECT_EQ(profileWith("Anna", fair)["img_url"].AsText(), fair);
    const Json profile = profileWith(std::string(1'000'000, 'a'), fair + fair);
    EXPECT_EQ(profile["img_url"].AsText(), "");
    EXPECT_LT(profile["name"].AsText().size(), 1000u);
}

TEST_F(ServedAccount, ProfileAgreementAndSwitchesAreKept) {
    anna.LogIn();
    // The last profile update sends a name alone. Visibility and age must survive it, so fields
    // that aren't sent keep their values.
    anna.Batch({{"userprofile/update", {{"name", "old"}, {"img_visible", "1"}}},
                {"userprofile/update/age", {{"age", "20"}, {"birthday", "20060105"}}},
                {"userprofile/update", {{"name", "안나 & 'co'"}}},
                {"useragree/update", {}},
                {"register/pushtoken/disable", {{"disabled", "True"}}}});
    // After the restart the answers can't come from the server's memory, only from what it has
    // stored.
    RestartServer();
    // Sending a push token must not switch the messages on again, so push_disabled is still "1"
    // below.
    const Json kept = anna.Batch({{"userprofile", {}}, {"useragree", {}}, {"register/pushtoken", {{"token", "t"}}}});
    EXPECT_EQ(kept["user_profile"]["name"].AsText(), "안나 & 'co'");
    EXPECT_EQ(kept["user_profile"]["img_visible"].AsText(), "1");
    EXPECT_EQ(kept["user_profile"]["age_updated"].AsText(), "2026-01-05 12:00:00");
    EXPECT_EQ(kept["agree_per_user"]["updated"].AsText(), "2026-01-05 12:00:00");
    EXPECT_EQ(kept["user_data"]["push_disabled"].AsText(), "1");
}
