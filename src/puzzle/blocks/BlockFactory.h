#pragma once

#include <array>
#include <vector>

#include "engine/Math.h"
#include "engine/SingleValue.h"
#include "engine/objects/Object.h"
#include "puzzle/blocks/EBlockType.h"

class Block;
class Transform;

// Makes the blocks of the board and keeps those that have left it. Types that share a pool (the colours, the levels of
// an obstacle) turn into one another. Their rules say which template each type is made from (BlockRules.h).
class BlockFactory {
public:
    void Init(Ref<Transform> container);  // fills the pools for the stage at hand
    void ReleasePool();                   // destroys as much of the pool as the kind of stage end asks for

    // A block on its way to a cell or a plant; type 0 is any colour of the stage. Null for a type without a template.
    Ref<Block> GetBlockAt(int index, int type);
    void PushBlock(Ref<Block> block);
    static bool CanMake(int type);
    static int GetPoolMaxCount(int type);  // how many stay for the next level of a tube run

    // Where pooled blocks wait, far right of the screen.
    static const Vector2 HIDE_POS;
    static inline SingleValue<int> TEST_BLOCK_ID{0};  // of the next new block

private:
    static constexpr int PRELOAD_COUNT_SPECIAL_BLOCK = 4;
    using Pool = std::vector<Ref<Block>>;  // the next one in front

    Pool& PoolOf(int type);
    void Preload(int type, int count);
    void Park(Block& block);
    Ref<Block> CreateNewBlock(int index, int type);
    Ref<Block> PopBlock(int type);
    static int GetBlockTypeByRandom();
    static Vector3 GetPosByIndex(int index);

    Ref<Transform> _container;
    std::array<Pool, EBlockType::EMPTY_BLOCK + 1> _blockPool;  // by primary type
};
