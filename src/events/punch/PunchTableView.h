#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/CoroutineStarter.h"
#include "ui/QORVerticalTableView.h"

class PrefabPunchCell;
namespace ServerDatas {
struct GroupPunchInfo;
}

// The group of the Punch race from the fourth place on. When the player has climbed since they last looked, their row
// climbs as well.
class PunchTableView : public QORVerticalTableView {
public:
    using Group = std::vector<std::shared_ptr<ServerDatas::GroupPunchInfo>>;
    static constexpr int LEADERS = 3;  // they stand above the list

    // The whole group, the best first. The callback comes when the player's row has its place.
    void Init(const Group& list, int myRank, int prevRank, int prevScore, std::function<void()> callback);
    void StartAnimation() { parentPopupOpend = true; }  // the popup has opened
    void ChangeMyName() { Refresh(); }

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    Routine Co_UpdateCells();
    Ref<PrefabPunchCell> CreateCell(int rank);

    Group punchGroupList;
    std::shared_ptr<ServerDatas::GroupPunchInfo> myPunchInfo;
    int curRank = 0, prevRank = 0, prevScore = 0;
    bool parentPopupOpend = false, animationDone = false;
    std::function<void()> endCallBack;
    Ref<PrefabPunchCell> hidedCell;  // the player's own row, while its copy climbs
    Ref<PrefabPunchCell> _climbing;
    CoroutineStarter _update;
};
