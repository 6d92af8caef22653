#pragma once

#include <string>

// What a reward tells the counters that it flies to. Every bar of that kind takes the count; with the flag the reward
// has just landed on it.

struct MessageUpdateCashCount {
    int Count = 0;
    bool isPlayAnim = false;
};

struct MessageUpdateHeartCount {
    int Count = 0;
    bool isPlayAnim = false;
    int fakeValue = 0;  // hearts that are still flying
};

// An event gives endless hearts, or has done so.
struct MessageHeartBanner {
    bool bShow = false;
    std::string msg = {};
    std::string eventStart = {};  // "start", "end", or "" when the event is as it was
};
