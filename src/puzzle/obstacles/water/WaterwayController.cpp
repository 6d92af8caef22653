/*
 * Moves everything on the flowing waterways one cell on, in a single pass. Proccess collects the
 * cells, resets the counts and starts leaves, blocks and obstacles, each by its own layer. Every
 * layer reports to OnObjectMoved once per cell, empty ones included, and when all three have
 * reported for all cells the facility is told. The flag _isProcessing opens and closes the pass,
 * and reports outside it are ignored.
 */
#include "puzzle/obstacles/water/WaterwayController.h"

#include <algorithm>
#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/ChildBlockManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"
#include "puzzle/obstacles/weather/WeatherManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"

// A single cell where ChildBlockManager finds a whole stops the entire way, not just that cell.
static bool FlowsNow(const WaterwayData& waterway) {
    if (waterway.isDependentOnRain && !WeatherManager::it().IsRaining()) return false;
    return std::ranges::none_of(waterway.way, [](int cell) { return ChildBlockManager::it().GetWholeAt(cell) >= 0; });
}

// The last cell leads back to the first, also on a way that is not circular. In {5, 6, 7}, 5 gives
// 6, 7 gives 5, and 9 gives -1.
static int NextCellOf(const std::vector<int>& way, int cell) {
    const auto place = std::ranges::find(way, cell);
    if (place == way.end()) return -1;
    return place + 1 == way.end() ? way.front() : place[1];
}

void WaterwayController::Clear() {
    // Tweens may still end after this; with the flag down their reports change nothing.
    _isProcessing = false;
    for (const Ref<Block>& block : std::exchange(_flowingBlocks, {}))
        if (block) InGameObjectPoolManager::it().PushBlock(block, 0);
}

bool WaterwayController::IsFlowingAt(int cell) const {
    return _isProcessing && std::ranges::find(_updatedIndice, cell) != _updatedIndice.end();
}

bool WaterwayController::HasFlowableWaterway() const {
    return std::ranges::any_of(StageDataManager::it().stageData.WaterwayDataList(), FlowsNow);
}

// Empty cells report at once, so the pass is set up before anything moves.
bool WaterwayController::Proccess() {
    if (!HasFlowableWaterway()) return false;
    const std::vector<WaterwayData>& waterways = StageDataManager::it().stageData.WaterwayDataList();
    _movedLeaves = _movedBlocks = _movedObstacles = 0;
    _updatedIndice.clear();
    for (const WaterwayData& waterway : waterways)
        if (FlowsNow(waterway)) _updatedIndice.insert(_updatedIndice.end(), waterway.way.begin(), waterway.way.end());
    const auto nextCellOf = [&waterways](int cell) {
        for (const WaterwayData& waterway : waterways)
            if (const int next = FlowsNow(waterway) ? NextCellOf(waterway.way, cell) : -1; next >= 0) return next;
        // A cell on no flowing way stays where it is.
        return cell;
    };
    if (BushBunnyController* bunnies = MissionBlockManager::it().BushBunnyController())
        bunnies->FollowBushes(nextCellOf, MOVING_SPEED);
    // The flag must be up before the first move, or the reports of empty cells would be dropped
    // and the pass would never end.
    _isProcessing = true;
    SoundManager::Instance().PlaySFX("Block_Water_Move");

    for (const WaterwayData& waterway : waterways) {
        if (!FlowsNow(waterway)) continue;
        if (waterway.isCircular) FlowCircular(waterway.way);
        else FlowOneWay(waterway.way);
    }
    return true;
}

void WaterwayController::FlowCircular(const std::vector<int>& way) {
    const LayerManager& layers = LayerManager::it();
    for (size_t i = 0; i < way.size(); ++i) {
        const int from = way[i], to = way[(i + 1) % way.size()];
        layers.BoardLayer()->MoveFloatingObject(from, to, MOVING_SPEED);
        layers.BlockLayer()->FlowBlock(from, to, MOVING_SPEED);
        layers.ObstacleLayer()->FlowObstacles(from, to, MOVING_SPEED);
    }
}

void WaterwayController::FlowOneWay(const std::vector<int>& way) {
    const LayerManager& layers = LayerManager::it();
    std::vector<Ref<Block>> blocks;
    // All blocks are taken off the layer before any is moved, so no arrival can meet a cell that
    // is yet to be cleared. From here until they arrive, _flowingBlocks keeps them within reach of
    // Clear.
    for (const int cell : way) {
        blocks.push_back(layers.BlockLayer()->GetBlockAt(cell));
        layers.BlockLayer()->SetNullAt(cell, nullptr, true);
    }
    // Only the block of the last cell sinks, to come up again at the first.
    for (size_t i = 0; i < way.size(); ++i) MoveBlock(blocks[i], way[(i + 1) % way.size()], i + 1 == way.size());

    // A way of 4 cells makes 3 moves here and one sinking below, which gives the 4 reports each
    // layer owes.
    for (size_t i = 0; i + 1 < way.size(); ++i) {
        layers.BoardLayer()->MoveFloatingObject(way[i], way[i + 1], MOVING_SPEED);
        layers.ObstacleLayer()->FlowObstacles(way[i], way[i + 1], MOVING_SPEED);
    }
    layers.BoardLayer()->SinkRise(way.back(), way.front(), END_SINK_TIME);
    layers.ObstacleLayer()->SinkRise(way.back(), way.front(), END_SINK_TIME);
}

void WaterwayController::MoveBlock(Ref<Block> block, int destination, bool sinkRequired) {
    // An empty cell counts as moved, for the pass waits for one report per cell.
    if (!block) return OnObjectMoved(EInGameLayerType::BLOCK);
    _flowingBlocks.push_back(block);
    const Vector2 position = Coordinate::ToBlockPosition(destination);
    const auto arrive = [this, block, destination] { OnBlockArrived(block, destination); };
    if (!sinkRequired) return block->MoveTo(position, MOVING_SPEED, arrive);
    block->Sink(SINK_TIME, [block, position, arrive] {
        // The jump to the first cell falls between sinking and rising, so the block is not seen
        // crossing the board.
        block->transform->SetLocalPosition(position);
        block->Rise(END_RISE_TIME, arrive);
    });
}

void WaterwayController::OnBlockArrived(Ref<Block> block, int cell) {
    // Once it stands on the board the block must leave this list, or Clear would push it to the
    // pool from here. The report comes last, since it may end the pass, and the block has to be in
    // place by then.
    std::erase(_flowingBlocks, block);
    block->SetIndex(cell);
    LayerManager::it().BlockLayer()->SetBlockAt(cell, block);
    OnObjectMoved(EInGameLayerType::BLOCK);
}

void WaterwayController::OnObjectMoved(EInGameLayerType layer) {
    if (!_isProcessing) return;
    ++(layer == EInGameLayerType::BOARD   ? _movedLeaves
       : layer == EInGameLayerType::BLOCK ? _movedBlocks
                                          : _movedObstacles);
    // The slowest layer decides. With ways of 4 and 3 cells each count must reach 7; 7 leaves and
    // 7 blocks with 6 obstacles still wait.
    if (std::min({_movedLeaves, _movedBlocks, _movedObstacles}) < _updatedIndice.size()) return;
    // The pass is closed before the facility hears of it, so IsFlowingAt is already false during
    // that call and a new pass started there keeps its flag.
    _isProcessing = false;
    InGameController::Instance().Facility()->OnFacilityWorked(_updatedIndice);
}
