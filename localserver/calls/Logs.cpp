// The game's statistics and complaints. They may come before the login, or after the account has moved on.

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

void KeepMessage(Call& call) { call.KeepLog(call.OptionalText("msg") + " " + call.OptionalText("vars")); }

void KeepSessionTimes(Call& call) { call.KeepLog(call.OptionalText("data")); }

const Feature LOGS{{
    {"logs/stats", KeepMessage, Feature::ANYBODY},
    {"logs/action", KeepMessage, Feature::ANYBODY},
    {"logs/warning", KeepMessage, Feature::ANYBODY},
    {"logs/error", KeepMessage, Feature::ANYBODY},
    {"vxp/sessiontime", KeepSessionTimes},
}};

}  // namespace

}  // namespace Local
