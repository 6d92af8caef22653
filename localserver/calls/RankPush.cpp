// Notifications for overtaken players. No device here has a push token, so they only go to the log.

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

void LogRankPush(Call& call) { call.KeepLog("push " + call.Text("push_id") + " to " + call.Text("receiver_id")); }

const Feature RANK_PUSH{{
    {"push/send", LogRankPush},
}};

}  // namespace

}  // namespace Local
