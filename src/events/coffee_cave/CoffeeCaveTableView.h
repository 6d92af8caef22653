#pragma once

#include <functional>
#include <vector>

#include "core/CoroutineStarter.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "ui/QORVerticalTableView.h"

class CoffeeCaveCell;
class TouchArea;

// The whole group of the coffee race. The player's points count up from what they last saw, and if they have climbed,
// so does their row.
class CoffeeCaveTableView : public QORVerticalTableView {
public:
    enum class E_STATUS { none, processing, done };
    using Users = std::vector<EventHelper::PushUserData>;
    using RankCallback = std::function<void(int rank, int prevRank, const Users& users)>;

    // The callback comes once, when the player's row has its place; with 0 when they aren't in the group. With
    // skipAnimation the row doesn't wait for StartAnimation.
    void Init(RankCallback rankCallBack, bool skipAnimation);
    void StartAnimation() { _parentPopupOpend = true; }  // the popup has opened
    E_STATUS Status() const { return _process; }
    void ChangeMyName() { Refresh(); }

    void FixScroll() override;  // also keeps the player's hands off
    void UnfixScroll() override;
    void Describe(Fields& field) override;

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    struct Standing {
        int rank = 0, points = 0;
    };
    static Standing Remember(Standing now);  // gives what was remembered before
    Ref<CoffeeCaveCell> CreateCell(int rank);
    Routine Co_UpdateCells(Standing before);
    Users UsersToTell() const;

    Ref<TouchArea> _scroll_collider;

    EventHelper::CoffeeCave::Members _rankerList;
    Standing _now;
    bool _parentPopupOpend = false;
    E_STATUS _process = E_STATUS::none;
    RankCallback _rankCallBack;
    Ref<CoffeeCaveCell> _climbing;   // a copy of the player's row on its way; null when they haven't climbed
    Ref<CoffeeCaveCell> _hidedCell;  // the row itself, hidden meanwhile
    CoroutineStarter _update;
};
