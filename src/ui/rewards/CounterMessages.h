#pragma once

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
