#pragma once

class ServerModel;

// Hearts that don't run out for a time.
// Not built: hearts and timed items by the server's clock
class InfinityHeartChecker {
public:
    explicit InfinityHeartChecker(ServerModel& /*model*/) {}
    void Clear() {}
    void UpdateData(bool /*isInit*/) {}
    bool IsPlaying() const { return false; }
};
