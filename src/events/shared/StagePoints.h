#pragma once

#include <string>

#include "server/Batch.h"
#include "server/CallArguments.h"

// How the points of stages reach the server exactly once. They wait in the progress and backup values of their event
// (EventBase.h), where stages without a network leave them too. A call that takes them along says how many it carries.
// When its batch is sent, they leave those values; if the server refuses it, they come back.
//
//   StagePoints::Add(calls, Server::Instance().punch_addScore({}, points, true),
//                    {.event = EVENT_ID, .round = version, .backup = points});
//   StagePoints::Send(onTried, calls);
namespace StagePoints {

struct Portion {
    int event = 0, round = 0;
    int progress = 0, backup = 0;
    std::string level = {};    // of the ranking: a cleared level, as its flag has it
    std::string forTeam = {};  // a call that EarnForTeam has kept
};

void Add(Json& calls, const ServerDatas::Batch& call, const Portion& portion = {});  // none waits: it just counts once
bool AreIn(const Json& calls);
void Send(ServerCallback onTried, const Json& calls);  // after false they may still arrive (server/KeptCalls.h)

// Sent, and not answered yet. Of the ranking it has the last level.
Portion OnTheirWay(int event, int round);

// Were won on one device while the other was in the next round already. The flag is the event's.
void AddLate(const std::string& flag, int round, int points);

// A clear's points for the player's team belong to no event. Their calls wait in a flag, from the moment when the goals
// are met until a batch takes them along.
void EarnForTeam(const ServerDatas::Batch& call);
void AddForTeam(Json& calls);

}  // namespace StagePoints
