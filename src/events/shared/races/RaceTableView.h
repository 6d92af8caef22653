#pragma once

#include <functional>

#include "core/routines/CoroutineStarter.h"
#include "events/shared/races/GroupRanking.h"
#include "events/shared/races/RankClimb.h"
#include "ui/QORVerticalTableView.h"

class RaceRow;

// The group of a race, without those who stand above the list. When the player has climbed since they last looked, a
// copy of their row climbs, and the row itself stays hidden until it has arrived. The rows are RaceRows.
//
//   class RegattaTable : public RaceTableView {
//   public:
//       RegattaTable() : RaceTableView({.firstRank = 4, .secondsAPlace = 0.3}) {}
//   };
class RaceTableView : public QORVerticalTableView {
public:
    enum class E_STATUS { none, processing, done };

    // Shows the whole group, the best first. The callback comes once, when the player's row has its place.
    void Init(const EventHelper::GroupRanking& group, EventHelper::Standing before, std::function<void()> onArrived);
    void StartAnimation() { _isPopupOpen = true; }  // until then the row waits where it was
    E_STATUS Status() const { return _status; }     // processing while the row climbs or counts
    void ChangeMyName() { Refresh(); }
    Ref<RaceRow> MyRow() const;  // null while it is out of view

protected:
    explicit RaceTableView(RankClimb climb) : _climb(climb) {}
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    Routine Co_UpdateCells();
    Ref<RaceRow> CreateCopy(int rank);
    const ServerDatas::GroupMember* At(int rank) const { return _group.at(size_t(rank - 1)).get(); }

    const RankClimb _climb;
    EventHelper::GroupRanking _group;
    EventHelper::Standing _before, _now;
    bool _isPopupOpen = false;
    E_STATUS _status = E_STATUS::none;
    std::function<void()> _onArrived;
    Ref<RaceRow> _climbing;  // the copy; null when the player hasn't climbed
    CoroutineStarter _update;
};
