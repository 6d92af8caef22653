// Not built: teams; until then nobody is in one

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

void SendMembership(Call& call) { call.Answer("my_team_user_info", Json::Object().Set("status", 0)); }

const Feature TEAMS{{
    {"team", SendMembership},
}};

}  // namespace

}  // namespace Local
