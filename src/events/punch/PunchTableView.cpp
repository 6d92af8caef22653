#include "events/punch/PunchTableView.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/PunchInfo.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "events/punch/PrefabPunchCell.h"
#include "events/shared/RankClimb.h"

COMPONENT(PunchTableView);

static constexpr RankClimb CLIMB{.firstRank = PunchTableView::LEADERS + 1, .secondsAPlace = 0.3, .longest = 1.5};

void PunchTableView::Init(const Group& list, int myRank, int prevRank, int prevScore, std::function<void()> callback) {
    if (_climbing) GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
    curRank = myRank;
    this->prevRank = prevRank;
    this->prevScore = prevScore;
    endCallBack = std::move(callback);
    parentPopupOpend = animationDone = false;

    myPunchInfo = myRank > 0 ? list.at(size_t(myRank - 1)) : nullptr;
    punchGroupList.assign(list.begin() + std::min<long>(LEADERS, long(list.size())), list.end());
    SetTotalCellCount(int(punchGroupList.size()));
    _update.Start(*this, Co_UpdateCells());
    Refresh();
}

void PunchTableView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto row = Cast<PrefabPunchCell>(cell);
    const int rank = CLIMB.RankOf(line);
    const bool isMine = rank == curRank, isAway = isMine && !animationDone && _climbing;
    row->Reset(rank, punchGroupList.at(size_t(line)).get(), isMine);
    row->DisableAll(!isAway);
    if (isAway) hidedCell = row;
}

Ref<PrefabPunchCell> PunchTableView::CreateCell(int rank) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto cell = copy->GetComponent<PrefabPunchCell>();
    cell->Reset(rank, myPunchInfo.get(), true);
    cell->rectTransfrom().SetAnchoredPosition(GetPosition(CLIMB.LineOf(rank), 0));
    return cell;
}

Routine PunchTableView::Co_UpdateCells() {
    _climbing = CLIMB.IsClimb(prevRank, curRank) ? CreateCell(prevRank) : nullptr;
    if (_climbing) _climbing->SetPrevData(prevRank, prevScore);
    co_await RankClimb::Co_Await(CLIMB, this, _climbing, _climbing ? prevRank : curRank,
                                 [this] { return parentPopupOpend; });
    if (_climbing) {
        co_await _climbing->Co_ChangePoint(prevScore, ExtensionMethod::IntValue(myPunchInfo->score));
        co_await RankClimb::Co_Climb(CLIMB, this, _climbing, prevRank, curRank);
        if (curRank > LEADERS) co_await RankClimb::Co_ChangeRank(_climbing->TXT_rank, prevRank, curRank);
        GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
        _climbing = nullptr;
    }
    if (hidedCell) hidedCell->DisableAll(true);
    animationDone = true;
    Refresh();
    if (const auto done = std::exchange(endCallBack, nullptr)) done();
}
