#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Object.h"

class ZarUzuziDhield;
class ZarUzuziDhieldCreator;

// The ice shields of the ranking's stages. Some fall in waves after certain moves; whoever has won many stages in a row
// meets more of them. The obstacle layer asks it which cells are locked.
class InGameZarUzuziDhieldController {
public:
    static std::unique_ptr<InGameZarUzuziDhieldController> OfThisStage();  // null for a stage without shields

    void Init();
    void Clear();

    int GetZarUzuziDhieldCount() const;  // of the whole stage
    static std::vector<int> GetShieldCountByTurn(int allCount, const std::vector<int>& percentages);  // wave by wave

    void OnShieldCreated(Ref<ZarUzuziDhield> shield);
    bool HasShieldAt(int cell) const { return bool(GetShieldAt(cell)); }
    Ref<ZarUzuziDhield> GetShieldAt(int cell) const;
    void AttackAt(int cell);  // breaks its shield, if it has one

private:
    int _minShieldCount = 0, _maxShieldCount = 0, _shieldDeltaCount = 0;
    int _winCount = 0;
    std::vector<Ref<ZarUzuziDhield>> _shields;
    std::vector<Ref<ZarUzuziDhield>> _brokenShields;  // some still burst
    Ref<ZarUzuziDhieldCreator> _creator;
};
