/*
 * Plays two befriended players, at times joined by a third or by a neighbour, against a local
 * server to check friend lists, messages, gifts, deletion and coupons. Before each test the
 * fixture logs both in, makes them friends and opens their inboxes, so that no welcome gift is
 * left unread. Hearts and IdOf fetch the inbox anew through Inbox and search it, and the ids found
 * there go into message/accept or message/delete. Friends are keyed by playerId, while messages
 * name their sender and receivers by userId. Tests move the clock with Later.
 */
#include <algorithm>

#include "Online.h"
#include "WireClient.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"

namespace {

// Two players who are friends. Nell, the neighbour with the ids 1 and 1001, answers after 5 minutes.
class ServedMessages : public Online {
protected:
    // Both log in before the first list is set, so that the server knows each of them when the
    // other names them. An id it doesn't know, such as 4242, is dropped without spoiling the rest
    // of the list.
    ServedMessages() {
        for (WireClient* client : {&anna, &ben}) client->LogIn();
        anna.Call("friend/list/set", {{"friend_list", ben.playerId + ",4242"}});
        ben.Call("friend/list/set", {{"friend_list", anna.playerId}});
        Inbox(anna), Inbox(ben);
    }

    // The list names Nell alone, and still Ben stays Anna's friend: setting a list doesn't end the
    // friendships it leaves out.
    void BefriendNell() {
        anna.Call("friend/list/set", {{"friend_list", "1001"}});
        Inbox(anna);  // what she writes unasked is there
    }

    // Looking with reset_stat also clears the unread count. A test that checks unread_cnt
    // therefore has to do so before it calls Inbox, or Hearts and IdOf, which go through it.
    static Json Inbox(WireClient& client) {
        return client.Call("message/list", {{"reset_stat", "True"}, {"msg_tm", "0"}})["message_set"];
    }
    // "1 from 5, ..." for every message of friends and neighbours
    std::string Hearts(WireClient& client) {
        std::string all;
        const Json messages = Inbox(client);
        // Kinds above 2 are left out, among them the welcome gift, which is 57. So the text is
        // empty for a player who has only that gift.
        for (const auto& [id, message] : messages.Members())
            if (message["m_type"].AsInt() <= 2) {
                // The sender is a userId, not the playerId by which friends are listed. One who is
                // neither Anna nor Ben stays a bare number; Nell would be "1".
                const std::string sender = message["sender"].AsText();
                all += message["m_type"].AsText() + " from " +
                       (sender == anna.userId  ? "anna"
                        : sender == ben.userId ? "ben"
                                               : sender) +
                       ", ";
            }
        return all;
    }
    // Receivers are userIds, parted by commas. The reply shows no error even if the message is
    // dropped, so a test has to look into the receiver's inbox to learn whether it came.
    static Json Send(WireClient& client, const std::string& receivers, const char* kind) {
        return client.Call("message/send", {{"receiver_id", receivers}, {"m_type", kind}, {"data_set", ""}});
    }
    // Gives the first message of the kind, or "" if there is none, by which tests also check that
    // a message is gone.
    static std::string IdOf(WireClient& client, int kind) {
        const Json messages = Inbox(client);
        for (const auto& [id, message] : messages.Members())
            if (message["m_type"].AsInt() == kind) return std::string(id);
        return "";
    }
    // Reads the balance of hearts out of a reply, unlike its namesake above, which lists the
    // messages in an inbox.
    static int Hearts(const Json& reply) { return reply["user_attr"]["heart"].AsInt(); }

    WireClient anna{"anna"}, ben{"ben"};
};

}  // namespace

// Anna has named 4242, Ben and Nell, of whom two count. Ben's record of her must carry both of her
// ids: the userId to write to her and the playerId as its key.
TEST_F(ServedMessages, FriendshipHoldsOnBothSides) {
    BefriendNell();
    EXPECT_EQ(anna.Call("friend/list")["friend_set"].Count(), 2) << "nobody has the id 4242";
    const Json friends = ben.Call("friend/list")["friend_set"];
    ASSERT_EQ(friends.Count(), 1);
    const Json own = friends[anna.playerId];
    EXPECT_EQ(own["user_id"].AsText(), anna.userId);
    EXPECT_EQ(own["platform_id"].AsText(), anna.playerId);
    // sess_tm is in seconds, hence the division by 1000. The two are equal only as long as the
    // clock stands still between Anna's login and this line.
    EXPECT_EQ(own["user_data"]["sess_tm"].AsDouble(), DateTime::UtcNow().UnixMilliseconds() / 1000);

    const Json stages = anna.Call("stage/friend/stage")["friend_stage_set"];
    EXPECT_EQ(stages[ben.playerId]["current_stage"].AsInt(), 1);
    EXPECT_EQ(stages["1001"]["current_stage"].AsInt(), 24);
    // A neighbour gets on without playing: from stage 24 to 26 within the week.
    Later(TimeSpan::FromDays(7));
    EXPECT_EQ(anna.Call("stage/friend/stage")["friend_stage_set"]["1001"]["current_stage"].AsInt(), 26);
}

// Of what the game claims about a friend, heart_snd_tm and closeness_pt are kept, while user_id
// and sess_tm stay as the server knows them. A false user_id would send Ben's hearts to somebody
// else.
TEST_F(ServedMessages, TheGameSetsOnlyItsOwnNotesOnAFriend) {
    const std::string claims =
        "{\"" + ben.playerId +
        R"(": {"user_id": "7", "heart_snd_tm": "5", "closeness_pt": "3", "user_data": {"sess_tm": "1"}}})";
    Order("friend/attr/update", {Fault::HANG_UP});  // and so it is posted twice
    const Json changed = anna.Call("friend/attr/update", {{"friend_set", claims}, {"result_type", "changed"}});
    // Shows that the repeat really took place; otherwise the checks below would say nothing about
    // an update that arrives twice.
    EXPECT_EQ(std::ranges::count(Paths(), "friend/attr/update"), 2);
    EXPECT_EQ(changed["friend_set"].Count(), 1);
    EXPECT_EQ(changed["friend_set"][ben.playerId]["user_id"].AsText(), ben.userId) << "by which a heart is sent";
    const Json record = anna.Call("friend/list")["friend_set"][ben.playerId];
    EXPECT_EQ(record["user_id"].AsText(), ben.userId);
    EXPECT_EQ(record["heart_snd_tm"].AsText(), "5");
    EXPECT_EQ(record["closeness_pt"].AsInt(), 3);
    EXPECT_GT(record["user_data"]["sess_tm"].AsInt(), 1);
}

// Anna starts with 5 hearts, the upload takes one, which leaves 4, and Ben's heart makes 5 again.
// The second heart of the same day doesn't arrive, and a day later the next one does.
TEST_F(ServedMessages, AHeartIsSentOnceADayAndTakenOnce) {
    anna.Upload("2001:5:0:4:-1:0;");
    Send(ben, anna.userId, "1");
    Send(ben, anna.userId, "1");
    EXPECT_EQ(Hearts(anna), "1 from ben, ");
    const std::string id = IdOf(anna, 1);
    // Ben's call must neither take the heart nor use the message up, or Anna's own call in the
    // next line would bring her nothing.
    ben.Call("message/accept", {{"msg_id", id}});  // it is Anna's
    EXPECT_EQ(Hearts(anna.Call("message/accept", {{"msg_id", id}})), 5);

    // The answer was lost, and the game sends the id in a new request.
    const Json again = anna.Call("message/accept", {{"msg_id", id + ",999"}, {"data", ""}});
    // Neither the id already taken nor 999, which is no message of hers, may lead to an error, and
    // the count stays at 5 instead of rising to 6.
    EXPECT_FALSE(again.Has("error"));
    EXPECT_EQ(Hearts(again), 5);

    Later(TimeSpan::FromDays(1));
    Send(ben, anna.userId, "1");
    EXPECT_NE(IdOf(anna, 1), "");
}

// A message that is refused vanishes silently: Carl, who is no friend, gets a reply without an
// error. What Ben sends during the block isn't delivered later, nor does it keep his next message
// of the same day from coming.
TEST_F(ServedMessages, StrangersAndWhoBlocksMessagesGetNone) {
    WireClient carl("carl");
    carl.LogIn();
    EXPECT_FALSE(Send(carl, anna.userId, "1").Has("error"));
    anna.Call("register/msg/block", {{"msg_blocked", "True"}});
    Send(ben, anna.userId, "2");
    EXPECT_EQ(Hearts(anna), "");
    EXPECT_EQ(ben.Call("friend/list")["friend_set"][anna.playerId]["user_data"]["msg_blocked"].AsInt(), 1);
    EXPECT_EQ(anna.Call("register/msg/block", {{"msg_blocked", "False"}})["user_data"]["msg_blocked"].AsInt(), 0);
    Send(ben, anna.userId, "2");
    EXPECT_EQ(Hearts(anna), "2 from ben, ");

    const std::string id = IdOf(anna, 2);
    // Only the receiver can delete a message, so it is still there under the same id after Ben has
    // tried.
    ben.Call("message/delete", {{"msg_id", id}});
    EXPECT_EQ(IdOf(anna, 2), id);
    const int hearts = Hearts(anna.Call("userattr"));
    // Kind 2 asks for a heart. Accepting it leaves Anna's own count as it was, which is why the
    // count is read just before.
    EXPECT_EQ(Hearts(anna.Call("message/accept", {{"msg_id", id}})), hearts) << "a request gives nothing";
    EXPECT_TRUE(anna.Call("message/delete", {{"msg_id", id}}).Has("message_stat"));
}

// message/stat has to know of the gift before any inbox has been opened. Asking twice shows that
// the count neither grows nor is cleared by asking, and the list then holds one message, not one
// for each question.
TEST_F(ServedMessages, TheWelcomeGiftIsCountedBeforeTheFirstLookAndComesOnce) {
    WireClient carl("carl");
    carl.LogIn();
    for (int looks = 0; looks < 2; ++looks)
        EXPECT_EQ(carl.Call("message/stat")["message_stat"]["unread_cnt"].AsInt(), 1);
    EXPECT_EQ(Inbox(carl).Count(), 1);
}

TEST_F(ServedMessages, ANeighbourKeepsHisWord) {
    BefriendNell();
    // Written to Nell's userId 1, not to 1001, under which she is a friend. Nothing may be there
    // after 4 minutes, and the answer after 4 + 1 = 5.
    Send(anna, "1", "2");
    Later(TimeSpan::FromMinutes(4));
    EXPECT_EQ(anna.Call("message/stat")["message_stat"]["unread_cnt"].AsInt(), 0);
    Later(TimeSpan::FromMinutes(1));
    EXPECT_EQ(anna.Call("message/stat")["message_stat"]["unread_cnt"].AsInt(), 1);
    bool isDated = false;
    // Taken at the very minute the answer is due. The look comes an hour later, and the message
    // must still bear this time, not that of the look.
    const double promised = DateTime::UtcNow().UnixMilliseconds();
    Later(TimeSpan::FromHours(1));
    const Json hearts = Inbox(anna);
    for (const auto& [id, heart] : hearts.Members()) isDated |= heart["tm"].AsDouble() == promised;
    EXPECT_TRUE(isDated);

    Later(TimeSpan::FromDays(10));
    // A heart sent to her is returned after three hours. Nobody asks for two days, so the date has
    // to be worked out from the time of sending rather than from the first look after it.
    const double returning = DateTime::UtcNow().AddHours(3).UnixMilliseconds();
    Send(anna, "1", "1");
    Later(TimeSpan::FromDays(2));
    bool isReturned = false;
    const Json messages = Inbox(anna);
    for (const auto& [id, message] : messages.Members()) isReturned |= message["tm"].AsDouble() == returning;
    EXPECT_TRUE(isReturned);
}

// Neighbours' messages pile up only so far while Anna takes none of them. On each of the eight
// days at most two may be added, and a second look at the same moment must find the same number,
// so looking itself creates nothing.
TEST_F(ServedMessages, NeighboursWriteDailyUntilThreeOfTheirsWait) {
    BefriendNell();
    int before = Inbox(anna).Count();
    for (int day = 0; day < 8; ++day) {
        Later(TimeSpan::FromDays(1));
        const int now = Inbox(anna).Count();
        EXPECT_LE(now - before, 2);
        EXPECT_EQ(Inbox(anna).Count(), now);
        before = now;
    }
    // With the welcome gift, three or four neighbours' messages make 4 or 5 in all, however many
    // days have gone by.
    EXPECT_GE(before, 1 + 3);  // the welcome gift is the first
    EXPECT_LE(before, 1 + 4);
    EXPECT_EQ(Inbox(ben).Count(), 1) << "he has no neighbours as friends";
}

// The welcome gift, kind 57, brings 300 cash and one of item 3011 and is gone once accepted. Kind
// 60 comes at a login after an absence: two days are too short, three are enough.
TEST_F(ServedMessages, GiftsForTheNewAndForWhoComesBack) {
    const Json welcome = anna.Call("message/accept", {{"msg_id", IdOf(anna, 57)}});
    EXPECT_EQ(welcome["user_attr"]["cash"].AsInt(), 300);
    EXPECT_EQ(welcome["item_set"]["3011"]["count"].AsInt(), 1);
    EXPECT_EQ(IdOf(anna, 57), "");

    Later(TimeSpan::FromDays(2));
    anna.LogIn();
    EXPECT_EQ(IdOf(anna, 60), "");
    Later(TimeSpan::FromDays(3));
    anna.LogIn();
    const std::string cake = IdOf(anna, 60);
    EXPECT_NE(cake, "");
    // After eight days the gift can't be accepted, and the second try is refused like the first.
    // Anna doesn't log in again, so no new gift takes its place and the last check finds none.
    Later(TimeSpan::FromDays(8));
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(anna.Call("message/accept", {{"msg_id", cake}})["success"].AsText(), "False") << "it has gone cold";
    EXPECT_EQ(IdOf(anna, 60), "");
}

// A neighbour's ids are in use without a player behind them, so each way of logging in, linking,
// unlinking or naming a user has to refuse them.
TEST_F(ServedMessages, NobodyCanBeANeighbour) {
    WireClient thief("thief");
    thief.LogIn();
    const std::pair<const char*, WireClient::Arguments> attempts[] = {
        {"init", {{"platform_id", "1001"}}},
        {"init/re", {{"platform_id", "1001"}}},
        {"vxp/platform", {{"platform", "PARLO"}, {"platform_id", "8"}, {"server_pid", "1001"}}},
        {"vxp/platform", {{"platform", "FACEBOOK"}, {"platform_id", "nell"}}},
        {"vxp/platform/list", {{"server_pid", "1001"}, {"del_platform", "FACEBOOK"}}},
        {"userattr", {{"user_id", "1"}}},
    };
    for (const auto& [path, arguments] : attempts) EXPECT_TRUE(thief.Call(path, arguments).Has("error")) << path;
    const Json known = thief.Call("vxp/server/pid", {{"platform", "FACEBOOK"}, {"platform_ids", "nell,nobody"}});
    // Looking Nell up is allowed, though, and gives her playerId. An id that nobody has is left
    // out of the answer instead of causing an error.
    EXPECT_EQ(known["server_platform_info_set"].Write(), R"({"nell":{"server_pid":"1001"}})");
}

// Ben's unread heart and the friendship must both go with his account. He logs in again after a
// week, and neither may come back with him.
TEST_F(ServedMessages, WhoIsDeletedLeavesNothingWithHisFriends) {
    Send(ben, anna.userId, "1");
    ben.Call("register/un", {{"platform_id", ben.playerId}});
    Later(TimeSpan::FromDays(7));
    ben.LogIn();
    EXPECT_EQ(anna.Call("friend/list")["friend_set"].Count(), 0);
    EXPECT_EQ(IdOf(anna, 1), "");
}

TEST_F(ServedMessages, ACouponWorksOnceInItsWeek) {
    const auto use = [&](WireClient& client, const char* code) {
        return client.Call("coupon/use", {{"coupon_code", code}})["coupon_result"]["result"].AsInt();
    };
    // The first Monday of the clock is 5 January 2026, the 105th since 1 January 2024.
    const char* codes[] = {"TOAS-TAND-JAMT-ODAY", "ligh-tson-thew-ater", "BUTT-ERBE-FORE-DAWN", "WEND-ELHI-DESA-GAIN"};
    // 1 January 2024 is a Monday, so whole weeks since then begin on Mondays. On 5 January 2026,
    // day 735, 735 / 7 = 105 and 105 % 4 = 1 choose the second code, the one in small letters.
    const int present = (DateTime::UtcNow() - DateTime(2024, 1, 1)).Days() / 7 % 4;
    EXPECT_EQ(use(anna, codes[present]), 200);
    // Use is counted for each player: Anna gets 502 for her second try, while the same code still
    // works for Ben.
    EXPECT_EQ(use(anna, codes[present]), 502);
    EXPECT_EQ(use(ben, codes[present]), 200);
    // Adding 3 modulo 4 goes one week back without a negative index, so this is last week's code.
    // It gets another answer than a code that doesn't exist.
    EXPECT_EQ(use(anna, codes[(present + 3) % 4]), 503);
    EXPECT_EQ(use(anna, "0000-0000-0000-0000"), 400);
    EXPECT_NE(IdOf(anna, 23001), "");
    // Four codes of a week each come round after 4 * 7 = 28 days, and having used a code in its
    // last week doesn't count against it.
    Later(TimeSpan::FromDays(28));
    EXPECT_EQ(use(anna, codes[present]), 200);
}

// Each game has a server of its own; they share the database.
TEST_F(ServedMessages, TwoGamesOnOneMachineWriteToEachOtherAtTheSameTime) {
    // Built from the same options, and so on the same database, as the fixture's own server. From
    // here on Ben talks to this one and Anna to the other.
    const Local::GameServer second(serverOptions);
    ben.address = second.Address();
    // Posts each set of arguments for both players, to their own servers. All requests are built
    // before the first is sent: they are then under way together, and the vector no longer grows
    // and moves them while they run.
    const auto atOnce = [&](const std::string& path, const std::vector<WireClient::Arguments>& calls) {
        std::vector<HttpRequest> requests;
        for (const auto& arguments : calls)
            for (WireClient* client : {&anna, &ben}) {
                const std::string address = client == &ben ? ben.address : gameServer->Address();
                requests.emplace_back(address + path + "/v1", "POST")
                    .SetBody(client->Form(arguments), "application/x-www-form-urlencoded");
            }
        for (HttpRequest& request : requests) request.Send();
        while (!std::ranges::all_of(requests, &HttpRequest::IsDone)) Http::Poll(0.05);
        for (const HttpRequest& request : requests) EXPECT_FALSE(WireClient::DataOf(request).Has("error"));
    };
    for (int day = 0; day < 3; ++day) {
        const WireClient::Arguments heart{{"receiver_id", anna.userId + "," + ben.userId}, {"m_type", "1"}};
        const WireClient::Arguments request{{"receiver_id", anna.userId + "," + ben.userId}, {"m_type", "2"}};
        // Four calls for two players make eight requests. Both userIds are among the receivers, so
        // each player also writes to themselves, which must deliver nothing.
        atOnce("message/send", {heart, request, heart, request});
        for (const auto& [client, sender] : {std::pair(&anna, "ben"), {&ben, "anna"}}) {
            const std::string all = Hearts(*client);
            // The order of the two messages is open, so the length is checked first and the parts
            // after it. For Anna it is 18 + 2 * 3 = 24, the length of "1 from ben, 2 from ben, ";
            // a doubled message would make it longer.
            EXPECT_EQ(all.size(), std::string("1 from , 2 from , ").size() + 2 * strlen(sender)) << all;
            for (const char* kind : {"1", "2"})
                EXPECT_THAT(all, testing::HasSubstr(std::string(kind) + " from " + sender));
        }
        // Both players send all four ids, twice each, so every call also names messages of the
        // other. That must cause no error, and at the end both inboxes are free of hearts and
        // requests.
        const std::string ids = IdOf(anna, 1) + "," + IdOf(anna, 2) + "," + IdOf(ben, 1) + "," + IdOf(ben, 2);
        atOnce("message/accept", {{{"msg_id", ids}}, {{"msg_id", ids}}});
        EXPECT_EQ(Hearts(anna) + Hearts(ben), "");
        Later(TimeSpan::FromDays(1));
    }
}
