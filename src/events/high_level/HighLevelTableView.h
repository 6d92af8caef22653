#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/routines/CoroutineStarter.h"
#include "ui/QORVerticalTableView.h"

class PrefabHighLevelRankerCell;
namespace ServerDatas {
struct Ranking;
}

// This season's ranking around the player. When they have climbed since they last looked, their row climbs as well.
class HighLevelTableView : public QORVerticalTableView {
public:
    // Shows what the server has sent last. The callback comes when the player's row has its place.
    void Init(int prevRank, int inCurrentRank, int prevPoint, std::function<void()> endCallBack);
    void StartAnimation() { _parentPopupOpend = true; }  // the popup has opened
    void ChangeMyName() { Refresh(); }

protected:
    void ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) override;
    void OnDisable() override { End(); }  // the player has turned to the other tab

private:
    static constexpr int SHOW_CELL_COUNT = 19;  // after a climb, without those who were left behind

    Routine Co_UpdateCells();
    Ref<PrefabHighLevelRankerCell> CreateCell(int inIndex);
    void End();

    std::vector<std::shared_ptr<ServerDatas::Ranking>> _ranking;  // the best first
    int _myIndex = 0, _myPrevIndex = 0;
    int _myPrevRank = 0, _myPrevPoint = 0;
    bool _parentPopupOpend = false;
    std::function<void()> _endCallBack;
    Ref<PrefabHighLevelRankerCell> _hidedCell;  // the player's own row, while its copy climbs
    Ref<PrefabHighLevelRankerCell> _climbing;
    CoroutineStarter _update;
};
