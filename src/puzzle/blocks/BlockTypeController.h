#pragma once

#include <vector>

#include "engine/objects/Object.h"

class Block;

// Counts the board's blocks by type. A box that holds blocks of one type only counts as such a block too, so that
// new blocks keep to their limits.
class BlockTypeController {
public:
    // Per cell; -1 for an empty one and for a block that is being removed. The list is used again by the next call.
    const std::vector<int>& GetCurrentBlockTypeStatus(const std::vector<Ref<Block>>& blocks);

    // With the pre-check it is the stage file that counts, before the blocks are there.
    int GetCurrentBlockCount(int type, bool preCheck) const;
    int GetCurrentBlockCount(const std::vector<int>& types, bool preCheck) const;
    bool CheckSameType(int index, int type, bool preCheck) const;
    bool HasBlockByType(int type) const;
    void Clear() { _blockTypes.clear(); }

private:
    static bool IsSameType(int blockType, int index, int type);

    std::vector<int> _blockTypes;
};
