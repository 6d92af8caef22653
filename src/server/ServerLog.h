#pragma once

#include <string>

#include "engine/values/Json.h"
#include "server/EServerMethod.h"

// What the game reports to its server: statistics, actions, errors and warnings.
// Not built: keeping the entries and sending them
class ServerLog {
public:
    static void SendLog(EServerMethod /*method*/, const std::string& /*message*/, const Json& /*data*/,
                        bool /*sendingDirect*/) {}
    static void SendInitLog(const std::string& /*message*/) {}  // nothing is recorded
    static void Clear() {}
};
