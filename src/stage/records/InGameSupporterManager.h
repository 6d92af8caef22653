#pragma once

#include <optional>
#include <vector>

#include "engine/Single.h"
#include "stage/EMissionResult.h"

// Quietly helps a player who keeps failing: new blocks then come more often in one colour. Failures and a long absence
// give the player points, and a clear takes them away. The stage's row names the colour and the points at which help
// begins; the table ingame_supporter says how often the colour comes. The setting "ingame_supporter_data" has the rest:
//
//   {"point": {"min": 0, "max": 12, "add_by_fail": 1, "loss_by_win": 10}, "target": {"price": -1, "in_day": -1},
//    "sleep_user_bonus": {"time": 24, "point": 5, "max": 35}}
class InGameSupporterManager {
public:
    static InGameSupporterManager& it() { return Single<InGameSupporterManager>(); }

    void Init();  // decides for the whole stage
    void Clear() { _ratio = -1; }
    bool SupportRequired() const { return _ratio >= 0; }

    // For a new block, while support is required. The stage's own colour may come although it is excluded.
    int GetBlockType(const std::vector<int>& excluded = {}) const;

    void UpdatePoint(EMissionResult result) const;  // counts from the next stage on
    int GetCurrentPoint() const { return _userPoint.value_or(0); }

private:
    struct Rules {
        int minPoint = 0, maxPoint = 0, addPointByFail = 1, lossPointByWin = 10;
        int priceLimit = -1;  // whoever has paid more gets no help; below 1 for no limit
        int limitDays = -1;   // in so many days; below 1 for ever
        float absenceHours = 0;
        int absencePoint = 0, absenceMaxPoint = 0;  // points for each absence, and their maximum
    };

    bool SetSystemData();
    void SetPointData();
    bool SetStageData();
    bool CheckPUTarget() const;
    int GetSupportRatio() const;

    Rules _rules;
    std::optional<int> _userPoint;  // none while the setting is missing
    int _targetBlockType = 0, _minFailCount = 0;
    int _ratio = -1;                             // percent of new blocks; -1 for no help
    std::vector<int> _modifiedPossibleTypeList;  // the other colours
};
