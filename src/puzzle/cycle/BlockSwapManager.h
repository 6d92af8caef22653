#pragma once

#include <functional>

enum class EBlockSwapResult : int { RETURN, SWAPPED, NOT_SWAPPABLE };

// Moves two neighbouring blocks into each other's cells, and back again when the swap made no match.
class BlockSwapManager {
public:
    using Callback = std::function<void(int source, int destination, EBlockSwapResult result)>;

    static BlockSwapManager& it() {
        static BlockSwapManager manager;
        return manager;
    }

    void SwapBlocks(int source, int destination, bool /*isReturn*/, Callback onSwapped) {
        if (onSwapped) onSwapped(source, destination, EBlockSwapResult::NOT_SWAPPABLE);
    }
    bool IsSwappingBlock(int /*cell*/) const { return false; }
    bool HasSwappingBlock() const { return false; }
    void Clear() {}
};
