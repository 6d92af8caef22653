#pragma once

#include "core/QORBehaviour.h"

// The player's cash at the top of the screen.
// Not built: the world map
class TopCoinUI : public QORBehaviour {
public:
    // Every bar that shows the cash takes this count, at once or counting up.
    struct MessageUpdateCount {
        int Count = 0;
        bool isPlayAnim = false;
    };

    // The balloon that says that the shop gives more.
    struct MessageEventBanner {
        bool bShow = false;
        std::string msg = {}, eventStart = {};  // "start" or "end"
    };

    static inline bool skipRewardSfx = false;  // the sound of a reward was played already
};
