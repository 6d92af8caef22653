#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/CoroutineStarter.h"
#include "ui/QORVerticalTableView.h"

class PrefabEveryoneTubeCell;
namespace ServerDatas {
struct TubeInfo;
}

// The player's group in the tube race. When they have climbed since they last looked, their row counts its new likes
// and climbs as well.
class EveryoneTubeTableView : public QORVerticalTableView {
public:
    enum class E_STATUS { none, processing, done };

    void Init(std::function<void()> endCallBack);        // the callback comes when the player's row has its place
    void StartAnimation() { _parentPopupOpend = true; }  // the popup has opened
    void ChangeMyName() { Refresh(); }

    E_STATUS _process = E_STATUS::none;

protected:
    void ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) override;

private:
    Ref<PrefabEveryoneTubeCell> CreateCell(int rank, const ServerDatas::TubeInfo& inData, bool isMine);
    Routine Co_UpdateCells();
    void End();

    std::vector<std::shared_ptr<ServerDatas::TubeInfo>> _rankerList;
    int _curRank = 0, _prevRank = 0, _prevPoint = 0;
    bool _animationDone = false, _parentPopupOpend = false;
    std::function<void()> _endCallBack;
    Ref<PrefabEveryoneTubeCell> _hidedCell;  // the player's row, while its copy climbs
    CoroutineStarter _update;
};
