#pragma once

#include <optional>
#include <string>

#include "storage/Stored.h"

// Counts the seconds of one stretch of play in the preferences, so that a kill doesn't lose them. Stretches that have
// ended form a history: "1600000000000:64,1600000900000:12", each with its end in ms since 1970.
class SessionUpdater {
public:
    using Count = DeviceValue<int, std::string>;
    using History = DeviceValue<std::string, std::string>;
    void Init(Count count, History history);  // before it, nothing happens
    void Leave();                             // and nothing more from here on

    void Play();  // ends the stretch before, also one that the last run has left
    void Stop();
    void Advance(double seconds);

    std::string GetSessionTimeData();  // the history
    void RemoveSessionTimeData();      // as much of it as was last asked for

private:
    struct Values {
        Count count;
        History history;
    };
    std::optional<Values> _stored;
    std::optional<double> _seconds;  // of the running stretch
    std::string _reported;
};
