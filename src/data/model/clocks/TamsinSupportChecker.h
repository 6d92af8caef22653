#pragma once

class ServerModel;

// Tamsin, who helps in stages for a time and drops something useful now and then.
// Not built: hearts and timed items by the server's clock
class TamsinSupportChecker {
public:
    explicit TamsinSupportChecker(ServerModel& /*model*/) {}
    void Clear() {}
    void UpdateData() {}
    bool IsPlaying() const { return false; }
};
