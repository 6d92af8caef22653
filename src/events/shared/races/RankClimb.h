#pragma once

#include <functional>

#include "engine/objects/Routine.h"

class Label;
class QORBaseTableViewCell;
class QORVerticalTableView;

// The climb of the player's row in a ranking: the row lifts off, travels to its new place while the list scrolls
// beneath it, lands and shakes. Lists whose best players stand above them let it leave upwards. Rankings differ in
// numbers only:
//
//   static constexpr RankClimb CLIMB{.firstRank = 4, .secondsAPlace = 0.3, .longest = 1.5};
//
// The row that climbs is a copy of the player's, which shows the rank and score that they had before; the real one
// stays hidden until the end.
//
//   Routine RegattaTable::Co_UpdateCells() {
//       const Ref<RegattaCell> mine = CLIMB.IsClimb(_prevRank, _curRank) ? CreateCell(_prevRank) : nullptr;
//       co_await RankClimb::Co_Await(CLIMB, this, mine, mine ? _prevRank : _curRank, [this] { return _isOpened; });
//       if (mine) {
//           co_await mine->Co_ChangePoint(_prevScore, _score);
//           co_await RankClimb::Co_Climb(CLIMB, this, mine, _prevRank, _curRank);
//           co_await RankClimb::Co_ChangeRank(mine->TXT_rank, _prevRank, _curRank);
//           GameObject::Destroy(mine->gameObject);
//       }
//       ...                                             // show the real row, Refresh(), and tell the popup
struct RankClimb {
    int firstRank = 1;         // of the list's first row
    double secondsAPlace = 0;  // the journey takes so long for each place,
    double secondsAUnit = 0;   // or for each unit that the list scrolls,
    double shortest = 0, longest = 1.5;
    double pause = 0.3;          // between the opening of the popup and the climb
    int rowsToLeaders = 6;       // how far above the list a row vanishes that joins the leaders
    double liftToLeaders = 0.1;  // seconds
    bool soundsToLeaders = false;
    int rowsAbove = 1;  // that stay in view above the player's, where the list stops

    bool IsClimb(int from, int to) const { return from >= firstRank && to >= 1 && to < from; }
    int RankOf(int line) const { return line + firstRank; }
    int LineOf(int rank) const { return rank > firstRank ? rank - firstRank : 0; }  // a leader has the first one's

    // Holds the list where the rank is in view until the popup has opened, and pauses. The row may be null.
    static Routine Co_Await(RankClimb climb, Ref<QORVerticalTableView> table, Ref<QORBaseTableViewCell> row, int rank,
                            std::function<bool()> isOpened);

    // For a row that glows, sparkles or turns its number over on the way.
    enum class EMoment { LIFTS, ARRIVES, LANDS };  // ARRIVES: the list stands still, and the row begins to sink
    static Routine Co_Climb(RankClimb climb, Ref<QORVerticalTableView> table, Ref<QORBaseTableViewCell> row, int from,
                            int to, std::function<void(EMoment)> onMoment = {});

    // Counts a place down to the new one, faster for a few places than for many. The key is that of a text around it.
    static Routine Co_ChangeRank(Ref<Label> text, int from, int to, const char* textKey = nullptr);

    // Where the list scrolls to for a rank.
    float LocationOf(const QORVerticalTableView& table, int rank) const;

private:
    double SecondsFor(int places, float way) const;
};
