/*
 * Runs the trains of a stage and routes questions about cells to them. Init builds the rails and
 * then one tractor for each train of a usable line; the cars come in later through AddTram. The
 * lookups share FindTractor, which scans _tractors in running order, so the first match is the
 * train whose turn comes first. When a train ends, OnArrived drops it and sends out the next one
 * between the same two tunnels.
 */
#include "puzzle/obstacles/trams/TramController.h"

#include <utility>

#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "puzzle/obstacles/trams/TramBlock.h"
#include "puzzle/obstacles/trams/TramTowingTractor.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

// The call runs during static initialization. Rails without a car are enough to need the sheet,
// and so is a car without rails.
static const bool loadsTrams = StageSheets::Add(
    "trams", [](const StageData& stage) { return stage.HasTramTile() || stage.HasBlockByType(EBlockType::TRAM); });

template <class Rule> Ref<TramTowingTractor> TramController::FindTractor(Rule isWanted) const {
    for (const Ref<TramTowingTractor>& tractor : _tractors)
        if (tractor && isWanted(*tractor)) return tractor;
    return nullptr;
}

void TramController::Init() {
    _railController.Init();
    InitTramTractor();
}

void TramController::InitTramTractor() {
    const StageData& stage = StageDataManager::it().stageData;
    for (const TramData& line : stage.obstacleData.TramDatas()) {
        // A rejected line gets no tractors, but _railController still holds its rails, so rail
        // lookups go on answering for its cells.
        if (const std::string_view nonsense = line.Nonsense(stage); !nonsense.empty()) {
            Log::Error("The tram line of cell " + std::to_string(line.index) + " " + std::string(nonsense));
            continue;
        }
        // A tramCount of {3, 2} makes two tractors, the one with 3 cars first. OnArrived relies on
        // this order to find the next train.
        for (const int carCount : line.tramCount) {
            _tractors.push_back(
                Template::Load(TramTowingTractor::TRACTOR_PREFAB_PATH)->Instantiate<TramTowingTractor>());
            _tractors.back()->Init(*this, line, carCount);
        }
    }
}

// The cars are the block layer's to put away.
void TramController::Clear() {
    // The list is emptied before the first object is destroyed, so a lookup made during the loop
    // finds no train.
    for (const Ref<TramTowingTractor>& tractor : std::exchange(_tractors, {}))
        if (tractor) GameObject::Destroy(tractor->gameObject);
}

// Of the trains that pass its cell, it joins the one that it touches, or else the first.
Ref<TramTowingTractor> TramController::AddTram(TramBlock& car) {
    const int cell = car.Index();
    // All trains of a line claim the same cells, and so do two lines at a crossing. A neighbouring
    // car is therefore the better sign, and the plain line test is just the fallback.
    Ref<TramTowingTractor> tractor =
        FindTractor([cell](const auto& train) { return train.IsOnLine(cell) && train.HasCarNextTo(cell); });
    if (!tractor) tractor = FindTractor([cell](const auto& train) { return train.IsOnLine(cell); });

    if (tractor) tractor->AddTram(car);
    else Log::Error("AddTram::tractors.Count == 0");
    return tractor;
}

void TramController::OnArrived(TramTowingTractor& tractor) {
    const int source = tractor.SrcTunnel(), destination = tractor.DstTunnel();
    // It must leave the list before the search below, because it has the same tunnels and would be
    // found as its own successor.
    std::erase(_tractors, Ref<TramTowingTractor>(&tractor));
    tractor.Clear();
    GameObject::Destroy(tractor.gameObject);

    const Ref<TramTowingTractor> next =
        FindTractor([&](const auto& train) { return train.SrcTunnel() == source && train.DstTunnel() == destination; });
    if (!next) return;
    const Ref<TramBlock> head = TramBlock::CreateInTunnel(source);
    // The next cell of the source tunnel is the first rail. If that is free, a hit on the new head
    // sets the train going; otherwise the train waits for the rail to clear.
    if (next->IsMovableIndex(next->GetNextIndex(source))) head->GetAttacked(nullptr);
    else next->WaitForRemovalInFrontOfTunnel(source);
    SoundManager::Instance().PlaySFX("Object_Tram_Start");
}

void TramController::WarningAt(int cell) {
    if (const Ref<TramTowingTractor> tractor = GetTractorAt(cell)) tractor->AdjustIndexByWarning();
}

bool TramController::IsAllTramStable() const {
    // IsStable is false just during the warm-up, so cars that are moving or still have planned
    // cells are asked for separately.
    return !FindTractor([](const auto& train) { return !train.IsStable() || train.HasMovingTram(); });
}

bool TramController::HasTramMovingTo(int cell) const {
    return bool(
        FindTractor([cell](const auto& train) { return train.IsMovingTo(cell) && !train.TemporaryStopRequried(); }));
}

bool TramController::HasTramMovingTo(int cell, const TramTowingTractor& excluded) const {
    // END_POINT_VALUE is the same number for every line, so two trains driving into different
    // tunnels would otherwise seem to want one cell. Trains that pause do count here, unlike in
    // the overload above.
    return cell != TramTowingTractor::END_POINT_VALUE &&
           FindTractor([&](const auto& train) { return &train != &excluded && train.IsMovingTo(cell); });
}

Ref<TramTowingTractor> TramController::GetTractorAt(int cell) const {
    return FindTractor([cell](const auto& train) { return train.IsOn(cell); });
}
