#include "events/shared/races/RaceTableView.h"

#include <algorithm>
#include <utility>

#include "engine/interface/RectTransform.h"
#include "events/shared/races/RaceRow.h"

void RaceTableView::Init(const EventHelper::GroupRanking& group, EventHelper::Standing before,
                         std::function<void()> onArrived) {
    if (_climbing) GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
    _climbing = nullptr;
    _group = group;
    _now.rank = EventHelper::RankOfPlayer(group);
    _now.points = _now.rank > 0 ? At(_now.rank)->Points() : 0;
    _before = {before.rank, std::min(before.points, _now.points)};
    _onArrived = std::move(onArrived);
    _isPopupOpen = false;
    _status = E_STATUS::none;
    SetTotalCellCount(std::max(0, int(group.size()) + 1 - _climb.firstRank));
    _update.Start(*this, Co_UpdateCells());
    Refresh();
}

void RaceTableView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto row = Cast<RaceRow>(cell);
    const int rank = _climb.RankOf(line);
    const bool isMine = rank == _now.rank;
    row->Reset(rank, At(rank), isMine);
    row->DisableAll(!isMine || !_climbing);
    if (isMine && _status == E_STATUS::none && row->CountsInPlace()) row->SetPrevData(rank, _before.points);
}

Ref<RaceRow> RaceTableView::MyRow() const {
    for (const auto& [line, cells] : _enabledCellDic)
        for (const auto& cell : cells)
            if (const auto row = Cast<RaceRow>(cell); row && row->IsMine) return row;
    return nullptr;
}

Ref<RaceRow> RaceTableView::CreateCopy(int rank) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto row = copy->GetComponent<RaceRow>();
    row->Reset(rank, At(_now.rank), true);
    row->rectTransfrom().SetAnchoredPosition(GetPosition(_climb.LineOf(rank), 0));
    return row;
}

Routine RaceTableView::Co_UpdateCells() {
    // A place beyond the end was that of a larger group.
    const bool hasClimbed = _climb.IsClimb(_before.rank, _now.rank) && _before.rank <= int(_group.size());
    if (hasClimbed) {
        _climbing = CreateCopy(_before.rank);
        _climbing->SetPrevData(_before.rank, _before.points);
    }
    co_await RankClimb::Co_Await(_climb, this, _climbing, hasClimbed ? _before.rank : _now.rank,
                                 [this] { return _isPopupOpen; });
    _status = E_STATUS::processing;
    if (hasClimbed) {
        co_await _climbing->Co_ChangePoint(_before.points, _now.points);
        co_await RankClimb::Co_Climb(_climb, this, _climbing, _before.rank, _now.rank,
                                     [this](RankClimb::EMoment moment) { _climbing->OnClimb(moment, _now.rank); });
        if (_now.rank >= _climb.firstRank) co_await _climbing->Co_ChangeRank(_before.rank, _now.rank);
        GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
        _climbing = nullptr;
    } else if (const auto row = MyRow(); row && row->CountsInPlace()) {
        co_await row->Co_ChangePoint(_before.points, _now.points);
    }
    _status = E_STATUS::done;
    Refresh();
    if (const auto tell = std::exchange(_onArrived, nullptr)) tell();
}
