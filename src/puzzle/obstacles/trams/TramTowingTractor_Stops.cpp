#include <algorithm>

#include "engine/Log.h"
#include "puzzle/InGameWarning.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"

void TramTowingTractor::StopAllTramsByObstacle() {
    for (const Ref<TramBlock>& car : CarsOut()) car->StopTram();
    StopAllRoutines();
    ClearData();
    if (GetTramIndex(0) == _srcTunnel) WaitForRemovalInFrontOfTunnel(_srcTunnel);
}

// No match can reach a train in its tunnel.
void TramTowingTractor::WaitForRemovalInFrontOfTunnel(int tunnel) {
    StartRoutine(Co_WaitForRemoveAndMove(CarAt(0), GetNextIndex(tunnel)));
}

Routine TramTowingTractor::Co_WaitForRemoveAndMove(Ref<TramBlock> car, int cell) {
    do co_await Seconds(WAITING_POLL_SECONDS);
    while (!IsMovableIndex(cell));
    car->GetAttacked(nullptr);
}

// The check before each step

bool TramTowingTractor::CheckExceptionBeforeMove() {
    if (AreCarsInOrder()) return true;
    AdjustIndexByWarning();
    return false;
}

// Mends on its way what needs no stop.
bool TramTowingTractor::AreCarsInOrder() {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    std::vector<int> held, entered;
    for (int i = 0; i < int(_trams.size()); ++i) {
        const Ref<TramBlock> car = CarAt(i);
        if (!car->IsOnItsWay()) continue;
        if (car->Index() < 0) car->SetIndex(FindLostCell(i));
        const int cell = car->Index();
        if (!IsOnLine(cell)) return false;
        if (std::ranges::count(held, cell) > 0) {
            RemoveTram(i);
            return false;
        }
        if (car->MovingIndex() >= 0 && std::ranges::count(entered, car->MovingIndex()) > 0) return false;
        held.push_back(cell);
        entered.push_back(car->MovingIndex());

        if (blocks.GetBlockAt(cell).Get() != car.Get()) blocks.SetBlockAt(cell, car);
        if (car->MovesCount() == 0) return false;
    }
    return true;
}

// Where a car belongs, by its neighbours.
int TramTowingTractor::FindLostCell(int tramIndex) const {
    if (const Ref<TramBlock> ahead = GetAheadTramBlock(tramIndex))
        return ahead->Arrived() ? _rail.GetTailIndex() : GetBeforeIndex(ahead->Index());
    if (_trams.size() == 1) return _rail.GetHeadIndex();
    return GetTramIndex(1) < 0 ? -1 : GetNextIndex(GetTramIndex(1));
}

void TramTowingTractor::RemoveTram(int tramIndex) {
    GameObject::Destroy(CarAt(tramIndex)->gameObject);
    _trams.erase(_trams.begin() + tramIndex);
    for (int i = tramIndex; i < int(_trams.size()); ++i) SetTramBlockType(*CarAt(i), i);
}

// Re-seating

void TramTowingTractor::AdjustIndexByWarning() {
    StopAllTramsByObstacle();
    AdjustTramIndice();
}

// The foremost car that is on the rails keeps its cell, and the others line up with it.
void TramTowingTractor::AdjustTramIndice() {
    const auto anchor = std::ranges::find_if(
        _trams, [this](const Ref<TramBlock>& car) { return car->IsOnItsWay() && _rail.HasIndex(car->Index()); });
    if (anchor == _trams.end()) {
        Log::Warning("No car of a tram is on its rails, so they stay where they are");
        return SendWarningLog(-1);
    }

    const int anchorIndex = int(anchor - _trams.begin()), anchorPosition = _rail.PositionOf((*anchor)->Index());
    for (int i = 0; i < int(_trams.size()); ++i) {
        const int cell = _rail.CellAt(anchorPosition + anchorIndex - i);
        if (cell < 0 || !CarAt(i)->IsOnItsWay()) continue;
        CarAt(i)->AdjustByWarning(cell);
        SetTramBlockSprite(*CarAt(i), cell);
    }
    SendWarningLog(anchorPosition);
}

void TramTowingTractor::SendWarningLog(int anchorPosition) const {
    Log::Warning("The cars of a tram were in disorder");
    InGameWarning::Send("Tram::AdjustTramIndice", {{"normal", anchorPosition}, {"tramCount", int(_trams.size())}});
}
