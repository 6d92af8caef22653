#pragma once

#include <string>

#include "data/model/records/Maintenance.h"

class Fields;

namespace ServerStatics {

// An announcement that the game server will be closed. The game reads row 1.
struct Maintenance {
    int id = 0, enabled = 0;
    std::string msg;         // text key; {0} is the start and {1} the end
    int pre_alert_time = 0;  // minutes
    std::string start;
    int duration = 0;  // minutes

    bool IsEnabled() const { return enabled != 0; }
    ServerDatas::Maintenance::EStatus GetStatus() const;
    const char* Nonsense() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
