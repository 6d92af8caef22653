#pragma once

#include <vector>

#include "puzzle/obstacles/ObstacleController.h"
#include "puzzle/obstacles/trams/TramRailController.h"

class TramBlock;
class TramTowingTractor;

// The trains of a stage. All of them exist from its start, but each line has one on its rails at a time: when that one
// has left, the next comes out of the source tunnel.
class TramController : public ObstacleController {
public:
    void Init() override;  // every car joins its train as soon as it is made
    void Clear() override;
    bool CheckStable() const override { return IsAllTramStable(); }
    bool IsStableAt(int cell) const override { return !HasTramMovingTo(cell); }

    Ref<TramTowingTractor> AddTram(TramBlock& car);  // gives its train; null when it stands on no line
    void OnArrived(TramTowingTractor& tractor);      // its last car has left the board
    void WarningAt(int cell);                        // two cars are on this cell

    bool IsAllTramStable() const;
    bool HasTramMovingTo(int cell) const;  // not counting trains that pause
    bool HasTramMovingTo(int cell, const TramTowingTractor& excluded) const;
    Ref<TramTowingTractor> GetTractorAt(int cell) const;

    // Each gives -1 for a cell without rails.
    int GetNextRailIndex(int cell) const { return _railController.GetNextIndex(cell); }
    int GetRailHeadIndex(int cell) const { return _railController.GetRailHeadIndex(cell); }
    int GetRailTailIndex(int cell) const { return _railController.GetRailTailIndex(cell); }

private:
    void InitTramTractor();
    template <class Rule> Ref<TramTowingTractor> FindTractor(Rule isWanted) const;

    TramRailController _railController;
    std::vector<Ref<TramTowingTractor>> _tractors;  // by line, then in the order in which they run
};
