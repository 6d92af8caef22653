#pragma once

#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"

class Block;

// Decides which of two blocks goes when a second one is put on an occupied cell. The game server gives the rules:
// "201-202>*,1<5" says that types 201 and 202 beat every other, and that 5 beats 1.
class BlockExceptionManager {
public:
    static BlockExceptionManager& it();

    Ref<Block> GetTargetToRemoveByException(Ref<Block> oldBlock, Ref<Block> newBlock);  // null when both may stay
    void SetPriorityExceptionRemoval();  // reads the rules; the first question does it too

private:
    static constexpr int EVERY_TYPE = -1;

    void AddPriorityExceptionRemoval(std::string_view high, std::string_view low);

    OrderedMap<int, std::vector<int>> _priorityExceptionRemoval;  // the types that a type beats
    bool _isRead = false;
};
