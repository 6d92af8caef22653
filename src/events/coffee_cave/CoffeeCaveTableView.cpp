#include "events/coffee_cave/CoffeeCaveTableView.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "engine/Log.h"
#include "engine/interface/RectTransform.h"
#include "engine/interface/TouchArea.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/coffee_cave/CoffeeCaveCell.h"
#include "events/shared/RankClimb.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

COMPONENT(CoffeeCaveTableView);

static constexpr RankClimb CLIMB{.firstRank = 1, .secondsAUnit = 0.005, .shortest = 0.4, .longest = 1.2};

void CoffeeCaveTableView::Describe(Fields& field) {
    QORVerticalTableView::Describe(field);
    FIELDS(field, _scroll_collider);
}

void CoffeeCaveTableView::Init(RankCallback rankCallBack, bool skipAnimation) {
    if (_climbing) GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
    _climbing = _hidedCell = nullptr;
    _rankCallBack = std::move(rankCallBack);
    _parentPopupOpend = skipAnimation;
    _process = E_STATUS::none;

    const auto& race = EventHelper::CoffeeCave::It();
    _rankerList = race.GetSortedUsers();
    _now = {race.GetRaceRank(_rankerList), EventHelper::CoffeeCave::TotalScore()};
    SetTotalCellCount(int(_rankerList.size()));
    if (_rankerList.empty()) Log::Error("no CoffeeTable data");
    _update.Start(*this, Co_UpdateCells(_rankerList.empty() ? Standing() : Remember(_now)));
    Refresh();
}

// Points never fall, so more of them belong to an earlier race.
auto CoffeeCaveTableView::Remember(Standing now) -> Standing {
    using namespace ELOCAL_DATA_KEY;
    LocalDataManager& local = LocalDataManager::Instance();
    const Standing before{local.GetUserData<int>(COFFEE_CAVE_PREV_RANK),
                          local.GetUserData<int>(COFFEE_CAVE_PREV_SCORE)};
    local.SetUserData<int>(COFFEE_CAVE_PREV_RANK, now.rank, false);
    local.SetUserData<int>(COFFEE_CAVE_PREV_SCORE, now.points, true);
    return before.points <= now.points ? before : Standing();
}

void CoffeeCaveTableView::FixScroll() {
    QORVerticalTableView::FixScroll();
    _scroll_collider->SetEnabled(true);
}

void CoffeeCaveTableView::UnfixScroll() {
    QORVerticalTableView::UnfixScroll();
    _scroll_collider->SetEnabled(false);
}

void CoffeeCaveTableView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto row = Cast<CoffeeCaveCell>(cell);
    const bool isMine = CLIMB.RankOf(line) == _now.rank;
    row->Reset(line, _rankerList.at(size_t(line)).get(), isMine);
    row->DisableAll(!isMine || !_climbing);
    if (isMine) _hidedCell = row;
}

Ref<CoffeeCaveCell> CoffeeCaveTableView::CreateCell(int rank) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto cell = copy->GetComponent<CoffeeCaveCell>();
    cell->Reset(rank - 1, _rankerList.at(size_t(_now.rank - 1)).get(), true);
    cell->rectTransfrom().SetAnchoredPosition(GetPosition(CLIMB.LineOf(rank), 0));
    return cell;
}

Routine CoffeeCaveTableView::Co_UpdateCells(Standing before) {
    const int from = std::min(before.rank, int(_rankerList.size()));
    _climbing = CLIMB.IsClimb(from, _now.rank) ? CreateCell(from) : nullptr;
    if (_climbing) _climbing->SetPrevData(from, before.points);
    co_await RankClimb::Co_Await(CLIMB, this, _climbing, _climbing ? from : std::max(1, _now.rank),
                                 [this] { return _parentPopupOpend; });
    _process = E_STATUS::processing;
    if (_climbing) {
        co_await _climbing->Co_ChangePoint(before.points, _now.points);
        co_await RankClimb::Co_Climb(CLIMB, this, _climbing, from, _now.rank,
                                     [this](RankClimb::EMoment moment) { _climbing->OnClimb(moment, _now.rank); });
        co_await Seconds(0.6);  // until the row has shaken
        GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
        _climbing = nullptr;
        if (_hidedCell) _hidedCell->DisableAll(true);
    } else if (_hidedCell && _hidedCell->cellIndex == _now.rank - 1) {
        co_await _hidedCell->Co_ChangePoint(before.points, _now.points);
    }
    _process = E_STATUS::done;
    if (const auto tell = std::exchange(_rankCallBack, nullptr)) tell(_now.rank, before.rank, UsersToTell());
}

auto CoffeeCaveTableView::UsersToTell() const -> Users {
    Users users;
    for (const auto& member : _rankerList)
        users.push_back({member->user_id, ExtensionMethod::IntValue(member->score), member->lang, member->tz});
    return users;
}
