#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "puzzle/cycle/BlockSlidingChecker.h"
#include "puzzle/cycle/BlockStopper.h"

class Block;
class BlockSlider;
enum class EBlockSwapResult : int;
struct BlockRemovalInfo;
using RemovalRecord = std::shared_ptr<BlockRemovalInfo>;

// Runs everything that falls: it starts blocks, moves them on once a frame, and takes their landings. A sliding block
// is registered here under the cell that it heads for, and not in the block layer.
class BlockSlidingManager {
public:
    static BlockSlidingManager& it() { return Single<BlockSlidingManager>(); }

    void Init();
    void Clear();                     // what still moves goes back to its pool
    void AdvanceTime(float seconds);  // every frame, before the stable judgement

    // Starts. Speeds are board units a second.
    void SlideAllBlocks();                            // everything that can fall
    void SlideBlockTo(int cell, float initialSpeed);  // the next block into an empty cell
    // A destination of -1 lets it fall wherever it can.
    bool SlideBlock(Ref<Block> block, int destination, float initialSpeed);
    void SlideOrCheckMatch(Block& block);  // one that can't fall goes with its match, if it has one
    void KeepMovingAfterSwap(const std::vector<RemovalRecord>& matches, int source, int destination,
                             EBlockSwapResult result);
    void SlideAfterRemoved(int cell, Ref<Block> removed);  // leaves its cell to the next block

    // What could move.
    SlidingCheckerResult CheckSlide(int cell) const { return BlockSlidingChecker::Check(cell); }
    bool CanSlide(int from, int to) const { return !IsAllStopped() && BlockSlidingChecker::CanSlide(from, to); }
    bool CanSlideTo(int to) const { return !IsAllStopped() && BlockSlidingChecker::CanSlideTo(to); }

    // What moves.
    bool HasMovingBlock() const { return !_movingBlocks.empty(); }
    bool IsMovingBlock(const Ref<Block>& block) const;
    const std::vector<Ref<Block>>& MovingBlocks() const { return _movingBlocks; }  // in the order of their starts
    Ref<Block> GetBlockMovingTo(int cell) const;
    int GetBlockTypeMovingTo(int cell) const;  // -1 for none
    bool HasBlockMovingTo(int cell) const { return bool(GetBlockMovingTo(cell)); }
    Ref<Block> GetSlowMovingBlock(int cell) const;  // the one that is leaving the cell
    void ClearMovingDic();

    // The speed with which the last block left a cell, so that the next one doesn't run into it.
    float GetVelocityAt(int cell) const;
    void SetVelocityAt(int cell, float speed);
    void ClearVelocityInfo();

    // All blocks stop at their next cells while a board event plays.
    void StopAllBlock(BlockStopper::EStoppedBy reason, std::function<void()> onStopped = {});
    void SlideAllStoppedBlock(BlockStopper::EStoppedBy reason) { _blockStopper.SlideAllStoppedBlock(reason); }
    bool IsAllStopped() const { return _blockStopper.IsAllStopped(); }
    bool IsAllStoppedBy(BlockStopper::EStoppedBy reason) const { return _blockStopper.IsStoppedBy(reason); }
    void AddAllBlockStoppedCallback(std::function<void()> callback);  // whenever nothing moves any more

    // Told by the blocks' sliders.
    void LeaveTo(int from, int to, bool intoWarp);
    void SlideComplete(Block& block);
    void OnStopped(int cell);
    void SlideCompleteOnException(Block& block);  // it was cleared on its way
    void RemoveMovingBlock(const Ref<Block>& block);

private:
    struct Sources;

    void SlideCell(int cell);
    bool Start(Block& block, int destination, float initialSpeed);
    bool SlideFromWarp(int cell, float initialSpeed);
    Sources FindSources(int cell) const;
    Ref<Block> GetSlidableBlockTo(int cell, const Sources& sources);
    void RegisterAt(int cell, Ref<Block> block);
    size_t ColumnOf(const BlockSlider& slider) const;
    void KeepDistance(BlockSlider& slider);
    static void DisplayCutionEffect(Block& block);

    std::vector<Ref<Block>> _movingBlocks;    // in the order in which they started
    std::vector<Ref<Block>> _movingBlockDic;  // by the cell that they head for
    std::vector<float> _velocityInfo;         // by cell
    BlockStopper _blockStopper;
    std::vector<std::function<void()>> _onAllBlockStopped;

    // Those of the frame at hand. In the second list they are by column, and in its last entry what doesn't fall
    // straight up or down.
    std::vector<BlockSlider*> _sliders;
    std::vector<std::vector<BlockSlider*>> _columns;
};
