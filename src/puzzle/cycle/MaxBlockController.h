#pragma once

#include <array>
#include <vector>

#include "engine/values/OrderedMap.h"

// Brings in the obstacles and collectibles of which a stage wants so many on the board at a time, spread over the
// turns. Plants ask it for each new block without a type of its own.
class MaxBlockController {
public:
    void Init();  // takes the limits of the stage at hand
    void Clear();

    const OrderedMap<int, int>& MaxCount() const { return _maxBlockCount; }  // by block type
    int GetBlockType(int plantIndex);                                        // what is due there now, or 0

    static constexpr int RELEASE_MAX_BLOCK_LIMIT_TURN_COUNT = 5;   // with fewer turns left, they come faster
    static constexpr int POSSIBLE_SUCCESSIVE_SAME_TYPE_COUNT = 3;  // the most limited blocks of one type in a row

private:
    struct Created {
        int turn, type, count;  // blocks of a type, by the turns that remained
    };
    struct LastBlocks {
        int plantIndex;
        std::array<int, POSSIBLE_SUCCESSIVE_SAME_TYPE_COUNT> types;  // 0 for a block that isn't limited
    };

    static bool IsWanted(int type, int cap);
    bool CheckCreatable(int plantIndex, int type, int cap);
    bool CheckLastCreatedBlocks(int plantIndex, int type) const;
    void SetLastCreatedBlocks(int plantIndex, int type);
    static int GetMaxBlockCountOnOneTurn(int cap);

    OrderedMap<int, int> _maxBlockCount;
    std::vector<Created> _createCountOnTurn;
    std::vector<LastBlocks> _lastBlocks;
};
