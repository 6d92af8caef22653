#include "stage/InGameTouchDetector.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "sound/SoundManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tutorials/InGameTutoManager.h"

static Vector2 ToBoard(Vector2 windowPoint) { return Camera::Main()->ScreenToWorld(windowPoint); }
static Ref<Block> BlockAt(Vector2 boardPoint) {
    return LayerManager::it().BlockLayer()->GetBlockAt(Coordinate::ToIndex(boardPoint));
}

void InGameTouchDetector::Clear() {
    if (_isShootingCleaner) return;
    _currTouchIndex = _prevTouchIndex = -1;
    const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer();
    if (blocks && blocks->Effector()) blocks->Effector()->HideCursorEffect();
}

// A fast hand moves and lets go within one frame.
ETouchResult InGameTouchDetector::Detect() {
    const Vector2 point = Input::PointerPosition();
    if (Input::PointerCancelled()) {
        ClearCleanerData();
        Clear();
    } else if (Input::PointerPressed()) {
        OnTouchBegan(point);
    } else if (Input::PointerHeld() || Input::PointerReleased()) {
        if (OnTouchMoved(point) == ETouchResult::DRAG && Input::PointerHeld()) return ETouchResult::DRAG;
        if (Input::PointerReleased() && _currTouchIndex < 0 && OnTouchEnded(point) == ETouchResult::DRAG_END)
            return ETouchResult::DRAG_END;
    }
    return GetTouchResult();
}

void InGameTouchDetector::OnTouchBegan(Vector2 windowPoint) {
    const Vector2 point = ToBoard(windowPoint);
    const Ref<Block> block = BlockAt(point);
    if (!block || block->IsRemoving()) return Clear();
    _touchedBlock = _pressedBlock = block;
    _prevTouchIndex = block->Index();
    _currTouchIndex = -1;
    _prevPoint = point;

    if (block->Type() == EBlockType::SPECIAL_CLEANER) {
        if (!CanAimCleaner()) return Clear();
        _isShootingCleaner = true;
    }
    if (EBlockTypeUtil::IsNormalBlock(block->Type())) SoundManager::Instance().PlaySFX("Block_Select");
    if (!InGameTutoManager::it().IsPlaying() && EBlockTypeUtil::IsSwappableType(block->Type()))
        LayerManager::it().BlockLayer()->Effector()->DisplayCursorEffect(_prevTouchIndex);
}

bool InGameTouchDetector::CanAimCleaner() const {
    const InGameTutoManager& tutorial = InGameTutoManager::it();
    return InGameItemManager::it().ActiveItem() < 1 &&
           (!tutorial.IsPlaying() || tutorial.IsWatingFor(EIngameTutoStatus::DRAG_START)) &&
           !LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(_prevTouchIndex);
}

ETouchResult InGameTouchDetector::OnTouchMoved(Vector2 windowPoint) {
    const Vector2 point = ToBoard(windowPoint);
    if (_isShootingCleaner) {
        _dragPoint = point;
        return ETouchResult::DRAG;
    }
    const Vector2 way = point - _prevPoint;
    const bool isFar = std::max(std::abs(way.x), std::abs(way.y)) >= SWAPPABLE_LENGTH;
    if (!FollowTo(point) || !isFar) return ETouchResult::NOT_DEFINED;
    const int cell = _touchedBlock->Index();
    const int distance = std::abs(cell - _prevTouchIndex);
    if (IndexUtil::IsCell(cell) && (distance == 1 || distance == BoardSize::columns)) _currTouchIndex = cell;
    else AimFrom(point);
    return ETouchResult::NOT_DEFINED;
}

ETouchResult InGameTouchDetector::OnTouchEnded(Vector2 windowPoint) {
    const Vector2 point = ToBoard(windowPoint);
    if (_isShootingCleaner) {
        _isShootingCleaner = false;
        _dragPoint = point;
        return ETouchResult::DRAG_END;
    }
    if (!FollowTo(point)) return ETouchResult::NOT_DEFINED;
    if (_touchedBlock->Index() != _prevTouchIndex) {
        if (Coordinate::ToIndex(point) != _prevTouchIndex) AimFrom(point);  // else it is the block that has moved
    } else if (_touchedBlock == _pressedBlock &&
               (_touchedBlock->IsSpecialBlock() || InGameItemManager::it().ActiveItem() >= 1)) {
        _currTouchIndex = _prevTouchIndex;
    }
    return ETouchResult::NOT_DEFINED;
}

// Over an empty cell the last block counts.
bool InGameTouchDetector::FollowTo(Vector2 boardPoint) {
    if (_prevTouchIndex < 0) return false;
    if (_pressedBlock && _pressedBlock->IsRemoving()) _pressedBlock = nullptr;  // it may come back from its pool
    const Ref<Block> block = BlockAt(boardPoint);
    if (block && block->IsRemoving()) return false;
    if (block) _touchedBlock = block;
    return bool(_touchedBlock);
}

void InGameTouchDetector::AimFrom(Vector2 boardPoint) {
    const Vector2 way = boardPoint - _prevPoint;
    const int column = _prevTouchIndex % BoardSize::columns, row = _prevTouchIndex / BoardSize::columns;
    if (int(std::abs(way.x)) > int(std::abs(way.y))) {
        if (way.x > 0 && column < BoardSize::columns - 1) _currTouchIndex = _prevTouchIndex + 1;
        if (way.x <= 0 && column > 0) _currTouchIndex = _prevTouchIndex - 1;
    } else {
        if (way.y > 0 && row > 0) _currTouchIndex = _prevTouchIndex - BoardSize::columns;
        if (way.y <= 0 && row < BoardSize::rows - 1) _currTouchIndex = _prevTouchIndex + BoardSize::columns;
    }
}

ETouchResult InGameTouchDetector::GetTouchResult() const {
    if (!IndexUtil::IsCell(_currTouchIndex) || !IndexUtil::IsCell(_prevTouchIndex)) return ETouchResult::NONE;
    if (_currTouchIndex == _prevTouchIndex) return ETouchResult::TOUCH;
    const bool areBeside = std::abs(_currTouchIndex - _prevTouchIndex) == 1;
    return !areBeside || IndexUtil::IsSameRow(_currTouchIndex, _prevTouchIndex) ? ETouchResult::SWAP
                                                                                : ETouchResult::NONE;
}

void InGameTouchDetector::ClearDraggingCleaner(const Block& block) {
    if (_touchedBlock == &block) ClearCleanerData();
}

void InGameTouchDetector::ClearCleanerData() {
    if (!_isShootingCleaner) return;
    _isShootingCleaner = false;
    RobotCleanerManager::it().HideTargetEffect();
    Clear();
}
