#pragma once

#include "events/EventRows.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/entry/ArrivalRewards.h"

// What came while nobody looked, as an arrival on the map shows it.
struct RewardsAtArrival : EventRows {
    // The goods of each popup that the player closes.
    static std::vector<std::string> Show() {
        std::vector<std::string> shown;
        Ref<QorPopup> last;
        const RoutineHandle showing =
            PopupManager::Instance().StartRoutine(ArrivalRewards::Co_ShowUnseen([] { return false; }));
        EXPECT_TRUE(WaitUntil([&] {
            const auto top = PopupManager::Instance().topPopup();
            if (!top || !top->IsOpened() || top->IsAnimating()) return !showing;
            using enum PopupSubtitleMissionAllClear::EParam;
            if (Cast<PopupSubtitleMissionAllClear>(top) && std::exchange(last, top) != top) {
                shown.push_back(top->GetParam<std::string>(S_REWARD_ITEM_IDS));
                lastTitle = top->GetParam<std::string>(S_TITLE);
            }
            top->OnAndroidBackbutton();
            return !showing;
        }));
        return shown;
    }
    static inline std::string lastTitle;  // its text key
};
