#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/CoroutineStarter.h"
#include "ui/QORVerticalTableView.h"

class PrefabTacoRacingCell;
namespace ServerDatas {
struct GroupRaceInfo;
}

// The whole group of the taco race. The player's tacos count up from what they last saw, and if they have climbed, so
// does their row.
class TacoRacingTableView : public QORVerticalTableView {
public:
    using RankCallback = std::function<void(int rank, int prevRank)>;  // 0 when the player isn't in the group

    void Init(RankCallback rankCallBack);         // it comes once, when the player's row has its place
    void StartAnimation() { _animating = true; }  // the shutter is up
    void ChangeMyName();

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    struct Standing {
        int rank = 0, tacos = 0;
    };
    static Standing Remember(Standing now);  // gives what was remembered before
    Routine TacoRaceUpdateCells(Standing before);
    Ref<PrefabTacoRacingCell> CreateCell(int rank);

    std::vector<std::shared_ptr<ServerDatas::GroupRaceInfo>> _rankerList;
    Standing _now;
    bool _animating = false;
    RankCallback _rankCallBack;
    Ref<PrefabTacoRacingCell> _MyCell;  // lies over the player's place in the list, where it has landed
    CoroutineStarter _update;
};
