/*
 * Keeps the friends of each player as records under the other's player id, and answers the calls
 * that add, describe and list them. A record goes one way only, and two players count as friends
 * once each names the other; neighbours need no record for their side. The calls that add or
 * describe write the caller's side through NameFriend. The lists go through FriendsOf, which
 * leaves out whoever hasn't named the caller back. Other code asks about friendship through the
 * two Friends functions at the end.
 */
#include "localserver/Friends.h"

#include <algorithm>

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

// This is both the collection's name and the key of the answers. ForgetFriends spells it out again
// in its SQL, so the two must change together.
constexpr const char* FRIEND_SET = "friend_set";

// A friend's record is the whole of what the client knows of them, so it may only change what is its own.
constexpr const char* OWN_ATTRIBUTES[] = {"heart_snd_tm",  "heart_rqt_tm", "closeness_pt", "facebook_id",
                                          "invite_snd_tm", "invite_cnt",   "inv_cv"};

// A Facebook account is linked by its member number first, and then by its id there.
std::string FacebookIdOf(Call& call, const Player& player) {
    // The link added last has the highest id and comes first here, which is the account's id and
    // not its member number. Without a link the text is empty.
    return call.database
        .First("SELECT account FROM links WHERE platform = 'FACEBOOK' AND player_id = ? ORDER BY id DESC",
               {player.playerId})
        .value_or("");
}

// Each game names the friends that the platform knows. Neighbours are glad of everybody.
bool Names(const Player& one, const Player& other) {
    // The order of the arguments matters: this tells whether the first names the second, not the
    // reverse.
    return one.status == Player::NEIGHBOUR || one.Record(FRIEND_SET, other.playerId);
}

// None for an id that nobody has, and none for the caller's own, so that players can't befriend
// themselves.
std::optional<Player> FindOther(Call& call, std::string_view playerId) {
    auto other = Player::WithPlayerId(call.database, playerId);
    return other && other->userId != call.Caller().userId ? other : std::nullopt;
}

// What the game shows of a friend: neighbours have always just played.
Json Describe(Call& call, const Player& other) {
    // The caller's record is the base, so attributes such as "heart_snd_tm" are those between
    // these two, while the ids and "user_data" come from the other player.
    Json record = call.Caller().Record(FRIEND_SET, other.playerId);
    record.Set("user_id", other.userId).Set("platform_id", other.playerId).Set("player_id", other.playerId);
    const Json kept = other.Record("user_data");
    const bool isNeighbour = other.status == Player::NEIGHBOUR;
    Json data = Json::Object().Set("msg_blocked", kept["msg_blocked"].AsInt());
    // In seconds, hence the division for neighbours.
    data.Set("sess_tm", isNeighbour ? call.Milliseconds() / 1000 : kept["sess_tm"].AsLong());
    return record.Set("user_data", data);
}

std::vector<Player> FriendsOf(Call& call) {
    std::vector<Player> friends;
    const Json records = call.Caller().Collection(FRIEND_SET);
    for (const auto& [playerId, record] : records.Members())
        if (auto other = FindOther(call, playerId); other && Names(*other, call.Caller()))
            friends.push_back(std::move(*other));
    return friends;
}

void ListFriends(Call& call) {
    Json friends = Json::Object();
    for (const Player& other : FriendsOf(call)) friends.Set(other.playerId, Describe(call, other));
    call.Answer(FRIEND_SET, friends);
}

// An existing record is left as it is, since writing a new one would lose its heart times and
// other attributes. The player is returned in either case, also when they haven't named the
// caller.
std::optional<Player> NameFriend(Call& call, std::string_view playerId) {
    auto other = FindOther(call, playerId);
    if (other && !Names(call.Caller(), *other))
        call.Caller().Write(FRIEND_SET, playerId, Json::Object().Set("facebook_id", FacebookIdOf(call, *other)));
    return other;
}

void AddFriends(Call& call) {
    for (const std::string& playerId : call.List("friend_list")) NameFriend(call, playerId);
    // The answer is the whole list and not just those added. Whoever was named from one side only
    // is missing from it until they name the caller too.
    ListFriends(call);
}

// The game describes its friends before it names them.
void DescribeFriends(Call& call) {
    Json changed = Json::Object();
    const Json friends = call.Object(FRIEND_SET);
    for (const auto& [playerId, attributes] : friends.Members()) {
        const auto other = NameFriend(call, playerId);
        if (!other) continue;
        // Read after NameFriend, which has written a record with the Facebook id if there was
        // none.
        Json record = call.Caller().Record(FRIEND_SET, playerId);
        // Other attributes that the game sends are ignored, and those it leaves out keep their old
        // values.
        for (const char* name : OWN_ATTRIBUTES)
            if (attributes.Has(name)) record.Set(name, attributes[name].AsText());
        call.Caller().Write(FRIEND_SET, playerId, record);
        // What was sent is kept even for a one-sided friend, but only mutual ones are in the
        // answer.
        if (Names(*other, call.Caller())) changed.Set(playerId, Describe(call, *other));
    }
    call.Answer(FRIEND_SET, changed);
}

void ListStages(Call& call) {
    Json stages = Json::Object();
    for (const Player& other : FriendsOf(call)) {
        Json stage = Json::Object().Set("user_id", other.userId);
        stages.Set(other.playerId, stage.Set("current_stage", StageOf(call.tables, other, call.now)));
    }
    call.Answer("friend_stage_set", stages);
}

// These are the records that others hold of the deleted player, whose id is their key there.
void ForgetFriends(Call& call, const Player& deleted) {
    call.database.Run("DELETE FROM records WHERE collection = 'friend_set' AND key = ?", {deleted.playerId});
}

const Feature FRIENDS{{
                          {"friend/list/set", AddFriends},
                          {"friend/attr/update", DescribeFriends},
                          {"friend/list", ListFriends},
                          {"stage/friend/stage", ListStages},
                      },
                      "",
                      {.forget = ForgetFriends}};

}  // namespace

bool Friends::AreFriends(Call& call, const Player& other) {
    return Names(call.Caller(), other) && Names(other, call.Caller());
}

// The caller's own record is enough here, as neighbours name everybody.
std::vector<Neighbour> Friends::NeighboursOf(Call& call) {
    std::vector<Neighbour> neighbours = Neighbour::All(call.tables);
    const Player& caller = call.Caller();
    std::erase_if(neighbours,
                  [&](const Neighbour& one) { return !caller.Record(FRIEND_SET, one.playerId).IsObject(); });
    return neighbours;
}

}  // namespace Local
