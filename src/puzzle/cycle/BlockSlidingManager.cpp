/*
 * Lets blocks fall, refills cells and takes note of landings. Each start goes through Start, which
 * lists the block in _movingBlocks and, unless it enters a warp, registers it in _movingBlockDic
 * under its destination; AdvanceTime then moves the listed blocks' sliders. LeaveTo shifts a
 * registration to the next cell, and SlideComplete or OnStopped ends it. When the list runs empty,
 * RemoveMovingBlock tells the stopper and then the callbacks. Init has to size the tables before
 * anything starts.
 */
#include "puzzle/cycle/BlockSlidingManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "engine/Log.h"
#include "engine/values/Random.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlider.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/obstacles/warps/WarpController.h"
#include "stage/InGameController.h"

// The neighbours from which a cell may take its next block, the best first.
struct BlockSlidingManager::Sources {
    // There is one slot for each direction and Add doesn't check the bound, so a cell may be added
    // only once per direction.
    std::array<int, EDirection::COUNT> cells;
    int count = 0;

    void Add(int cell) { cells[size_t(count++)] = cell; }
    const int* begin() const { return cells.data(); }
    const int* end() const { return cells.data() + count; }
};

static const InGameFacilityController& BoardFacility() { return *InGameController::Instance().Facility(); }
static BlockLayer& Layer() { return *LayerManager::it().BlockLayer(); }

// Whoever swaps two blocks looks for their matches when they have arrived.
static void RemoveMatchAt(int cell) {
    if (BlockSwapManager::it().IsSwappingBlock(cell)) return;
    BlockRemovalManager::it().RemoveMatchedBlockInfo(BlockBoardManager::it().CreateMatchedBlockInfoAt(cell));
}

// The reset also drops the stopper's state and the callbacks for a standstill, so those have to be
// added after this call.
void BlockSlidingManager::Init() {
    *this = {};
    _movingBlockDic.resize(size_t(BoardSize::cells));
    _velocityInfo.resize(size_t(BoardSize::cells));
    _columns.resize(size_t(BoardSize::columns) + 1);
}

void BlockSlidingManager::Clear() {
    // The list is taken out before the reset, so a block that reports back while it goes to the
    // pool is no longer found in it, and RemoveMovingBlock returns without calling anyone.
    const auto moving = std::exchange(_movingBlocks, {});
    *this = {};
    for (const Ref<Block>& block : moving)
        if (block) InGameObjectPoolManager::it().PushBlock(block, 0);
}

// A frame. Landings remove matches and start other blocks meanwhile, which move from the next frame on; one can even
// end the stage.

void BlockSlidingManager::AdvanceTime(float seconds) {
    if (_movingBlocks.empty()) return;
    _sliders.clear();
    for (auto& column : _columns) column.clear();
    for (const Ref<Block>& block : _movingBlocks) {
        _sliders.push_back(block->BlockSlider());
        _columns[ColumnOf(*_sliders.back())].push_back(_sliders.back());
    }
    // The size is read anew in each round because a landing can lead to Clear, which empties
    // _sliders and so ends the loop.
    for (size_t i = 0; i < _sliders.size(); ++i) {
        BlockSlider& slider = *_sliders[i];
        // A landing earlier in this loop may have ended this slide already, and its own step may
        // end it too, hence a test before each call.
        if (slider.IsSliding()) slider.AdvanceTime(seconds);
        if (slider.IsSliding()) KeepDistance(slider);
    }
}

size_t BlockSlidingManager::ColumnOf(const BlockSlider& slider) const {
    const int direction = slider.MovingDirection();
    if (direction != EDirection::BOTTOM && direction != EDirection::TOP) return _columns.size() - 1;
    const float column = (slider.PosX() - GameConfig::START_POS_X) / GameConfig::BLOCK_WIDTH;
    // Rounds to the nearest column: 2.4 block widths from the start give int(2.9) = 2, and 2.6
    // give int(3.1) = 3. The clamp keeps places outside the board within the lists.
    return size_t(std::clamp(int(column + 0.5f), 0, BoardSize::columns - 1));
}

// Of two blocks that fall the same way in one column, the upper one keeps a block's height away.
void BlockSlidingManager::KeepDistance(BlockSlider& slider) {
    static constexpr float SAME_COLUMN = 5;
    const auto keepFrom = [&slider](const std::vector<BlockSlider*>& others) {
        for (BlockSlider* other : others) {
            if (!other->IsSliding() || other->MovingDirection() != slider.MovingDirection()) continue;
            // Both heights are read again for each pair, since an earlier pair may have moved this
            // slider.
            const float y = slider.PosY(), otherY = other->PosY();
            // Equal heights show no order, so neither block is moved. This also skips the slider
            // itself, which is usually in the list.
            if (y == otherY || std::abs(y - otherY) >= GameConfig::BLOCK_HEIGHT) continue;
            if (std::abs(slider.PosX() - other->PosX()) > SAME_COLUMN) continue;
            // The one with the larger y is always moved, whichever of the two it is. With a block
            // height of 80, blocks at 200 and 250 end at 200 and 280.
            if (y < otherY) other->UpdatePositionY(y + GameConfig::BLOCK_HEIGHT);
            else slider.UpdatePositionY(otherY + GameConfig::BLOCK_HEIGHT);
        }
    };
    const size_t column = ColumnOf(slider), diagonals = _columns.size() - 1;
    // The lists were filled before the sliders advanced, so directions may have changed since. A
    // block in the last list is therefore compared with all others, and a vertical one with its
    // column and with the last list.
    if (column == diagonals) return keepFrom(_sliders);
    keepFrom(_columns[column]);
    keepFrom(_columns[diagonals]);
}

// Starts

void BlockSlidingManager::SlideAllBlocks() {
    if (IsAllStopped()) return;
    BlockBoardManager::it().ClearMatchedBlockIndice();
    for (int cell = 0; cell < BoardSize::cells; ++cell) SlideCell(cell);
}

void BlockSlidingManager::SlideCell(int cell) {
    const Ref<Block> block = Layer().GetBlockAt(cell);
    if (!block) {
        // Only an empty cradle cell fetches a block here. Other empty cells are left to the blocks
        // of this scan, which fall by themselves.
        if (!HasBlockMovingTo(cell) && LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell) &&
            BlockPlantManager::it().IsCradleIndex(cell))
            SlideBlockTo(cell, 0);
        return;
    }
    const int type = block->Type();
    if (!EBlockTypeUtil::IsSlidableBlock(type) || block->IsRemoving() || block->IsCreatingSpecial() ||
        IsMovingBlock(block) || BlockSwapManager::it().IsSwappingBlock(cell))
        return;
    // A baby block that has reached its destination is removed instead of falling on or being
    // matched.
    if (EBlockTypeUtil::IsBabyBlock(type) && BabyBlockManager::it().HasBabyBlockDstAt(cell, type))
        BlockRemovalManager::it().RemoveAt(cell, EBlockRemovalType::REMOVE_BABY_BLOCK);
    else SlideOrCheckMatch(*block);
}

void BlockSlidingManager::SlideBlockTo(int cell, float initialSpeed) {
    // A block waiting at the warp goes before all neighbours; they are searched only when
    // SlideFromWarp finds none that it may take.
    if (!CanSlideTo(cell) || SlideFromWarp(cell, initialSpeed)) return;
    if (const Ref<Block> block = GetSlidableBlockTo(cell, FindSources(cell))) Start(*block, cell, initialSpeed);
}

// The block that waits at the other end of the warp that feeds the cell, if there is one.
bool BlockSlidingManager::SlideFromWarp(int cell, float initialSpeed) {
    if (!BoardFacility().IsWarpCradleIndex(cell)) return false;
    const Ref<Block> block = BoardFacility().GetBlockOnSrcWarp(cell);
    if (!block || HasBlockMovingTo(cell)) return false;
    const int from = block->Index();
    if (LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(from)) return false;

    const GravityManager& gravity = GravityManager::it();
    // The block is sent to the place beyond its own cell, at the warp's entrance, and not to the
    // cell that it will fill. At the board's edge that place lies outside, where only the variant
    // with plants has an index for it.
    const int entrance = IndexUtil::IsEdgeIndex(from)
                             ? IndexUtil::GetIndexByDirectionIncludingPlant(from, gravity.GetGravityAt(from))
                             : gravity.GetNextIndex(from);
    Start(*block, entrance, initialSpeed);
    // The answer is true even when Start refuses, so the cell waits for this block and takes none
    // from its neighbours.
    return true;
}

BlockSlidingManager::Sources BlockSlidingManager::FindSources(int cell) const {
    Sources sources;
    for (const int source : GravityManager::it().GetAdjacentSlidableIndice(cell))
        if (CanSlide(source, cell)) sources.Add(source);
    // A lone source is kept whatever it is. From two on, a plant that isn't straight next to the
    // cell is dropped below, so it serves only when nothing else can.
    if (sources.count < 2) return sources;

    // A plant waits for the neighbours. Straight ones come first, the diagonals follow in random order.
    Sources straight, diagonal;
    for (const int source : sources)
        if (IndexUtil::IsCrossAdjacentIndex(source, cell)) straight.Add(source);
        else if (!BlockPlantManager::IsExternalPlantIndex(source)) diagonal.Add(source);
    // Draws without repeating: the last entry fills the gap of the chosen one. With 12 and 14,
    // choosing slot 0 takes 12 and moves 14 there, and the last one needs no draw.
    for (int left = diagonal.count; left > 0; --left) {
        const int chosen = left > 1 ? Random::Int(0, left) : 0;
        straight.Add(diagonal.cells[size_t(chosen)]);
        diagonal.cells[size_t(chosen)] = diagonal.cells[size_t(left - 1)];
    }
    return straight;
}

// Goes through the sources in their order. To continue means that a source has nothing to give and
// the next may try; to return null means that the cell should wait, because a better source is
// busy or will soon deliver.
Ref<Block> BlockSlidingManager::GetSlidableBlockTo(int cell, const Sources& sources) {
    const GravityManager& gravity = GravityManager::it();
    for (int source : sources) {
        // A plant makes its block at once, so it may be asked only after the better sources have
        // been passed over.
        if (BlockPlantManager::it().HasBlockPlantAt(source))
            return BlockPlantManager::it().CreateNewBlock(source, cell);
        if (!BlockStableJudgeManager::it().IsStableAt(source)) continue;
        const bool isWarp = BoardFacility().HasDstWarpAt(source, cell);
        // From here on the source is the warp's entrance. FindSources has tested only the exit
        // side, so CanSlide is asked again for the entrance.
        if (isWarp) source = BoardFacility().Warp()->GetSrcWarpIndex(source, cell).index;
        if (BlockSwapManager::it().IsSwappingBlock(source)) return nullptr;
        if (isWarp && !CanSlide(source, cell)) continue;

        const bool isStraight = IndexUtil::IsCrossAdjacentIndex(source, cell);
        const Ref<Block> block = Layer().GetBlockAt(source);
        if (!block) {
            // What is on its way straight into the cell is worth waiting for.
            if (BlockBoardManager::it().IsInitialEmptyPosition(source) || HasBlockMovingTo(source) ||
                (isStraight && BlockSlidingChecker::HasBlockComingTo(source)))
                return nullptr;
            continue;
        }
        if (block->IsRemoving() || block->IsCreatingSpecial()) return nullptr;
        if (!EBlockTypeUtil::IsSlidableBlock(block->Type())) continue;
        if (isStraight) return block;

        // It comes sideways only when it doesn't fall on its own way.
        const int ahead = gravity.GetNextIndex(source);
        const Ref<Block> blockAhead = Layer().GetBlockAt(ahead);
        // A block ahead that is being removed counts as a free way, as its cell is about to empty.
        if (ahead >= 0 && (blockAhead ? blockAhead->IsRemoving() : CanSlide(source, ahead))) continue;
        return block;
    }
    return nullptr;
}

bool BlockSlidingManager::SlideBlock(Ref<Block> block, int destination, float initialSpeed) {
    if (!block) return false;
    if (destination < 0) {
        // Only this branch asks whether the way is free. A caller that names a destination must
        // have tested it, since Start checks no more than the stability there.
        const SlidingCheckerResult next = CheckSlide(block->Index());
        if (!next.IsSlidable()) return false;
        destination = next.dstIndex;
    }
    return Start(*block, destination, initialSpeed);
}

void BlockSlidingManager::SlideOrCheckMatch(Block& block) {
    const bool falls = EBlockTypeUtil::IsSlidableBlock(block.Type()) && SlideBlock(&block, -1, 0);
    // A block that does fall has its match looked for when it lands, in SlideComplete.
    if (!falls && EBlockTypeUtil::IsMatchableType(block.Type())) RemoveMatchAt(block.Index());
}

bool BlockSlidingManager::Start(Block& block, int destination, float initialSpeed) {
    if (block.IsRemoving() || block.IsGettingAttack() || block.IsCreatingSpecial() || IsAllStopped()) return false;
    const BlockSlider* slider = block.BlockSlider();
    if (!slider || BlockSwapManager::it().IsSwappingBlock(block.Index()) ||
        !BlockStableJudgeManager::it().IsStableAt(destination))
        return false;
    // A slider that runs without being listed is taken back into the list and registered at its
    // current destination. The answer is still false, because no new slide has begun.
    if (slider->IsSliding()) {
        if (IsMovingBlock(&block)) return false;
        Log::Info("block is sliding but it is not included in moving list");
        _movingBlocks.push_back(&block);
        RegisterAt(slider->DstIndex(), &block);
        return false;
    }
    // Worked out before SlideTo, while the block's index and its place in the layer still belong
    // to the cell that it leaves. A block bound for a warp isn't registered, which is why LeaveTo
    // accepts a missing entry in that case.
    const bool intoWarp =
        BoardFacility().IsMovingToSrcWarp(block.Index(), destination) && Layer().GetBlockAt(block.Index()) == &block;
    block.SlideTo(destination, std::max(initialSpeed, GameConfig::BLOCK_SLIDING_INITIAL_SPEED));
    _movingBlocks.push_back(&block);
    if (!intoWarp) RegisterAt(destination, &block);
    return true;
}

void BlockSlidingManager::KeepMovingAfterSwap(const std::vector<RemovalRecord>& matches, int source, int destination,
                                              EBlockSwapResult result) {
    const auto slide = [this](int cell) { SlideBlock(Layer().GetBlockAt(cell), -1, 0); };
    // Blocks that take part in a match are left to their removal. After a swap that was returned
    // without a match both may fall; with one match only the other block may, so a match from
    // source lets destination fall; with two, neither does.
    if (matches.empty() && result == EBlockSwapResult::RETURN) {
        slide(source);
        slide(destination);
    } else if (matches.size() == 1 && result != EBlockSwapResult::NOT_SWAPPABLE) {
        slide(matches.front()->srcIndex == source ? destination : source);
    }
}

void BlockSlidingManager::SlideAfterRemoved(int cell, Ref<Block> removed) {
    if (!IndexUtil::IsCell(cell)) {
        Log::Warning("[BlockSlidingManager]::DelaySlideTo(int inIndex) - inIndex is not correct " +
                     std::to_string(cell));
        return;
    }
    // The cell is emptied before the removal is reported, so that what the report sets off finds
    // it free.
    Layer().SetNullAt(cell, removed, false);
    BlockRemovalManager::it().OnBlockRemoved(cell);
}

// What moves

bool BlockSlidingManager::IsMovingBlock(const Ref<Block>& block) const {
    return std::ranges::find(_movingBlocks, block) != _movingBlocks.end();
}

Ref<Block> BlockSlidingManager::GetBlockMovingTo(int cell) const {
    // The cast turns -1 into a huge number, so one comparison refuses negative cells and those
    // past the end. RegisterAt does the same, and so ignores places outside the board.
    return size_t(cell) < _movingBlockDic.size() ? _movingBlockDic[size_t(cell)] : nullptr;
}

int BlockSlidingManager::GetBlockTypeMovingTo(int cell) const {
    const Ref<Block> block = GetBlockMovingTo(cell);
    return block ? block->Type() : int(EBlockType::NOT_DEFINED);
}

// The table knows only where blocks head for, so the cell being left has to be searched for in the
// list.
Ref<Block> BlockSlidingManager::GetSlowMovingBlock(int cell) const {
    for (const Ref<Block>& block : _movingBlocks)
        if (block->BlockSlider()->OldIndex() == cell) return block;
    return nullptr;
}

// Empties the table alone; blocks in _movingBlocks stay listed and go on moving.
void BlockSlidingManager::ClearMovingDic() { std::ranges::fill(_movingBlockDic, nullptr); }

void BlockSlidingManager::RegisterAt(int cell, Ref<Block> block) {
    if (size_t(cell) < _movingBlockDic.size()) _movingBlockDic[size_t(cell)] = block;
}

float BlockSlidingManager::GetVelocityAt(int cell) const {
    return size_t(cell) < _velocityInfo.size() ? _velocityInfo[size_t(cell)] : 0;
}

void BlockSlidingManager::SetVelocityAt(int cell, float speed) {
    if (size_t(cell) < _velocityInfo.size()) _velocityInfo[size_t(cell)] = speed;
}

void BlockSlidingManager::ClearVelocityInfo() { std::ranges::fill(_velocityInfo, 0.0f); }

void BlockSlidingManager::StopAllBlock(BlockStopper::EStoppedBy reason, std::function<void()> onStopped) {
    _blockStopper.StopAllBlock(reason, std::move(onStopped));
}

// A callback stays after it has been called and runs at every standstill until Init or Clear.
void BlockSlidingManager::AddAllBlockStoppedCallback(std::function<void()> callback) {
    _onAllBlockStopped.push_back(std::move(callback));
}

// Told by the blocks' sliders

void BlockSlidingManager::LeaveTo(int from, int to, bool intoWarp) {
    // The entry moves along with the block: the cell reached is freed and the next one taken, so
    // that others see the block at its new destination.
    const Ref<Block> block = GetBlockMovingTo(from);
    if (!block) {
        if (!intoWarp) Log::Error("LeaveTo !_movingBlockDic.ContainsKey(inFrom) : " + std::to_string(from));
        return;
    }
    RegisterAt(from, nullptr);
    if (!intoWarp) RegisterAt(to, block);
}

void BlockSlidingManager::SlideComplete(Block& block) {
    BlockBoardManager::it().ClearMatchedBlockIndice();
    RegisterAt(block.Index(), nullptr);
    // If this was the last moving block, the callbacks for a standstill run here, before the match
    // of the landed block is looked for. They can't take the board as settled.
    RemoveMovingBlock(&block);
    DisplayCutionEffect(block);
    if (EBlockTypeUtil::IsMatchableType(block.Type())) RemoveMatchAt(block.Index());
}

// Unlike SlideComplete, this looks for no match at the cell where the block was halted.
void BlockSlidingManager::OnStopped(int cell) {
    const Ref<Block> block = GetBlockMovingTo(cell);
    if (!block) return;
    RegisterAt(cell, nullptr);
    RemoveMovingBlock(block);
    DisplayCutionEffect(*block);
}

void BlockSlidingManager::SlideCompleteOnException(Block& block) {
    BlockBoardManager::it().ClearMatchedBlockIndice();
    RemoveMovingBlock(&block);
    // The whole table is searched, because a block cleared on its way may not be registered under
    // its current index.
    std::ranges::replace(_movingBlockDic, Ref<Block>(&block), nullptr);
}

void BlockSlidingManager::RemoveMovingBlock(const Ref<Block>& block) {
    const auto moving = std::ranges::find(_movingBlocks, block);
    // A block that isn't listed ends here, so reporting it twice doesn't announce a second
    // standstill.
    if (moving == _movingBlocks.end()) return;
    _movingBlocks.erase(moving);
    if (HasMovingBlock()) return;
    // The stopper hears of the standstill before the callbacks do. One of them may start blocks
    // again, so later ones can't rely on the board being at rest.
    _blockStopper.OnAllBlockStopped();
    for (size_t i = 0; i < _onAllBlockStopped.size(); ++i) _onAllBlockStopped[i]();
}

void BlockSlidingManager::DisplayCutionEffect(Block& block) {
    const int direction = block.BlockSlider()->MovingDirection();
    // Types without an animation of their own get the general effect with the exact direction. For
    // the others only left and right count as sideways, and diagonals are shown as vertical.
    if (!EBlockTypeUtil::HasCutionAnimation(block.Type())) return block.ShowCutionAnimation(direction);
    const bool isSideways = direction == EDirection::LEFT || direction == EDirection::RIGHT;
    block.Animate(isSideways ? EBlockAnimationType::CUTION_HORIZONTAL : EBlockAnimationType::CUTION_VERTICAL);
}
