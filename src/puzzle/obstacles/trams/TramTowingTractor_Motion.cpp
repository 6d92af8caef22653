/*
 * Carries out the ride of a train. A hit calls Move, which adds a planned cell to the cars and
 * restarts Co_Move; its phases set the speed and pass a distance per frame to MoveTrams. MoveTrams
 * opens a step with OnFirstMoveOnCell, shifts the cars, and closes the step with OnOneCellMoved
 * after one BLOCK_WIDTH. _isMoving, _currentVelocity and _movedDistance survive a restart, so a
 * hit during the ride prolongs it without a jolt.
 */
#include <algorithm>

#include "engine/Time.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramController.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"
#include "sound/SoundManager.h"

// A hit

void TramTowingTractor::Move() {
    if (_trams.empty()) return;
    // A blocked train plans nothing: the hit is spent on the stop animation.
    if (!IsMovable()) return _trams.front()->AnimateTram(EBlockAnimationType::STOP);
    for (const Ref<TramBlock>& car : _trams)
        if (car->IsOnItsWay()) car->AddMove(1);
    // The old ride must end before the new one starts, or both would move the cars. A hit during
    // the warm-up starts that wait afresh, while one during the ride skips it.
    StopAllRoutines();
    StartRoutine(Co_Move());
}

void TramTowingTractor::PlayHitSound() {
    if (_isPlayingHitSound) return;
    _isPlayingHitSound = true;
    SoundManager::Instance().PlaySFX("Object_Tram_Start2");
    Invoke(HIT_SOUND_SECONDS, [this] { _isPlayingHitSound = false; });
}

// What is in the way

bool TramTowingTractor::IsMovable() const {
    const Ref<TramBlock> head = LeadingCar();
    // A rolling train accepts further hits whatever lies ahead, since the way is tested again at
    // each cell. The same holds once the head has gone into the tunnel.
    return _isMoving || !head || IsMovableIndex(GetNextIndex(head->Index()));
}

bool TramTowingTractor::IsMovableIndex(int cell) const {
    // A cell held by one of its own cars is no obstacle, as the train moves as a whole.
    if (IsOn(cell)) return true;
    if (BlockStableJudgeManager::it().IsBusy(cell)) return false;
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(cell);
    if (!block) return true;
    // A block that trams can't remove is in the way until its own removal has begun. One that they
    // can remove is in the way just while an obstacle locks it.
    if (!EBlockTypeUtil::IsTramRemovableBlockType(block->Type())) return block->IsRemoving();
    return !LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell);
}

bool TramTowingTractor::MustGiveWay() const {
    const Ref<TramBlock> head = LeadingCar();
    return head && _controller->HasTramMovingTo(head->GetNextIndex(), *this);
}

bool TramTowingTractor::TemporaryStopRequried() const {
    if (_trams.empty()) return false;
    // The rainbow halts a train even when its head is already in the tunnel. The tests below look
    // at the cell ahead of the head and need one.
    if (BlockSlidingManager::it().IsAllStoppedBy(BlockStopper::EStoppedBy::RAINBOW_BLOCK)) return true;
    const Ref<TramBlock> head = LeadingCar();
    if (!head) return false;

    const int ahead = LayerManager::it().BlockLayer()->GetBlockTypeAt(head->MovingIndex());
    const bool isDoubleBomb =
        ahead == EBlockType::SPECIAL_DOUBLE_BOMB_LV_1 || ahead == EBlockType::SPECIAL_DOUBLE_BOMB_LV_2;
    return (isDoubleBomb && head->HasBlockRemoved()) || BlockSwapManager::it().IsSwappingBlock(head->MovingIndex());
}

// Where it goes

bool TramTowingTractor::HasMovingTram() const {
    return std::ranges::any_of(_trams, [](const Ref<TramBlock>& car) {
        return !car->Arrived() && (car->MovingIndex() >= 0 || car->MovesCount() > 0);
    });
}

bool TramTowingTractor::IsMovingTo(int cell) const {
    return cell >= 0 && std::ranges::any_of(_trams, [cell](const Ref<TramBlock>& car) {
               return !car->Arrived() && (car->MovingIndex() == cell || car->GetNextIndex() == cell);
           });
}

bool TramTowingTractor::IsMovingToDstTunnel() const {
    if (_trams.empty()) return false;
    return _trams.back()->IsHeadingEndPoint() || _trams.front()->GetNextIndex() == END_POINT_VALUE ||
           _trams.back()->MovesCount() >= int(CarsOut().size());
}

// Cars arrive in their order.
bool TramTowingTractor::HasOnlyLastTram() const {
    // With a single car the index is -1 and CarAt gives null, which counts as having nobody ahead.
    const Ref<TramBlock> lastButOne = CarAt(int(_trams.size()) - 2);
    return !_trams.empty() && !_trams.back()->Arrived() && (!lastButOne || lastButOne->Arrived());
}

// The longest way left decides, so braking waits for the car with the most to go. With no car out
// it is 0, which also ends the acceleration.
float TramTowingTractor::GetRemainLength() const {
    float longest = 0;
    for (const Ref<TramBlock>& car : _trams)
        if (!car->Arrived()) longest = std::max(longest, car->GetRemainLength());
    return longest;
}

// The ride. Any move can stop or end the train and this routine with it, so each is followed by a wait.

Routine TramTowingTractor::Co_Move() {
    // The hit may come from inside MoveTrams. The new ride then waits a frame, so that the loop
    // over the cars is finished before they are moved again.
    if (_isMovingCars) co_await NextFrame();
    co_await Co_WarmUp();
    // The warm-up sets _isMoving, so false here means that its obstacle check has stopped the
    // train.
    if (!_isMoving) co_return;
    co_await Co_Accelerate(_currentVelocity);
    co_await Co_MoveUniformMotion();
    co_await Co_SlowDown(_currentVelocity);
}

Routine TramTowingTractor::Co_WarmUp() {
    if (!_isMoving) {
        _isStable = false;
        co_await Seconds(WARM_UP_SECONDS);
    }
    if (TemporaryStopRequried()) co_await NextFrame();
    _isStable = _isMoving = true;

    const Ref<TramBlock> head = LeadingCar();
    // The way is tested here only from a standstill at a cell border. A train caught in mid-step
    // must first finish that step.
    if (!head || _movedDistance != 0 || _currentVelocity != 0) co_return;
    if (MustGiveWay() || !IsMovableIndex(GetNextIndex(head->Index()))) StopAllTramsByObstacle();
}

Routine TramTowingTractor::Co_Accelerate(float initialVelocity) {
    float time = 0;
    // The body runs at least once, so even a short ride gets some speed before
    // Co_MoveUniformMotion, which doesn't add any. From rest, 120 / 240 = 0.5 seconds lead to full
    // speed.
    do {
        while (TemporaryStopRequried()) co_await NextFrame();
        time += float(Time::smooth);
        _currentVelocity = std::min(initialVelocity + ACCELERATION * time, MAX_SPEED);
        MoveTrams(_currentVelocity * float(Time::smooth));
        co_await NextFrame();
    } while (GetRemainLength() > REMAIN_LENGTH_TO_VELOCITY_DOWN);
}

Routine TramTowingTractor::Co_MoveUniformMotion() {
    while (HasMovingTram()) {
        while (TemporaryStopRequried()) co_await NextFrame();
        MoveTrams(_currentVelocity * float(Time::smooth));
        co_await NextFrame();
        if (HasOnlyLastTram()) co_await NextFrame();
        if (GetRemainLength() <= REMAIN_LENGTH_TO_VELOCITY_DOWN) co_return;
    }
}

Routine TramTowingTractor::Co_SlowDown(float initialVelocity) {
    float time = 0;
    while (HasMovingTram()) {
        // The braking clock stands still during a pause, so the train goes on at the speed it had.
        if (!TemporaryStopRequried()) {
            const float frame = float(Time::smooth);
            time = std::min(time + frame, SLOW_DOWN_SECONDS);
            // Others brake evenly: from 120, half of the 0.5 seconds leaves 60. The last car gains
            // speed instead.
            _currentVelocity = HasOnlyLastTram() ? std::min(_currentVelocity + LAST_CAR_ACCELERATION * frame, MAX_SPEED)
                                                 : initialVelocity * (1 - time / SLOW_DOWN_SECONDS);
            // MoveTrams ignores a distance of 0, and this loop ends only when no car has cells
            // left, so a train that has braked to nothing must creep on to the border.
            MoveTrams(_currentVelocity > 0 ? _currentVelocity * frame : SMALLEST_STEP);
        }
        co_await NextFrame();
    }
    _currentVelocity = 0;
    _isMoving = false;
}

// A step from cell to cell, frame by frame

void TramTowingTractor::MoveTrams(float distance) {
    // A _movedDistance of 0 marks the start of a step, which may be refused. Once past the start,
    // the checks are not repeated until the next cell.
    if (distance <= 0 || (_movedDistance <= 0 && !OnFirstMoveOnCell())) return;

    _isMovingCars = true;
    // Moving a car can stop the train or change _trams, so the size and _isMoving are read anew
    // each round; iterators could become invalid here.
    for (size_t i = 0; i < _trams.size() && _isMoving; ++i)
        if (!_trams[i]->Arrived()) _trams[i]->MoveTransform(distance);
    if (_isMoving) _movedDistance += distance;
    if (_movedDistance >= GameConfig::BLOCK_HALF_WIDTH && !_halfMovedTriggered) OnHalfMoved();
    if (_movedDistance >= GameConfig::BLOCK_WIDTH) OnOneCellMoved();
    _isMovingCars = false;
}

bool TramTowingTractor::OnFirstMoveOnCell() {
    const auto hasNoPlan = [](const Ref<TramBlock>& car) { return car->IsOnItsWay() && car->MovesCount() == 0; };
    // One car without a planned cell holds up the whole train, which keeps the cars from being
    // pulled apart.
    if (std::ranges::any_of(_trams, hasNoPlan) || MustGiveWay()) {
        StopAllTramsByObstacle();
        return false;
    }
    if (!CheckExceptionBeforeMove()) return false;

    // The new car must exist before the loop below, so that it is drawn and prepared with the
    // others. A train of 3 with one car out is complete after two steps.
    if (int(_trams.size()) < _blockCount) AddNewTailTram();
    else _trams.back()->SlideBlockAtTail();

    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    for (const Ref<TramBlock>& car : CarsOut()) {
        SetTramBlockSprite(*car, car->Index());
        car->SetDataBeforeMove();
        if (car->MovingIndex() < 0) continue;
        for (const int cell : {car->Index(), car->MovingIndex()})
            if (const Ref<TramTunnel> tunnel = obstacles.GetTramTunnelAt(cell)) tunnel->DisplayArrowMotion();
    }
    return true;
}

void TramTowingTractor::AddNewTailTram() {
    const Ref<TramBlock> last = _trams.back();
    const auto car = Cast<TramBlock>(InGameObjectPoolManager::it().GetBlockAt(last->Index(), EBlockType::TRAM));
    car->SetJustCreatedInTunnel();
    // It gets one planned cell less than the car ahead of it: 2 when that one has 3.
    car->AddMove(last->MovesCount() - 1);
}

// A car that will enter a tunnel from below comes forward, so that it is seen in the arch.
void TramTowingTractor::OnHalfMoved() {
    _halfMovedTriggered = true;
    for (const Ref<TramBlock>& car : CarsOut()) {
        // This drops cars without a target (-1) as well as those bound for END_POINT_VALUE,
        // neither of which is a cell on the board.
        if (!_rail.HasIndex(car->MovingIndex())) continue;
        const int next = _rail.GetNext(car->MovingIndex());
        const int above = IndexUtil::GetIndexByDirection(car->MovingIndex(), EDirection::TOP);
        const Ref<TramTunnel> tunnel = LayerManager::it().ObstacleLayer()->GetTramTunnelAt(above);
        // After the last rail comes END_POINT_VALUE and not a cell, so the drive into the
        // destination tunnel needs its own test.
        if (tunnel && (next == above || next == END_POINT_VALUE))
            car->AdjustTramZPosition(tunnel->transform->Position().z, false);
    }
}

void TramTowingTractor::OnOneCellMoved() {
    _halfMovedTriggered = false;
    // What exceeds BLOCK_WIDTH is dropped, not carried over. The exact 0 is what makes MoveTrams
    // open a new step.
    _movedDistance = 0;
    const std::vector<Ref<TramBlock>> cars = CarsOut();
    // All old cells are emptied before any car goes on, so that no car is wiped from a cell it has
    // just taken from the one ahead. A car just made in the tunnel shares the cell of the car
    // before it, which empties it for both.
    for (const Ref<TramBlock>& car : cars)
        if (!car->IsJustCreatedInTunnel()) LayerManager::it().BlockLayer()->SetNullAt(car->Index(), car, false);
    for (const Ref<TramBlock>& car : cars)
        if (_isMoving) car->OnOneCellMoved();

    const Ref<TramBlock> head = LeadingCar();
    // Co_WarmUp tested just the first cell of the ride, so the following one is tested after each
    // step, while the cars stand exactly on their cells.
    if (head && head->GetNextIndex() >= 0 && !IsMovableIndex(head->GetNextIndex())) StopAllTramsByObstacle();
}
