#pragma once

#include <functional>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/Object.h"

class Block;

enum class EBlockSwapResult : int {
    RETURN,         // the blocks are back where they started
    SWAPPED,        // they stand in each other's cells
    NOT_SWAPPABLE,  // nothing moved
};

// Moves two neighbouring blocks into each other's cells. It doesn't ask for a match: whoever swaps looks for one when
// the blocks have arrived, and swaps the same two cells back when there is none.
class BlockSwapManager {
public:
    using Callback = std::function<void(int source, int destination, EBlockSwapResult result)>;

    static BlockSwapManager& it() { return Single<BlockSwapManager>(); }

    // The callback comes when the blocks have arrived, or at once for a pair that may not be swapped.
    void SwapBlocks(int source, int destination, bool isReturn, Callback onSwapped);

    bool IsSwappingBlock(int cell) const;
    bool HasSwappingBlock() const { return !_swappingBlocks.empty(); }
    void Clear() { _swappingBlocks.clear(); }

    static constexpr float SWAPPING_TIME = 0.2f;  // seconds
    static constexpr float RESWAPPING_TIME = 0.2f;

private:
    bool CheckSwappable(const Ref<Block>& source, const Ref<Block>& destination, bool isReturn) const;
    void OnBlockSwapComplete(int source, int destination, bool isReturn, const Callback& onSwapped);

    std::vector<int> _swappingBlocks;  // cells, two for each running swap
};
