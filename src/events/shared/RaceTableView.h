#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "core/CoroutineStarter.h"
#include "engine/interface/RectTransform.h"
#include "events/shared/RankClimb.h"
#include "ui/QORVerticalTableView.h"

// The group of a race from the fourth place on. When the player has climbed since they last looked, their row climbs as
// well. Cell is the class of a row, Member a player's record.
template <class Cell, class Member> class RaceTableView : public QORVerticalTableView {
public:
    using Group = std::vector<std::shared_ptr<Member>>;
    static constexpr int LEADERS = 3;  // they stand above the list

    // The whole group, the best first. The callback comes when the player's row has its place.
    void Init(const Group& list, int myRank, int prevRank, int prevPoints, std::function<void()> callback) {
        if (_climbing) GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
        _rank = myRank;
        _prevRank = prevRank;
        _prevPoints = prevPoints;
        _callback = std::move(callback);
        _isPopupOpen = _hasArrived = false;

        _me = myRank > 0 ? list.at(size_t(myRank - 1)) : nullptr;
        _group.assign(list.begin() + std::min<long>(LEADERS, long(list.size())), list.end());
        SetTotalCellCount(int(_group.size()));
        _update.Start(*this, Co_UpdateCells());
        Refresh();
    }
    void StartAnimation() { _isPopupOpen = true; }
    void ChangeMyName() { Refresh(); }

protected:
    virtual int PointsOf(const Member& member) const = 0;
    virtual void OnClimb(Cell& /*row*/, RankClimb::EMoment) {}

    void ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) override {
        const auto row = Cast<Cell>(cell);
        const int rank = CLIMB.RankOf(line);
        const bool isMine = rank == _rank, isAway = isMine && !_hasArrived && _climbing;
        row->Reset(rank, _group.at(size_t(line)).get(), isMine);
        row->DisableAll(!isAway);
        if (isAway) _hidden = row;
    }

private:
    static constexpr RankClimb CLIMB{.firstRank = LEADERS + 1, .secondsAPlace = 0.3, .longest = 1.5};

    Ref<Cell> CreateCell(int rank) {
        const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
        copy->name = "NewMyCell";
        copy->SetActive(true);
        const auto cell = copy->template GetComponent<Cell>();
        cell->Reset(rank, _me.get(), true);
        cell->rectTransfrom().SetAnchoredPosition(GetPosition(CLIMB.LineOf(rank), 0));
        return cell;
    }

    Routine Co_UpdateCells() {
        _climbing = CLIMB.IsClimb(_prevRank, _rank) ? CreateCell(_prevRank) : nullptr;
        if (_climbing) _climbing->SetPrevData(_prevRank, _prevPoints);
        co_await RankClimb::Co_Await(CLIMB, this, _climbing, _climbing ? _prevRank : _rank,
                                     [this] { return _isPopupOpen; });
        if (_climbing) {
            co_await _climbing->Co_ChangePoint(_prevPoints, PointsOf(*_me));
            const auto tell = [this, row = _climbing](RankClimb::EMoment moment) { OnClimb(*row, moment); };
            co_await RankClimb::Co_Climb(CLIMB, this, _climbing, _prevRank, _rank, tell);
            if (_rank > LEADERS) co_await RankClimb::Co_ChangeRank(_climbing->TXT_rank, _prevRank, _rank);
            GameObject::Destroy(Ref<GameObject>(_climbing->gameObject));
            _climbing = nullptr;
        }
        if (_hidden) _hidden->DisableAll(true);
        _hasArrived = true;
        Refresh();
        if (const auto done = std::exchange(_callback, nullptr)) done();
    }

    Group _group;  // below the leaders
    std::shared_ptr<Member> _me;
    int _rank = 0, _prevRank = 0, _prevPoints = 0;
    bool _isPopupOpen = false, _hasArrived = false;
    std::function<void()> _callback;
    Ref<Cell> _hidden;  // the player's own row, while its copy climbs
    Ref<Cell> _climbing;
    CoroutineStarter _update;
};
