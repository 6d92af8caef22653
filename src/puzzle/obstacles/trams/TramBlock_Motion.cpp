/*
 * Drives a car along its line cell by cell. AddMove queues cells, SetDataBeforeMove fixes target
 * and direction of a step, MoveTransform slides the car there frame by frame, and OnOneCellMoved
 * books it into the new cell and drops the first planned one. The front car removes the block
 * ahead on its way. At tunnels with an arch a fake tram moves along with the car. The last planned
 * entry can be the end marker, for which the exit tunnel's cell is used.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/InGameWarning.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"
#include "puzzle/obstacles/trams/TramTunnelFakeTram.h"

// Null unless the cell has a tunnel with this kind of fake tram.
static Ref<TramTunnel> TunnelWithFake(int cell, EFakeTramType kind) {
    const Ref<TramTunnel> tunnel = LayerManager::it().ObstacleLayer()->GetTramTunnelAt(cell);
    return tunnel && tunnel->FakeTramType() == kind ? tunnel : nullptr;
}

// The plan

void TramBlock::AddMove(int count) {
    // Each cell follows from the one planned before it: at cell 10 with an empty plan, AddMove(2)
    // adds the cell after 10 and then the one after that. A later call goes on from the end of the
    // plan, not from where the car stands.
    for (int i = 0; i < count; ++i) _moves.push_back(_tractor->GetNextIndex(_moves.empty() ? Index() : _moves.back()));
}

Vector2 TramBlock::GetNextPos() const {
    const bool leaves = GetNextIndex() == TramTowingTractor::END_POINT_VALUE;
    return Coordinate::ToBlockPositionIncludingPlant(leaves ? _tractor->DstTunnel() : GetNextIndex());
}

float TramBlock::GetRemainLength() const {
    if (_moves.empty()) return 0;
    const Vector2 way = GetNextPos() - Vector2(transform->LocalPosition());
    // Just the first planned cell is measured from the transform; each later one counts as a full
    // width. With 3 cells planned and 20 units left in this step the result is 20 + 2 *
    // BLOCK_WIDTH.
    return std::abs(way.x) + std::abs(way.y) + float((MovesCount() - 1) * GameConfig::BLOCK_WIDTH);
}

void TramBlock::ClearMovingIndex(EClearedBy cause) {
    _movingIndex = -1;
    _movingIndexErrorBy = cause;
}

bool TramBlock::IsLastCar() const { return _tractor->Trams().back().Get() == this; }

// The start of a step. The tractor has made sure that a cell is planned.

void TramBlock::SetDataBeforeMove() {
    // A new car spends this step without a moving cell or direction, so its own _movingIndex does
    // not make it unstable, and MoveTransform moves no more than the fake.
    if (_isJustCreatedInTunnel) {
        _movingDirection = EDirection4::NOT_DEFINED;
        ClearMovingIndex(EClearedBy::CREATION);
        DriveFakeTram(TunnelWithFake(Index(), EFakeTramType::TO_BOTTOM), _tramType,
                      ETramBlockSpriteType::V_BOTTOM_TAIL);
        return;
    }
    // Both are reset for each step, so that RunOverBlock starts afresh with the next cell.
    _hasBlockRemoved = false;
    _removedBlock = nullptr;
    // Must come first, because the tunnels below are looked up by _movingIndex.
    SetMovingData();

    DriveFakeTram(TunnelWithFake(_movingIndex, EFakeTramType::TO_BOTTOM), _tramType, TramPainterType());
    // When the last car moves off from a downward arch, no car of the train follows to use its
    // fake.
    if (const auto left = TunnelWithFake(Index(), EFakeTramType::TO_BOTTOM); left && IsLastCar())
        left->FakeTram().Hide();
    // _fakeImageTunnel holds one tunnel only. If the cell ahead has a fake of its own, the one in
    // the cell being left is not driven, or it would displace the fake chosen above.
    const Ref<TramTunnel> ahead = LayerManager::it().ObstacleLayer()->GetTramTunnelAt(_movingIndex);
    if (!ahead || ahead->FakeTramType() == EFakeTramType::NONE)
        DriveFakeTram(TunnelWithFake(Index(), EFakeTramType::TO_LEFT_OR_RIGHT), _tramType, TramPainterType());
    AnimateTram(EBlockAnimationType::MOVE);
}

void TramBlock::SetMovingData() {
    _isHeadingForEndPoint = GetNextIndex() == TramTowingTractor::END_POINT_VALUE;
    // The end marker is replaced here, so _movingIndex holds the exit tunnel's cell and can be
    // used for lookups.
    _movingIndex = _isHeadingForEndPoint ? _tractor->DstTunnel() : GetNextIndex();
    _movingDirection = EDirection4::NOT_DEFINED;
    // If the target is none of the four neighbours, the direction stays undefined. The car then
    // does not slide, and PlaceOnCell sets it on its cell at the end of the step.
    for (int side = EDirection4::TOP; side <= EDirection4::LEFT; ++side) {
        const int direction = EDirection4Util::ConvertEDirection4ToEDirection(side);
        if (IndexUtil::GetIndexByDirectionIncludingPlant(Index(), direction) == _movingIndex) _movingDirection = side;
    }
}

void TramBlock::DriveFakeTram(const Ref<TramTunnel>& tunnel, ETramType role, int spriteType) {
    if (!tunnel) return;
    _fakeImageTunnel = tunnel;
    tunnel->FakeTram().SetReadyForFakeTram(role, spriteType, false);
}

// The cell is passed by value now, since Index() may already name the next cell when the wait is
// over.
void TramBlock::SlideBlockAtTail() { StartRoutine(Co_SlideAt(Index())); }

Routine TramBlock::Co_SlideAt(int cell) {
    co_await Seconds(SECONDS_TO_LEAVE_CELL);
    if (!IndexUtil::IsCell(cell)) co_return;
    // The cell must be given up before the slide is asked for, or the car would still hold the
    // place.
    LayerManager::it().BlockLayer()->SetNullAt(cell, this, false);
    BlockSlidingManager::it().SlideBlockTo(cell, 0);
}

// A frame

void TramBlock::MoveTransform(float distance) {
    if (_fakeImageTunnel) {
        // The distance within the step decides, not that of the run: at 20 an upward fake moves
        // and a downward one waits; at 45 it is the other way round.
        const float inStep = _tractor->MovedDistance();
        const bool goesDown = _fakeImageTunnel->FakeTramType() == EFakeTramType::TO_BOTTOM;
        if (goesDown ? inStep > FAKE_TRAM_DISTANCE : inStep < FAKE_TRAM_DISTANCE)
            _fakeImageTunnel->FakeTram().MoveFakeTram(distance);
    }
    if (!_isJustCreatedInTunnel) SetTransformData(distance);
}

void TramBlock::SetTransformData(float distance) {
    const Vector2 target = GetNextPos();
    const float gap = _isHeadingForEndPoint ? SIDE_TUNNEL_GAP : 0;
    Vector3 position = transform->LocalPosition();
    // The limits keep a long frame from overshooting: 3 units short of the target with a distance
    // of 8, the car moves 3, though _movedDistance grows by 8. The gap applies sideways only: a
    // last tunnel at x 200 is reached from the left at 195.
    switch (_movingDirection) {
        case EDirection4::TOP: position.y = std::min(position.y + distance, target.y); break;
        case EDirection4::BOTTOM: position.y = std::max(position.y - distance, target.y); break;
        case EDirection4::RIGHT: position.x = std::min(position.x + distance, target.x - gap); break;
        case EDirection4::LEFT: position.x = std::max(position.x - distance, target.x + gap); break;
        default: break;
    }
    transform->SetLocalPosition(position);
    _movedDistance += distance;
    _lastMovedDistance = distance;
    // _movedDistance counts over the whole run and returns to 0 when the car rests. Once it is
    // past 15, the front car hits the block of a following step in that step's first frame.
    if (_tramType == ETramType::HEAD && _movedDistance >= RUN_OVER_DISTANCE) RunOverBlock();
}

void TramBlock::RunOverBlock() {
    // Set even if the cell turns out to be empty, since it tells how far the car has come.
    _hasBlockRemoved = true;
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(_movingIndex);
    // This runs on every frame after the distance is reached. The remembered block is not removed
    // twice, but a different one that has moved in since is.
    if (!block || block == _removedBlock) return;
    _removedBlock = block;
    BlockRemovalManager::it().RemoveAt(_movingIndex, EBlockRemovalType::TRAM_ATTACK, false);
}

// The end of a step

void TramBlock::OnOneCellMoved() {
    // Taking the flag ends the creation step without using up a planned cell; from the next step
    // on the car drives like the others.
    if (std::exchange(_isJustCreatedInTunnel, false)) {
        _fakeImageTunnel = nullptr;
        AdjustTramZPosition(LayerManager::LAYER_DEPTH_OBSTACLE, true);
        // One that replaces a lost car is made on the open track.
        if (Index() != _tractor->SrcTunnel()) LayerManager::it().BlockLayer()->SetBlockAt(Index(), this);
        return;
    }
    if (_movingIndex < 0) {
        // The train is put right and the warning sent only if the tractor's check holds.
        if (!_tractor->CheckExceptionBeforeMove()) return;
        _tractor->AdjustIndexByWarning();
        return SendMovingIndexWarningLog(_movingIndex);
    }

    EnterMovingCell();
    if (_moves.empty()) return;  // another car was there, and the train has stopped
    ProcessFakeTunnelImage();
    // Erased after the check above, which relies on this step's own entry still being in the plan:
    // empty there can only mean stopped.
    _moves.erase(_moves.begin());
    if (_isHeadingForEndPoint) return OnMovedToExit();
    // With cells left, _movingIndex stays set between steps, so IsStable remains false for the
    // whole run.
    if (!_moves.empty()) return;
    StopAndResetAnimator();
    ClearMovingIndex(EClearedBy::LAST_MOVE);
    _movedDistance = 0;
}

void TramBlock::EnterMovingCell() {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    SetIndex(_movingIndex);
    PlaceOnCell();
    // In the exit tunnel the car takes the index and the position but is not entered in the block
    // layer.
    if (_isHeadingForEndPoint) return;

    // On its way up, the front car must not slip under the block that it is about to run over.
    const int next = _tractor->GetNextIndex(Index());
    const bool climbs = EDirectionUtil::GetDirectionAToB(Index(), next) == EDirection::TOP;
    const Ref<Block> ahead = _tramType == ETramType::HEAD && climbs ? blocks.GetBlockAt(next) : nullptr;
    // Smaller z is nearer the viewer: with the block at -3 and the car at 0, the car goes to -4,
    // and the flag takes it back to 0 at its next cell.
    if (ahead && ahead->transform->LocalPosition().z < transform->LocalPosition().z) {
        transform->SetLocalPosition({Vector2(transform->LocalPosition()), ahead->transform->LocalPosition().z - 1});
        _zPosDirty = true;
    }
    // A cross block that winds up for its flight still holds the cell.
    const Ref<Block> leaving = blocks.GetBlockAt(Index());
    if (leaving && leaving->IsRemoving()) blocks.SetNullAt(Index(), leaving, false);
    blocks.SetBlockAt(Index(), this);
}

void TramBlock::PlaceOnCell() {
    // A pending reset is used up here and gives depth 0 once; otherwise the car keeps its z.
    const float depth = std::exchange(_zPosDirty, false) ? 0 : transform->LocalPosition().z;
    transform->SetLocalPosition({Coordinate::ToBlockPositionIncludingPlant(Index()), depth});
}

void TramBlock::ProcessFakeTunnelImage() {
    // A fake driven in this step is let go. After a downward arch the car stays behind the
    // tunnel's depth until its next cell.
    if (const Ref<TramTunnel> driven = std::exchange(_fakeImageTunnel, nullptr)) {
        if (driven->FakeTramType() == EFakeTramType::TO_BOTTOM)
            AdjustTramZPosition(driven->transform->Position().z, true);
    } else if (const Ref<TramBlock> ahead = _tractor->GetAheadTramBlock(_tramIndex);
               ahead && Index() == _tractor->Rail().GetTailIndex()) {
        // The car ahead has left the board, but its end is still seen in the arch above.
        DriveFakeTram(TunnelWithFake(_tractor->DstTunnel(), EFakeTramType::TO_LEFT_OR_RIGHT), ahead->TramType(),
                      ahead->TramPainterType());
    }
    // PostInit may have given the car this tunnel's depth with no reset pending; from here on it
    // ends at the next cell.
    if (TunnelWithFake(Index(), EFakeTramType::TO_LEFT_OR_RIGHT)) _zPosDirty = true;
}

void TramBlock::OnMovedToExit() {
    StopAllRoutines();
    _arrived = true;
    ClearMovingIndex(EClearedBy::EXIT);
    transform->SetLocalPosition(BlockFactory::HIDE_POS);
    StopAndResetAnimator();
    // Earlier cars are just hidden, so the mission is updated once for the train and not once for
    // each car.
    if (!IsLastCar()) return;

    if (const Ref<TramTunnel> tunnel = TunnelWithFake(Index(), EFakeTramType::TO_LEFT_OR_RIGHT);
        tunnel && tunnel->Direction() == EDirection::TOP)
        tunnel->FakeTram().SetTemporaryFakeTram(_tramType, TramPainterType(), _lastMovedDistance);
    _tractor->UpdateMissionData();
}

// Stops

// Also a car that is half in the last tunnel gives up its step: the board would wait for it for ever.
void TramBlock::StopTram() {
    // This also cancels a waiting Co_SlideAt, so a car halted in mid-step does not lose the cell
    // that it still holds.
    StopAllRoutines();
    // OnOneCellMoved reads the empty plan as the sign that the train was stopped while the car
    // entered its cell.
    _moves.clear();
    _isHeadingForEndPoint = _isJustCreatedInTunnel = false;
    _movedDistance = 0;
    ClearMovingIndex(EClearedBy::STOP);
    AnimateTram(_tramType == ETramType::HEAD ? int(EBlockAnimationType::STOP) : int(EBlockAnimationType::IDLE));
}

void TramBlock::AdjustByWarning(int cell) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const Ref<Block> displaced = blocks.GetBlockAt(cell);
    // Another tram car, or a block whose removal is running, is not pushed to the pool here; it
    // just loses the cell below.
    if (displaced && displaced->Type() != EBlockType::TRAM && !displaced->IsRemoving())
        InGameObjectPoolManager::it().PushBlock(displaced, 0);

    // Must run before SetIndex, while Index() still names the old cell.
    blocks.SetNullAt(Index(), this, false);
    SetIndex(cell);
    ClearMovingIndex(EClearedBy::WARNING);
    blocks.SetNullAt(cell, nullptr, true);
    blocks.SetBlockAt(cell, this);
    PlaceOnCell();
}

void TramBlock::SendMovingIndexWarningLog(int movingIndex) const {
    // The cause goes out as a plain number, 0 for CLEAR up to 5 for WARNING, so reordering
    // EClearedBy would change what the warnings mean.
    InGameWarning::Send("Tram::MovingIndex Error", {{"idx", movingIndex}, {"src", int(_movingIndexErrorBy)}});
}
