#pragma once

class ServerModel;

// Hearts that don't run out for a time.
class InfinityHeartChecker {
public:
    explicit InfinityHeartChecker(ServerModel& /*model*/) {}
    void Clear() {}
    void UpdateData(bool /*isInit*/) {}
    bool IsPlaying() const { return false; }
};
