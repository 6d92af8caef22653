#pragma once

#include "engine/values/OrderedMap.h"
#include "puzzle/stage/BlockPlantData.h"

// One place where new blocks come in. It decides their types: in the order of its list, or by chance.
class BlockPlant {
public:
    using MaxCount = OrderedMap<int, int>;  // how many blocks of a type the board may hold

    BlockPlant(const BlockPlantData& data, const MaxCount& maxCount);

    int Direction() const { return _data.gravity; }  // in which it feeds
    int GetNextPosition() const;                     // the cell that it feeds; -1 off the board
    int GetNextType();                               // 0 leaves the choice to the stage

private:
    bool IsTurnByRatio() const;
    int GetNextTypeByStep();
    int GetNextTypeByRatio();
    std::vector<float> GetConvertedRatioByMaxBlockCountLimit() const;
    bool IsPossibleTypeByMaxBlockCountLimit(int type) const;

    BlockPlantData _data;
    const MaxCount& _maxCount;
    bool _hasRatio;            // every type of the list has a ratio
    bool _hasMaxCount;         // a type of the list has a maximum count
    int _step = 0;             // the position in the list
    int _stepAccumulated = 0;  // the number of types handed out so far
};
