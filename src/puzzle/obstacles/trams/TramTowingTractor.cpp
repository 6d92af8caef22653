/*
 * Keeps the line and the cars of one train and answers where they stand. Init only stores the
 * line; the cars come through AddTram, which gives each its number, type and sprite and keeps the
 * front car at index 0. Cells are translated by _rail, with the source tunnel before its first
 * rail and END_POINT_VALUE after its last. At the end UpdateMissionData calls the controller,
 * which calls back into Clear.
 */
#include "puzzle/obstacles/trams/TramTowingTractor.h"

#include <algorithm>
#include <utility>

#include "engine/objects/ComponentClasses.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramController.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(TramTowingTractor);

void TramTowingTractor::Init(TramController& controller, const TramData& line, int carCount) {
    _controller = &controller;
    _rail.Init(line.way);
    _srcTunnel = line.srcTunnelIndex;
    _dstTunnel = line.dstTunnelIndex;
    _blockCount = carCount;
}

void TramTowingTractor::UpdateMissionData() {
    StopAllRoutines();
    MissionManager::it().UpdateMission(EBlockType::TRAM, 0);
    // This must stay last, since the controller clears and destroys this tractor.
    _controller->OnArrived(*this);
}

void TramTowingTractor::Clear() {
    // The list is emptied first, so that IsOn and the other queries no longer see cars that are on
    // their way to the pool.
    for (const Ref<TramBlock>& car : std::exchange(_trams, {})) InGameObjectPoolManager::it().PushBlock(car, 0);
    ClearData();
    // The pending hit sound callback holds this tractor and must not outlive its ride.
    CancelInvokes();
}

// _isMovingCars is left out, because MoveTrams sets it back itself at its end.
void TramTowingTractor::ClearData() {
    _isMoving = _isPlayingHitSound = _halfMovedTriggered = false;
    _currentVelocity = _movedDistance = 0;
    _isStable = true;
}

// Its line

int TramTowingTractor::GetNextIndex(int cell) const {
    const bool isHole = LayerManager::it().BoardLayer()->GetTypeAt(cell) == EBoardTileType::NOT_EXIST;
    return isHole ? _rail.GetHeadIndex() : _rail.GetNext(cell);
}

int TramTowingTractor::GetBeforeIndex(int cell) const {
    const int position = _rail.PositionOf(cell);
    // A cell off the line has position -1, and CellAt(-2) gives -1 as well, since the cast to
    // size_t makes it larger than any way.
    return position == 0 ? _srcTunnel : _rail.CellAt(position - 1);
}

// Its cars

// The stage's own cars come in the order of their cells; all later ones are coupled on behind.
void TramTowingTractor::AddTram(TramBlock& car) {
    if (std::ranges::count(_trams, Ref<TramBlock>(&car)) > 0) return;
    const int cell = car.Index();
    // A car drawn from the tunnel is made on the cell of the last car, so IsOn is true for it and
    // it goes to the end of the list.
    const bool isPlacedByStage = _rail.HasIndex(cell) && !IsOn(cell);
    SetTramBlockType(car, isPlacedByStage ? GetTramIndexOnInitial(cell) : int(_trams.size()));
    SetTramBlockSprite(car, cell);
    _trams.emplace_back(&car);
    if (isPlacedByStage) SortTram();
}

// Counts the stage's cars further along the way, so the number doesn't depend on the order in
// which cars are added. With cars on the first three rails, the one on the second rail has one
// ahead and gets 1.
int TramTowingTractor::GetTramIndexOnInitial(int cell) const {
    const StageData& stage = StageDataManager::it().stageData;
    const auto ahead = _rail.Way().begin() + _rail.PositionOf(cell) + 1;
    return int(std::count_if(ahead, _rail.Way().end(),
                             [&stage](int rail) { return stage.GetBlockDataAt(rail) == EBlockType::TRAM; }));
}

void TramTowingTractor::SortTram() {
    std::stable_sort(_trams.begin(), _trams.end(), [this](const Ref<TramBlock>& lhs, const Ref<TramBlock>& rhs) {
        // The furthest along comes first. A car that is not on a rail has position -1 and sorts to
        // the back.
        return _rail.PositionOf(lhs->Index()) > _rail.PositionOf(rhs->Index());
    });
}

void TramTowingTractor::SetTramBlockType(TramBlock& car, int tramIndex) const {
    // The only car of a train is HEAD, not TAIL, because index 0 is tested first below. While cars
    // are missing, the last one out is still MIDDLE.
    const ETramType behindHead = tramIndex + 1 == _blockCount ? ETramType::TAIL : ETramType::MIDDLE;
    car.SetPlaceInTrain(tramIndex, tramIndex == 0 ? ETramType::HEAD : behindHead);
}

void TramTowingTractor::SetTramBlockSprite(TramBlock& car, int cell) const {
    car.Draw(_rail, cell, GetNextIndex(cell), LayerManager::it().BoardLayer()->GetTypeAt(cell));
}

Ref<TramBlock> TramTowingTractor::CarAt(int tramIndex) const {
    // A negative index becomes a huge size_t and gives null, so asking for the car ahead of the
    // front one is allowed.
    return size_t(tramIndex) < _trams.size() ? _trams[size_t(tramIndex)] : nullptr;
}

Ref<TramBlock> TramTowingTractor::LeadingCar() const {
    const Ref<TramBlock> head = CarAt(0);
    return head && head->IsOnItsWay() ? head : nullptr;
}

std::vector<Ref<TramBlock>> TramTowingTractor::CarsOut() const {
    // A copy, so callers can loop over it while a move changes _trams.
    std::vector<Ref<TramBlock>> cars = _trams;
    std::erase_if(cars, [](const Ref<TramBlock>& car) { return car->Arrived(); });
    return cars;
}

int TramTowingTractor::GetTramIndex(int tramIndex) const {
    const Ref<TramBlock> car = CarAt(tramIndex);
    return car ? car->Index() : -1;
}

bool TramTowingTractor::IsOn(int cell) const {
    return std::ranges::any_of(_trams, [cell](const Ref<TramBlock>& car) { return car->Index() == cell; });
}

bool TramTowingTractor::HasCarNextTo(int cell) const {
    return std::ranges::any_of(_trams, [&](const Ref<TramBlock>& car) {
        return GetNextIndex(car->Index()) == cell || GetBeforeIndex(car->Index()) == cell;
    });
}
