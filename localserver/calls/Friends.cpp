// Not built: friends other than those whom the game names

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

// Friends are kept by their player ids.
void ChangeFriend(Call& call, const std::string& playerId, const Json& attributes) {
    Json record = call.Caller().Record("friend_set", playerId);
    if (!record) record = Json::Object().Set("platform_id", playerId);
    for (const auto [name, value] : attributes.Members()) record.Set(name, value);
    call.Put("friend_set", playerId, record);
}

void AddFriends(Call& call) {
    for (const std::string& playerId : call.List("friend_list")) ChangeFriend(call, playerId, Json::Object());
}

void DescribeFriends(Call& call) {
    const Json friends = call.Object("friend_set");
    for (const auto [playerId, attributes] : friends.Members()) ChangeFriend(call, std::string(playerId), attributes);
}

const Feature FRIENDS{{
    {"friend/list/set", AddFriends},
    {"friend/attr/update", DescribeFriends},
    {"friend/list", Read("friend_set")},
    {"stage/friend/stage", Read("friend_stage_set")},
}};

}  // namespace

}  // namespace Local
