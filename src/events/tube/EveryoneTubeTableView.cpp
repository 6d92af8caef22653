#include "events/tube/EveryoneTubeTableView.h"

#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "events/shared/RankClimb.h"
#include "events/tube/EveryoneTube.h"
#include "events/tube/PrefabEveryoneTubeCell.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

COMPONENT(EveryoneTubeTableView);

static constexpr RankClimb CLIMB{.secondsAUnit = 0.005, .shortest = 0.3, .longest = 1.6, .pause = 0};

void EveryoneTubeTableView::Init(std::function<void()> endCallBack) {
    using namespace ELOCAL_DATA_KEY;
    _animationDone = false;
    _endCallBack = std::move(endCallBack);
    _process = E_STATUS::none;
    _rankerList = EventHelper::EveryoneTube::GetSortedUsers();
    if (_rankerList.empty()) {
        Log::Error("no Tube data");
        return End();
    }
    _curRank = EventHelper::EveryoneTube::GetRaceRank(_rankerList);
    LocalDataManager& device = LocalDataManager::Instance();
    _prevRank = device.GetUserData<int>(TUBE_PREV_RANK);
    _prevPoint = device.GetUserData<int>(TUBE_PREV_LIKE_CNT);
    device.SetUserData<int>(TUBE_PREV_RANK, _curRank, false);
    const auto& entry = ServerModel::Instance().tube_info;
    device.SetUserData<int>(TUBE_PREV_LIKE_CNT, entry ? ExtensionMethod::IntValue(entry->cnt) : 0, true);
    SetTotalCellCount(int(_rankerList.size()));
    _update.Start(*this, Co_UpdateCells());
    Refresh();
}

void EveryoneTubeTableView::End() {
    _animationDone = true;
    if (const auto tell = std::exchange(_endCallBack, nullptr)) tell();
}

void EveryoneTubeTableView::ResetCell(int majorIndex, int minorIndex, Ref<QORBaseTableViewCell>& cell) {
    const int index = minorIndex + majorIndex * _cellCountPerLine;
    if (index >= int(_rankerList.size())) return;
    const auto row = Cast<PrefabEveryoneTubeCell>(cell);
    const bool isMine = index == _curRank - 1;
    row->Reset(index, *_rankerList[std::size_t(index)], isMine);
    const bool isAway = isMine && !_animationDone && CLIMB.IsClimb(_prevRank, _curRank);
    row->DisableAll(!isAway);
    if (isAway) _hidedCell = row;
}

Ref<PrefabEveryoneTubeCell> EveryoneTubeTableView::CreateCell(int rank, const ServerDatas::TubeInfo& inData,
                                                              bool isMine) {
    const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
    copy->name = "NewMyCell";
    copy->SetActive(true);
    const auto cell = copy->GetComponent<PrefabEveryoneTubeCell>();
    cell->Reset(rank - 1, inData, isMine);
    cell->rectTransfrom().SetAnchoredPosition(GetPosition(CLIMB.LineOf(rank), 0));
    return cell;
}

Routine EveryoneTubeTableView::Co_UpdateCells() {
    Ref<PrefabEveryoneTubeCell> climbing;
    if (CLIMB.IsClimb(_prevRank, _curRank)) {
        climbing = CreateCell(_prevRank, *_rankerList[std::size_t(_curRank - 1)], true);
        climbing->SetPrevData(_prevRank, _prevPoint);
    }
    const int from = climbing ? _prevRank : _curRank;
    co_await RankClimb::Co_Await(CLIMB, this, climbing, from, [this] { return _parentPopupOpend; });
    if (climbing) {
        _process = E_STATUS::processing;
        co_await climbing->Co_ChangePoint();
        co_await RankClimb::Co_Climb(CLIMB, this, climbing, _prevRank, _curRank,
                                     [&](RankClimb::EMoment moment) { climbing->OnClimb(moment, _curRank); });
        co_await Seconds(0.6);  // it shakes
        GameObject::Destroy(Ref<GameObject>(climbing->gameObject));
    }
    if (_hidedCell) _hidedCell->DisableAll(true);
    _animationDone = true;
    _process = E_STATUS::done;
    Refresh();
    co_await Seconds(0.6);
    Time::scale = 1;
    End();
}
