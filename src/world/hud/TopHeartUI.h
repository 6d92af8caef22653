#pragma once

#include <string>

// The counter of hearts.
// Not built: all but its message
class TopHeartUI {
public:
    struct ShowEventBanner {
        bool bShow = false;
        std::string msg;
        std::string eventStart;  // "start", "end", or "" when the event is as it was
    };
};
