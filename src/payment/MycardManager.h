#pragma once

#include <string>
#include <vector>

#include "engine/Single.h"

// Purchases on the MyCard market, whose authorisation codes are kept until the game server has settled them.
// Not built: payments
class MycardManager {
public:
    static MycardManager& Instance() { return Single<MycardManager>(); }

    void Init(bool /*isSandbox*/, const std::string& /*userId*/) {}
    std::vector<std::string> AuthCodeArr() const { return {}; }  // those that are old enough to be recovered
    void RemoveAuthCode(const std::string& /*code*/) {}
};
