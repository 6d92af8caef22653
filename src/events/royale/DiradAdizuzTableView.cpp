#include "events/royale/DiradAdizuzTableView.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "engine/Log.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "events/royale/DiradAdizuz.h"
#include "events/royale/PrefabDiradAdizuzCell.h"
#include "events/shared/RankClimb.h"

COMPONENT(DiradAdizuzTableView);

static constexpr RankClimb CLIMB{
    .firstRank = 2, .secondsAPlace = 0.3, .longest = 1.5, .pause = 0, .rowsToLeaders = 3, .liftToLeaders = 0.25};

void DiradAdizuzTableView::Init(const Group& team, int myRank, int prevRank, int prevScore,
                                std::function<void()> inCallBack) {
    if (_climbing) GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
    _climbing = _hidedCell = nullptr;
    _curRank = myRank;
    _prevRank = std::min(prevRank, int(team.size()));
    _prevScore = prevScore;
    _endCallBack = std::move(inCallBack);
    _parentPopupOpend = _animationDone = false;

    myInfo = myRank > 0 ? team.at(size_t(myRank - 1)) : EventHelper::DiradAdizuz::It().Entry();
    if (myRank == 0) Log::Info("[Royale] 그룹내에 자기 자신이 포함되어 있지 않음!!");
    groupInfos.assign(team.begin() + (team.empty() ? 0 : 1), team.end());
    SetTotalCellCount(int(groupInfos.size()));
    _update.Start(*this, Co_UpdateCells());
    Refresh();
}

void DiradAdizuzTableView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto row = Cast<PrefabDiradAdizuzCell>(cell);
    const int rank = CLIMB.RankOf(line);
    const bool isMine = rank == _curRank, isAway = isMine && !_animationDone && _climbing;
    row->Reset(rank, groupInfos.at(size_t(line)).get(), isMine);
    row->DisableAll(!isAway);
    if (isAway) _hidedCell = row;
}

Ref<PrefabDiradAdizuzCell> DiradAdizuzTableView::CreateCell(int rank) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto cell = copy->GetComponent<PrefabDiradAdizuzCell>();
    cell->Reset(rank, myInfo.get(), true);
    cell->rectTransfrom().SetAnchoredPosition(GetPosition(CLIMB.LineOf(rank), 0));
    return cell;
}

Ref<PrefabDiradAdizuzCell> DiradAdizuzTableView::MyCell() const {
    for (const auto& [line, cells] : _enabledCellDic)
        for (const auto& cell : cells)
            if (const auto row = Cast<PrefabDiradAdizuzCell>(cell); row && row->IsMine) return row;
    return nullptr;
}

Vector3 DiradAdizuzTableView::GetMyCellEffectPosition() const {
    const auto mine = MyCell();
    return mine ? mine->GetEffectPosition() : transform->Position();
}

Routine DiradAdizuzTableView::Co_UpdateCells() {
    const int score = myInfo ? ExtensionMethod::IntValue(myInfo->cnt) : 0;
    _climbing = CLIMB.IsClimb(_prevRank, _curRank) ? CreateCell(_prevRank) : nullptr;
    if (_climbing) _climbing->SetPrevData(_prevRank, _prevScore);
    co_await RankClimb::Co_Await(CLIMB, this, _climbing, _climbing ? _prevRank : _curRank,
                                 [this] { return _parentPopupOpend; });
    if (_climbing) {
        co_await _climbing->Co_ChangePoint(_prevScore, score);
        co_await RankClimb::Co_Climb(CLIMB, this, _climbing, _prevRank, _curRank,
                                     [this](RankClimb::EMoment moment) { _climbing->OnClimb(moment); });
        if (_curRank > 1) co_await RankClimb::Co_ChangeRank(_climbing->TXT_rank, _prevRank, _curRank);
        GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
        _climbing = nullptr;
    } else if (const auto mine = MyCell(); mine && _prevScore != score) {
        co_await mine->Co_ChangePoint(_prevScore, score);
    }
    if (_hidedCell) _hidedCell->DisableAll(true);
    _animationDone = true;
    Refresh();
    if (const auto done = std::exchange(_endCallBack, nullptr)) done();
}
