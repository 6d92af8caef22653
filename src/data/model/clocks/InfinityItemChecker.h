#pragma once

#include "engine/values/TimeSpan.h"

class ServerModel;

// Boosters that don't run out for a time.
class InfinityItemChecker {
public:
    explicit InfinityItemChecker(ServerModel& /*model*/) {}
    void Clear() {}
    void UpdateData() {}
    TimeSpan GetLeftTime(int /*itemGroup*/) const { return {}; }
};
