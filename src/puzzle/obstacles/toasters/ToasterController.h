#pragma once

#include <vector>

#include "engine/values/OrderedMap.h"
#include "puzzle/obstacles/ObstacleController.h"
#include "puzzle/obstacles/toasters/ToasterData.h"

class BreadTile;

// What the stage says about its toasters, and the cells to which their bread is on its way.
class ToasterController : public ObstacleController {
public:
    static constexpr int DEFAULT_BREAD_COUNT = 2;

    void Init() override;  // the records only count on a stage whose goal is bread
    void Clear() override;

    int GetBreadCountAt(int cell) const;
    const std::vector<int>* GetTargets(int cell) const;  // where it throws first; null without a record

    // A cell is reserved from the moment in which it is chosen until its slice has landed.
    bool HasFlyingBreadTarget(int cell) const { return _flyingBreads.Has(cell); }
    void AddFlyingBreadIndice(const std::vector<int>& cells);
    void AddFlyingBread(int cell, Ref<BreadTile> bread);
    void RemoveFlyingBread(int cell);

private:
    OrderedMap<int, ToasterData> _toasterData;      // by the toaster's cell
    OrderedMap<int, Ref<BreadTile>> _flyingBreads;  // by target; null until the slice is thrown
};
