#include "puzzle/cycle/BlockSlider.h"

#include <algorithm>
#include <utility>

#include "core/platform/QorBuildSettings.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/obstacles/foreobjects/ForeObjectLayer.h"
#include "puzzle/obstacles/warps/WarpController.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTouchController.h"

BlockSlider::BlockSlider(Block& block) : _block(block), _blockTransformer(*block.transform) {}

void BlockSlider::SetData(int from, int to, float initialSpeed) {
    if (_isSliding) return;
    _skipSlideTimer = GameConfig::BLOCK_SKIP_SLIDE_TIME;
    _curIndex = from;
    _blockTransformer.WarmUp();
    _blockSlidingVelocity.WarmUp(initialSpeed);
    _stopRequired = false;
    _isSliding = _isFirstMove = true;
    LeaveFor(to, GravityManager::GetMovingDirectionByIndex(from, to));
}

void BlockSlider::LeaveFor(int to, int direction) {
    _dstIndex = to;
    _movingDirection = direction;
    _target = Coordinate::ToBlockPositionIncludingPlant(to);
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const bool leavesCell = blocks.GetBlockAt(_curIndex) == &_block;  // a new block only begins over one
    blocks.SetNullAt(_curIndex, &_block, false);
    _moveToWarp = leavesCell && CheckMoveToWarp();
}

void BlockSlider::AdvanceTime(float seconds) {
    if (_skipSlideTimer > 0) {
        _skipSlideTimer = std::max(0.0f, _skipSlideTimer - seconds);
        return;
    }
    if (std::exchange(_isFirstMove, false)) OnFirstMove();
    _blockSlidingVelocity.UpdateVelocity(seconds);
    if (_blockTransformer.Move(_blockSlidingVelocity.GetCurrentDistance(), _movingDirection, _target)) OnArrived();
}

void BlockSlider::OnFirstMove() {
    if (_block.Type() == EBlockType::SPECIAL_CLEANER)
        InGameController::Instance().Touch()->ClearDraggingCleaner(_block);
    if (!BlockPlantManager::IsExternalPlantIndex(_curIndex)) RefillLeftCell();
    if (EBlockTypeUtil::HasSlideAnimation(_block.Type())) _block.Animate(EBlockAnimationType::SLIDE);
}

void BlockSlider::OnArrived() {
    SetMovedData();
    if (!_isSliding) return;  // another block has taken the cell
    if (_moveToWarp) return SlideComplete();

    if (BabyBlockManager::it().HasBabyBlockDstAt(_curIndex, _block.Type())) {
        SlideComplete();
        BlockRemovalManager::it().RemoveAt(_curIndex, EBlockRemovalType::REMOVE_BABY_BLOCK);
        return;
    }
    if (_stopRequired) return OnStoppedBlock();
    const SlidingCheckerResult next = BlockSlidingChecker::Check(_curIndex);
    if (next.IsSlidable()) ReadyToMoveNext(next.dstIndex, next.movingDirection);
    else SlideComplete();
}

void BlockSlider::SetMovedData() {
    if (EBlockTypeUtil::ModifyZPosMovingEachTile(_block.Type()))
        _blockTransformer.SetDepth(Coordinate::GetZPosAt(_dstIndex));
    if (_block.transform->LocalRotation() != 0) _block.transform->SetLocalRotation(0);

    _curIndex = _dstIndex;
    _block.SetOldIndex(_block.Index());
    _block.SetIndex(_dstIndex);
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    if (_moveToWarp) blocks.SetNullAt(_curIndex, &_block, false);
    else blocks.SetBlockAt(_curIndex, &_block);
}

void BlockSlider::ReadyToMoveNext(int to, int direction) {
    LeaveFor(to, direction);
    BlockSlidingManager::it().LeaveTo(_curIndex, _dstIndex, _moveToWarp);
    RefillLeftCell();
    if (!_moveToWarp) FollowBlockAhead();
    BlockSlidingManager::it().SetVelocityAt(_curIndex, GetVelocity());
}

// Nobody overtakes: it is no faster than the block that leaves the next cell, or that left it last.
void BlockSlider::FollowBlockAhead() {
    const BlockSlidingManager& manager = BlockSlidingManager::it();
    const auto keepTo = [this](float speed) {
        if (speed < GetVelocity()) _blockSlidingVelocity.ResetCurrentVelocity(speed);
    };
    if (const Ref<Block> ahead = manager.GetSlowMovingBlock(_dstIndex)) keepTo(ahead->BlockSlider()->GetVelocity());
    if (const float lastSpeed = manager.GetVelocityAt(_dstIndex); lastSpeed > 0) keepTo(lastSpeed);
}

void BlockSlider::OnStoppedBlock() {
    _stopRequired = _isSliding = false;
    _blockSlidingVelocity.Clear();
    BlockSlidingManager::it().OnStopped(_dstIndex);
    const int cell = _curIndex;
    for (const OnStopped& onStopped : std::exchange(_onStopped, {})) onStopped(cell);
}

void BlockSlider::SlideComplete() {
    _isSliding = false;
    _blockTransformer.AdjustPosition(_target);
    _blockSlidingVelocity.SlowDown();
    if (_moveToWarp) {  // its copy has come out at the other end already
        BlockSlidingManager::it().RemoveMovingBlock(&_block);
        InGameObjectPoolManager::it().PushBlock(&_block, 0);
        return;
    }
    SoundManager::Instance().PlaySFX(Random::Int(0, 2) == 0 ? "Block_Drop1" : "Block_Drop2", 0);
    BlockSlidingManager::it().SlideComplete(_block);
}

void BlockSlider::Stop(OnStopped onStopped) {
    if (onStopped) _onStopped.push_back(std::move(onStopped));
    _stopRequired = true;
}

void BlockSlider::Clear() {
    if (_isSliding && BlockSlidingManager::it().IsMovingBlock(&_block)) {
        if (QorBuildSettings::IsDev())
            Log::Warning(Text::Format("Block's cleared when it is sliding\n{0}", Log::CallStack()));
        BlockSlidingManager::it().SlideCompleteOnException(_block);
    }
    _isSliding = _isFirstMove = _moveToWarp = _stopRequired = false;
    _curIndex = _dstIndex = -1;
    _blockSlidingVelocity.Clear();
    _onStopped.clear();
}

// From a plant, the next block follows at the same speed.
void BlockSlider::RefillLeftCell() {
    const bool isCradle = BlockPlantManager::it().IsCradleIndex(_curIndex);
    BlockSlidingManager::it().SlideBlockTo(_curIndex, isCradle ? GetVelocity() : 0);
}

// A block that enters a warp comes out at its other end as a copy, while it moves on into the entrance itself.
bool BlockSlider::CheckMoveToWarp() {
    const InGameFacilityController& facility = *InGameController::Instance().Facility();
    const int direction = EDirection4Util::ConvertEDirectionToEDirection4(_movingDirection);
    if (!facility.HasSrcWarpAt(_curIndex, direction) || facility.Warp()->HasBlockOnDstWarpExit(_curIndex, direction))
        return false;
    const WarpLinkInfo exit = facility.Warp()->GetDstWarpIndex(_curIndex, direction);
    facility.Warp()->CreateNewBlockAtWarp(exit, _block, GetVelocity());
    LayerManager::it().ForeObjectLayer()->DisplayWarpEffect(_curIndex, direction, exit.index, exit.direction);
    return true;
}
