#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A time at which the game server is closed.
struct Maintenance {
    std::string id;
    std::string enabled;  // a number; 0 for a notice that doesn't count
    std::string msg;
    std::string pre_alert_time;  // minutes
    std::string start;           // a date
    std::string duration;        // minutes

    void Describe(Fields& field);

    bool IsEnabled() const;
};

}  // namespace ServerDatas
