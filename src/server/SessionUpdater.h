#pragma once

#include <optional>
#include <string>

// Counts the seconds of one stretch of play in the preferences, so that a kill doesn't lose them. Stretches that have
// ended form a history: "1600000000000:64,1600000900000:12", each with its end in ms since 1970.
class SessionUpdater {
public:
    void Init(std::string countKey, std::string historyKey);  // without both it does nothing
    const std::string& sessionTimeKey() const { return _countKey; }

    void Play();  // ends the stretch before, also one that the last run has left
    void Stop();
    void Advance(double seconds);

    std::string GetSessionTimeData();  // the history
    void RemoveSessionTimeData();      // as much of it as was last asked for

private:
    bool IsActive() const { return !_countKey.empty() && !_historyKey.empty(); }

    std::string _countKey, _historyKey;
    std::optional<double> _seconds;  // of the running stretch
    std::string _reported;
};
