#include "events/high_level/HighLevelTableView.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/PrefabHighLevelRankerCell.h"
#include "events/shared/races/RankClimb.h"

COMPONENT(HighLevelTableView);

// The server sends a part of the ranking, or two. So it is the lines that count here, from 1.
static constexpr RankClimb RANKING_CLIMB{.secondsAPlace = 0.4, .longest = 2.4, .pause = 0.5, .rowsAbove = 2};

static int RankIn(const std::shared_ptr<ServerDatas::Ranking>& ranker) {
    return ExtensionMethod::IntValue(ranker->rank);
}

void HighLevelTableView::Init(int prevRank, int inCurrentRank, int prevPoint, std::function<void()> endCallBack) {
    End();
    _endCallBack = std::move(endCallBack);
    const ServerModel& model = ServerModel::Instance();
    _ranking = model.ranking_list;
    std::ranges::stable_sort(_ranking, {}, RankIn);
    if (const auto mine = EventHelper::HighLevel::MyRanking(); _ranking.empty() && mine) _ranking = {mine};
    SetTotalCellCount(int(_ranking.size()));

    const auto mine = std::ranges::find(_ranking, model.user_id(), &ServerDatas::Ranking::user_id);
    if (mine == _ranking.end() || inCurrentRank < 0) {
        _myIndex = -1;
        End();
        return Refresh();
    }
    _myPrevRank = prevRank;
    _myPrevPoint = prevPoint;
    const auto before = std::ranges::find(_ranking, prevRank, RankIn);
    _myIndex = int(mine - _ranking.begin());
    _myPrevIndex = before == _ranking.end() ? _myIndex : int(before - _ranking.begin());
    _parentPopupOpend = false;
    _update.Start(*this, Co_UpdateCells());
    Refresh();
}

void HighLevelTableView::ResetCell(int majorIndex, int, Ref<QORBaseTableViewCell>& cell) {
    const auto row = Cast<PrefabHighLevelRankerCell>(cell);
    const bool isMine = majorIndex == _myIndex, isAway = isMine && _climbing;
    row->Reset(*_ranking.at(size_t(majorIndex)), isMine);
    row->DisableAll(!isAway);
    if (isAway) _hidedCell = row;
}

Ref<PrefabHighLevelRankerCell> HighLevelTableView::CreateCell(int inIndex) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto cell = copy->GetComponent<PrefabHighLevelRankerCell>();
    cell->Reset(*_ranking.at(size_t(_myIndex)), true);
    cell->rectTransfrom().SetAnchoredPosition(GetPosition(inIndex, 0));
    return cell;
}

Routine HighLevelTableView::Co_UpdateCells() {
    using EMoment = RankClimb::EMoment;
    const int from = _myPrevIndex + 1, to = _myIndex + 1;
    _climbing = RANKING_CLIMB.IsClimb(from, to) ? CreateCell(_myPrevIndex) : nullptr;
    if (_climbing) _climbing->SetPrevData(_myPrevRank, _myPrevPoint);
    co_await RankClimb::Co_Await(RANKING_CLIMB, this, _climbing, _climbing ? from : to,
                                 [this] { return _parentPopupOpend; });
    if (_climbing) {
        co_await _climbing->Co_ChangePoint();
        co_await RankClimb::Co_Climb(RANKING_CLIMB, this, _climbing, from, to, [this](EMoment moment) {
            if (moment == EMoment::LIFTS) _climbing->Glow(1, 0.6);
            if (moment == EMoment::LANDS) _climbing->Land();
        });
        if (_ranking.size() > SHOW_CELL_COUNT) _ranking.resize(SHOW_CELL_COUNT);
        SetTotalCellCount(int(_ranking.size()));
        co_await _climbing->Co_ChangeRank();
    }
    End();
    Refresh();
}

void HighLevelTableView::End() {
    if (const auto copy = std::exchange(_climbing, nullptr)) GameObject::Destroy(Ref<GameObject>(copy->gameObject));
    if (const auto row = std::exchange(_hidedCell, nullptr)) row->DisableAll(true);
    if (const auto done = std::exchange(_endCallBack, nullptr)) done();
}
