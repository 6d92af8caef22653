#pragma once

#include <functional>

#include "engine/objects/Object.h"
#include "puzzle/cycle/BlockRemovalInfo.h"

class Block;

// Takes single blocks off the board, for the block layer.
namespace BlockRemover {

// With all that belongs to it: goals, drones, statistics, effects. A block that needs more hits only takes one.
void RemoveBlock(Ref<Block> block, const RemovalRecord& info);

// Without a word, to make room for another one. The cars of a tram stay; whoever lands asks BlockLanding first.
void RemoveBlockAtWithoutAnimation(int index, std::function<void()> onRemoved = {});

// What leaves the board in another way still counts for its goal, with all of its levels, or the goal might be out of
// reach.
void CollectWithoutHits(const Block& block);

// One that has lost its cell to another block.
void ForceRemoveBlockByException(Ref<Block> block);

}  // namespace BlockRemover
