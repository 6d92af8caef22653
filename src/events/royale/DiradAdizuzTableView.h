#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "core/CoroutineStarter.h"
#include "ui/QORVerticalTableView.h"

class PrefabDiradAdizuzCell;
namespace ServerDatas {
struct RoyaleRaceInfo;
}

// The player's team in the lantern show, from the second place on. When the player has climbed since they last looked,
// their row climbs as well.
class DiradAdizuzTableView : public QORVerticalTableView {
public:
    using Group = std::vector<std::shared_ptr<ServerDatas::RoyaleRaceInfo>>;

    // The whole team, the best first. The callback comes once, when the player's row has its place.
    void Init(const Group& groupInfos, int myRank, int prevRank, int prevScore, std::function<void()> inCallBack);
    void StartAnimation() { _parentPopupOpend = true; }  // the popup has opened
    void ChangeMyName() { Refresh(); }
    Vector3 GetMyCellEffectPosition() const;  // from where the player's lanterns fly

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    Routine Co_UpdateCells();
    Ref<PrefabDiradAdizuzCell> CreateCell(int rank);
    Ref<PrefabDiradAdizuzCell> MyCell() const;  // null while it is out of view

    Group groupInfos;  // without the leader
    std::shared_ptr<ServerDatas::RoyaleRaceInfo> myInfo;
    int _curRank = 0, _prevRank = 0, _prevScore = 0;
    bool _parentPopupOpend = false, _animationDone = false;
    std::function<void()> _endCallBack;
    Ref<PrefabDiradAdizuzCell> _hidedCell;  // the player's own row, while its copy climbs
    Ref<PrefabDiradAdizuzCell> _climbing;
    CoroutineStarter _update;
};
