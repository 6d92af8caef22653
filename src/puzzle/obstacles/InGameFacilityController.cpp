/*
 * Starts the controllers for water, drones and warps that the stage data calls for, and passes the
 * board's questions on to them. Their pointers stay null where the stage lacks the facility, so
 * the questions test them first and a missing controller holds nothing up. Process gives the water
 * at most one run for each number of used moves, and OnFacilityWorked sets the board going again
 * after cells have changed. Warps are asked about from the entrance with a direction, or from the
 * fed cell, whose upstream place follows from its gravity.
 */
#include "puzzle/obstacles/InGameFacilityController.h"

#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/drones/DroneController.h"
#include "puzzle/obstacles/warps/WarpController.h"
#include "puzzle/obstacles/water/WaterwayController.h"
#include "puzzle/obstacles/weather/WeatherManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"

InGameFacilityController::InGameFacilityController() = default;
InGameFacilityController::~InGameFacilityController() = default;

void InGameFacilityController::Init() {
    // The controller is stored before its Init runs, so whatever Init calls can already reach it
    // through this class.
    const auto begin = []<class T>(std::unique_ptr<T>& controller) {
        controller = std::make_unique<T>();
        controller->Init();
    };
    const StageData& stage = StageDataManager::it().stageData;
    if (stage.HasWaterway()) begin(_waterwayController);
    if (stage.facilityData.HasDroneData()) begin(_droneController);
    if (stage.facilityData.HasWarpData()) begin(_warpController);
}

// The water waits until the player has made a move.
void InGameFacilityController::PostInit() {
    // Process does nothing while the number of used moves equals this one.
    _lastTurnProcessed = InGameController::Instance().TurnCounter()->UsedTurn();
}

void InGameFacilityController::Clear() {
    // The pointer is dropped only after Clear, which can therefore still reach its controller
    // through this class. A second call finds null and does nothing.
    const auto end = [](auto& controller) {
        if (controller) controller->Clear();
        controller.reset();
    };
    end(_waterwayController);
    end(_droneController);
    end(_warpController);
}

// Water

bool InGameFacilityController::Process() {
    const InGameController& stage = InGameController::Instance();
    const int turn = stage.TurnCounter()->UsedTurn();
    if (!_waterwayController || turn == _lastTurnProcessed || stage.MissionChecker()->IsClearOrFail()) return false;
    // Noted before the water runs, and only when it may run. If the last turn was 4 and 5 moves
    // are used, the first call works and later ones in that turn return false.
    _lastTurnProcessed = turn;
    return _waterwayController->Proccess();
}

void InGameFacilityController::OnFacilityWorked(const std::vector<int>& updatedCells) {
    // The table is renewed before blocks are checked, matched or set sliding, so that none of
    // these steps works with the one from before the change.
    GravityManager::it().UpdateTable();
    LayerManager::it().BlockLayer()->CheckBabyBlockArrived();
    BlockStableJudgeManager::it().Look();
    InGameController::Instance().Touch()->SetIsTouchable(true);

    // Only the changed cells are searched for matches. If there are some, their removal takes the
    // place of the slide.
    const auto matches = BlockBoardManager::it().GetMatchedBlockInfos(updatedCells);
    if (matches.empty()) BlockSlidingManager::it().SlideAllBlocks();
    else BlockRemovalManager::it().RemoveMatchedBlockInfos(matches);
}

// What the board waits for

bool InGameFacilityController::CheckStable() const {
    // A missing controller counts as being at rest. The weather has no controller here and is
    // asked in each stage.
    return !(_droneController && _droneController->HasFlyingDrone()) &&
           !(_waterwayController && _waterwayController->IsProcessing()) && !WeatherManager::it().IsProcessing();
}

// Narrower than CheckStable: a drone that flies to another cell keeps the board waiting, but not
// this cell.
bool InGameFacilityController::IsStableAt(int cell) const {
    if (_waterwayController && _waterwayController->IsFlowingAt(cell)) return false;
    return !_droneController ||
           !(_droneController->IsFlyingDroneTarget(cell) || _droneController->IsDronePuttingDownAt(cell));
}

// A block that sinks with its leaf must not be in the middle of a swap.
bool InGameFacilityController::CheckTouchable() const {
    return (!_droneController || _droneController->CheckTouchable()) && !WeatherManager::it().IsProcessing();
}

// Warps

// From where the cell's gravity brings blocks: a cell, or a place outside the board.
static int PlaceUpstreamOf(int cell) {
    return IndexUtil::GetPlantIndexByDirection(cell, GravityManager::it().GetGravityAt(cell));
}

bool InGameFacilityController::HasSrcWarpAt(int cell, int direction) const {
    return _warpController && _warpController->HasSrcWarpAt(cell, direction);
}

bool InGameFacilityController::HasDstWarpAt(int index, int originCell) const {
    return _warpController && _warpController->HasDstWarpAt(index, originCell);
}

bool InGameFacilityController::CheckWarpToSlide(int cell, int direction) const {
    // HasSrcWarpAt is false without a controller, so the lines from here on can use
    // _warpController without a test of their own.
    if (!HasSrcWarpAt(cell, direction) || _warpController->HasBlockOnDstWarpExit(cell, direction)) return false;
    const int gravity = EDirection4Util::ConvertEDirectionToEDirection4(GravityManager::it().GetGravityAt(cell));
    const int cradle = _warpController->GetDstWarpIndex(cell, gravity).Cradle();
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    // A negative cradle is no cell, so the obstacle layer must not be asked about it, and nothing
    // there can block the way. Otherwise either of the two covers on the cradle stops the slide.
    return cradle < 0 || !(obstacles.HasBubbleWrapAt(cradle) || obstacles.HasZarUzuziDhieldAt(cradle));
}

bool InGameFacilityController::IsMovingToSrcWarp(int from, int to) const {
    if (!_warpController) return false;
    // A place outside the board carries its side in its index, and the direction is one less than
    // the side: side 3 gives direction 2. Between two cells the direction follows from where they
    // lie.
    const bool leavesBoard = BlockPlantManager::IsExternalPlantIndex(to);
    return HasSrcWarpAt(from, leavesBoard ? BlockPlantManager::GetExternalPlantSide(to) - 1
                                          : EDirection4Util::GetDirectionAToB(from, to));
}

// The fed cell is the origin here, and the place upstream of it is where the warp's exit must be.
// The answer depends on gravity, so the same cell can stop being a cradle when its gravity turns.
bool InGameFacilityController::IsWarpCradleIndex(int cell) const {
    return _warpController && _warpController->HasDstWarpAt(PlaceUpstreamOf(cell), cell);
}

// Without warps this is -1, which is no cell.
int InGameFacilityController::GetSrcWarpIndexByDstCradleIndex(int cell) const {
    return _warpController ? _warpController->GetSrcWarpIndex(PlaceUpstreamOf(cell), cell).index : -1;
}

Ref<Block> InGameFacilityController::GetBlockOnSrcWarp(int cell) const {
    return _warpController ? _warpController->GetBlockOnSrcWarpEntrance(PlaceUpstreamOf(cell), cell) : nullptr;
}
