#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockTypeController.h"

class BlockEffector;
class SpecialBlockCreator;

// The board's blocks by cell. A block is registered at the cell of its index; while it slides, flies or floats it is
// registered nowhere, and the sliding manager answers for the cell that it heads for.
class BlockLayer : public QORBehaviour {
public:
    BlockLayer();
    ~BlockLayer() override;

    void Init();      // makes the blocks of the initial board
    void PostInit();  // when all layers are there
    void Clear();
    void ClearAllChildren();  // to the pool, also those that are registered nowhere

    // What stands in a cell: none or -1 for an empty one and off the board.
    Ref<Block> GetBlockAt(int index) const { return IsOnBoard(index) ? _blocks[size_t(index)] : nullptr; }
    int GetBlockTypeAt(int index) const;
    Ref<Block> GetBlockAtOrMovingTo(int index);
    int GetBlockTypeAtOrMovingTo(int index);
    bool IsSpecialBlock(int index) const { return EBlockTypeUtil::IsSpecialBlock(GetBlockTypeAt(index)); }
    bool HasJellyAt(int index) const;
    bool HasUnslidableBlockAt(int index) const;
    bool IsStableAt(int index);
    bool IsStable();

    // Changes. Of two blocks on one cell one has to go.
    void SetBlockAt(int index, Ref<Block> block);                     // none empties the cell
    void SetNullAt(int index, Ref<Block> originBlock, bool byForce);  // only if it holds that block, or by force
    void SwapBlock(int lhs, int rhs);
    // A new block in the place of an ordinary one. It waits while that moves, and comes to another cell when something
    // stands there that has to stay: BlockLanding.h. The callback gets none when the whole board is taken.
    void ChangeBlock(int index, int type, std::function<void(Ref<Block>)> onChanged = {});
    void CreateSpecialBlock(const RemovalRecord& info);

    void RemoveBlockAt(int index, const RemovalRecord& source);
    void RemoveBlock(Ref<Block> block, const RemovalRecord& source);  // a sliding one when it has stopped
    void RemoveBlockAtWithoutAnimation(int index, std::function<void()> onRemoved);
    Routine RemoveBlockAtWithoutAnimation(int index);
    void AnimateSpecialBlockRemoval(Ref<Block> target);

    // Babies that have reached their goal leave the board.
    void CheckSwappedBabyBlock(int source, int destination);
    void CheckBabyBlockArrived();

    // Water.
    void Sink(int index);
    void FlowBlock(int source, int destination, float seconds);

    // The whole board.
    bool HasSpecialBlock(bool checkLockedBlock) {
        return CountSpecialBlocks(!checkLockedBlock) > 0;
    }  // or only free ones
    int GetRemovableSpecialBlockCount() { return CountSpecialBlocks(false); }
    int GetBlockCountByType(int type, bool includeRemovingBlock);
    int GetCurrentBlockCount(int type) const { return _typeController.GetCurrentBlockCount(type, false); }
    int GetCurrentBlockCount(const std::vector<int>& types) const {
        return _typeController.GetCurrentBlockCount(types, false);
    }
    bool HasBlockByType(int type) const { return _typeController.HasBlockByType(type); }
    const std::vector<int>& GetCurrentBlockTypeStatus() { return _typeController.GetCurrentBlockTypeStatus(_blocks); }

    void DisplayTensionAround(int index);
    Ref<BlockEffector> Effector() const { return _effector; }
    Ref<Transform> ForeLayer() const { return _foreLayer; }  // in front of the blocks

    void Describe(Fields& field) override;

    static constexpr float SLIDING_DELAY_TIME_TO_MISSION_BLOCK = 0.4f;  // until a collected block's cell is refilled

private:
    bool IsOnBoard(int index) const { return size_t(index) < _blocks.size(); }
    Ref<Block> CreateInitialBlock(int index);
    bool FreeStaleEntry(int index, Block& block);
    void ResolveCollision(int index, Ref<Block> old, Ref<Block> block);
    static void SendWarningLog(int oldType, int newType, int survivedType, int index, int oldIndex);
    int CountSpecialBlocks(bool lockedToo);

    Ref<BlockEffector> _effector;
    Ref<Transform> _foreLayer;
    std::vector<Ref<Block>> _blocks;         // one entry per cell
    std::vector<Ref<Block>> _flowingBlocks;  // float along a waterway
    BlockTypeController _typeController;
    std::unique_ptr<SpecialBlockCreator> _specialBlockCreator;
};
