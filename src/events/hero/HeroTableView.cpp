#include "events/hero/HeroTableView.h"

#include <algorithm>
#include <utility>

#include "data/model/ServerModel.h"
#include "data/model/records/races/HeroInfo.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "events/hero/PrefabHeroCell.h"
#include "events/shared/RankClimb.h"

COMPONENT(HeroTableView);

static constexpr RankClimb CLIMB{.firstRank = HeroTableView::LEADERS + 1, .secondsAPlace = 0.3, .longest = 1.5};

void HeroTableView::Init(const Group& list, int myRank, int prevRank, int prevClearCount,
                         std::function<void()> callback) {
    if (_climbing) GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
    curRank = myRank;
    this->prevRank = prevRank;
    this->prevClearCount = prevClearCount;
    endCallBack = std::move(callback);
    parentPopupOpend = animationDone = false;

    myHeroInfo = myRank > 0 ? list.at(size_t(myRank - 1)) : nullptr;
    heroGroupList.assign(list.begin() + std::min<long>(LEADERS, long(list.size())), list.end());
    SetTotalCellCount(int(heroGroupList.size()));
    _update.Start(*this, Co_UpdateCells());
    Refresh();
}

void HeroTableView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto row = Cast<PrefabHeroCell>(cell);
    const int rank = CLIMB.RankOf(line);
    const bool isMine = rank == curRank, isAway = isMine && !animationDone && _climbing;
    row->Reset(rank, heroGroupList.at(size_t(line)).get(), isMine);
    row->DisableAll(!isAway);
    if (isAway) hidedCell = row;
}

Ref<PrefabHeroCell> HeroTableView::CreateCell(int rank) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto cell = copy->GetComponent<PrefabHeroCell>();
    cell->Reset(rank, myHeroInfo.get(), true);
    cell->rectTransfrom().SetAnchoredPosition(GetPosition(CLIMB.LineOf(rank), 0));
    return cell;
}

Routine HeroTableView::Co_UpdateCells() {
    _climbing = CLIMB.IsClimb(prevRank, curRank) ? CreateCell(prevRank) : nullptr;
    if (_climbing) _climbing->SetPrevData(prevRank, prevClearCount);
    co_await RankClimb::Co_Await(CLIMB, this, _climbing, _climbing ? prevRank : curRank,
                                 [this] { return parentPopupOpend; });
    if (_climbing) {
        co_await _climbing->Co_ChangePoint(prevClearCount, myHeroInfo->ClearCount());
        const auto shine = [row = _climbing](RankClimb::EMoment moment) {
            row->TurnOnLight(moment != RankClimb::EMoment::LANDS);
        };
        co_await RankClimb::Co_Climb(CLIMB, this, _climbing, prevRank, curRank, shine);
        if (curRank > LEADERS) co_await RankClimb::Co_ChangeRank(_climbing->TXT_rank, prevRank, curRank);
        GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
        _climbing = nullptr;
    }
    if (hidedCell) hidedCell->DisableAll(true);
    animationDone = true;
    Refresh();
    if (const auto done = std::exchange(endCallBack, nullptr)) done();
}
