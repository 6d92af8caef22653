#pragma once

#include "engine/values/TimeSpan.h"

class ServerModel;

// Boosters that don't run out for a time.
// Not built: hearts and timed items by the server's clock
class InfinityItemChecker {
public:
    explicit InfinityItemChecker(ServerModel& /*model*/) {}
    void Clear() {}
    void UpdateData() {}
    TimeSpan GetLeftTime(int /*itemGroup*/) const { return {}; }
};
