#pragma once

#include "engine/Object.h"

class Block;
class BlockFactory;

// Keeps what a stage needs again and again: blocks, tiles, obstacles and effects. The pools outlive the stage.
class InGameObjectPoolManager {
public:
    static InGameObjectPoolManager& it();

    Ref<Block> GetBlockAt(int index, int type);      // type 0: a colour of the stage
    void PushBlock(Ref<Block> block, float seconds);
};
