// Not built: friends and messages; until then nobody has any

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

void CountMessages(Call& call) { call.Answer("message_stat", Json::Object().Set("total_cnt", 0).Set("unread_cnt", 0)); }

const Feature FRIENDS{{
    {"friend/list", Read("friend_set")},
    {"stage/friend/stage", Read("friend_stage_set")},
    {"message/stat", CountMessages},
}};

}  // namespace

}  // namespace Local
