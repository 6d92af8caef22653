#pragma once

#include <string>

class DateTime;
class Fields;

namespace ServerDatas {

// A time at which the game server is closed.
struct Maintenance {
    enum class EStatus { NONE, PRE_ALERT, MAINTENANCE };

    std::string id;
    std::string enabled;  // a number; 0 for a notice that doesn't count
    std::string msg;
    std::string pre_alert_time;  // minutes
    std::string start;           // a date
    std::string duration;        // minutes

    void Describe(Fields& field);

    bool IsEnabled() const;
    EStatus GetStatus() const;  // NONE when one of its values can't be read

    // By the server's time in the player's zone. The minute that follows the duration still belongs to it.
    static EStatus CheckStatus(DateTime startTime, double durationMinutes, double preAlertMinutes);
};

}  // namespace ServerDatas
