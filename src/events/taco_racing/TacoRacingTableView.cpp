#include "events/taco_racing/TacoRacingTableView.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "engine/files/Preferences.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "events/shared/RankClimb.h"
#include "events/taco_racing/PrefabTacoRacingCell.h"
#include "events/taco_racing/TacoRacing.h"
#include "storage/ELOCAL_DATA_KEY.h"

COMPONENT(TacoRacingTableView);

static constexpr RankClimb CLIMB{.firstRank = 1, .secondsAPlace = 0.6, .longest = 2.4, .pause = 0.25};

void TacoRacingTableView::Init(RankCallback rankCallBack) {
    if (_MyCell) GameObject::Destroy(Ref<GameObject>(_MyCell->gameObject));
    _MyCell = nullptr;
    _rankCallBack = std::move(rankCallBack);
    _animating = false;

    std::tie(_now.rank, _rankerList) = EventHelper::TacoRacing::It().GetSortedUsers();
    _now.tacos = _now.rank == 0 ? 0 : ExtensionMethod::IntValue(_rankerList[size_t(_now.rank - 1)]->taco_cnt());
    SetTotalCellCount(int(_rankerList.size()));
    _update.Start(*this, TacoRaceUpdateCells(_now.rank == 0 ? Standing() : Remember(_now)));
    Refresh();
}

auto TacoRacingTableView::Remember(Standing now) -> Standing {
    using namespace ELOCAL_DATA_KEY;
    const Standing before{Preferences::GetInt(TACO_RACING_PREV_RANK), Preferences::GetInt(TACO_RACING_PREV_TACO_CNT)};
    Preferences::SetInt(TACO_RACING_PREV_RANK, now.rank);
    Preferences::SetInt(TACO_RACING_PREV_TACO_CNT, now.tacos);
    return before;
}

void TacoRacingTableView::ChangeMyName() {
    if (_MyCell) _MyCell->ChangeMyName();
}

void TacoRacingTableView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto row = Cast<PrefabTacoRacingCell>(cell);
    const bool isMine = CLIMB.RankOf(line) == _now.rank;
    row->Reset(line, _rankerList.at(size_t(line)).get(), isMine);
    row->DisableAll(!isMine);
}

Ref<PrefabTacoRacingCell> TacoRacingTableView::CreateCell(int rank) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto cell = copy->GetComponent<PrefabTacoRacingCell>();
    cell->Reset(rank - 1, _rankerList.at(size_t(_now.rank - 1)).get(), true);
    cell->rectTransfrom().SetAnchoredPosition(GetPosition(CLIMB.LineOf(rank), 0));
    return cell;
}

Routine TacoRacingTableView::TacoRaceUpdateCells(Standing before) {
    if (_now.rank > 0) {
        const bool isClimb = CLIMB.IsClimb(before.rank, _now.rank) && before.rank <= int(_rankerList.size());
        const int from = isClimb ? before.rank : _now.rank;
        _MyCell = CreateCell(from);
        _MyCell->SetPrevData(from, std::min(before.tacos, _now.tacos));
        co_await RankClimb::Co_Await(CLIMB, this, _MyCell, from, [this] { return _animating; });
        co_await _MyCell->Co_ChangePoint(before.tacos, _now.tacos);
        if (isClimb)
            co_await RankClimb::Co_Climb(CLIMB, this, _MyCell, from, _now.rank,
                                         [this](RankClimb::EMoment moment) { _MyCell->OnClimb(moment, _now.rank); });
        before.rank = from;
    }
    if (const auto tell = std::exchange(_rankCallBack, nullptr)) tell(_now.rank, before.rank);
}
