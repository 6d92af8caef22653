#pragma once

#include <vector>

#include "engine/OrderedMap.h"

// Brings in the obstacles and collectibles of which a stage wants so many on the board at a time, spread over the
// turns. Plants ask it for each new block without a type of its own.
class MaxBlockController {
public:
    void Init();                                             // takes the limits of the stage at hand
    void Clear();

    const OrderedMap<int, int>& MaxCount() const { return _maxBlockCount; }        // by block type
    int GetBlockType(int plantIndex);                        // what is due there now, or 0

    static constexpr int RELEASE_MAX_BLOCK_LIMIT_TURN_COUNT = 5;       // with fewer turns left, they come faster
    static constexpr int POSSIBLE_SUCCESSIVE_SAME_TYPE_COUNT = 3;      // but not more of one type in a row

private:
    bool IsWanted(int type, int cap) const;
    bool CheckCreatable(int plantIndex, int type, int cap);
    bool CheckLastCreatedBlocks(int plantIndex, int type) const;
    void SetLastCreatedBlocks(int plantIndex, int type);
    static int GetMaxBlockCountOnOneTurn(int cap);

    OrderedMap<int, int> _maxBlockCount;
    OrderedMap<int, OrderedMap<int, int>> _createCountOnTurn;          // by remaining turns, by block type
    OrderedMap<int, std::vector<int>> _lastBlocks;                     // by plant, the oldest first; 0 for none of these
};
