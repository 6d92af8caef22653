#pragma once

class ServerModel;

// Tamsin, who helps in stages for a time and drops something useful now and then.
class TamsinSupportChecker {
public:
    explicit TamsinSupportChecker(ServerModel& /*model*/) {}
    void Clear() {}
    void UpdateData() {}
    bool IsPlaying() const { return false; }
};
