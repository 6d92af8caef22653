#pragma once

#include <vector>

#include "engine/objects/Object.h"

class Block;
struct WaterwayData;

// What the water carries along.
enum class EInGameLayerType { BOARD = 1, BLOCK = 2, OBSTACLE = 4 };

// Moves blocks, obstacles and leaves along the waterways of a stage, one cell in each pass. What leaves the last cell
// of a waterway that is no ring sinks there and rises at the first. A block that reaches over several cells, such as an
// open book, dams its waterway up.
class WaterwayController {
public:
    static constexpr float MOVING_SPEED = 0.35f;  // seconds from cell to cell
    static constexpr float SINK_TIME = 0.1f;      // seconds

    void Init() { *this = {}; }
    void Clear();

    // One pass. False when nothing flows; else the facility controller hears of its end, perhaps within this call.
    bool Proccess();
    void OnObjectMoved(EInGameLayerType layer);  // each layer reports once for each cell, also for an empty one

    bool IsProcessing() const { return _isProcessing; }
    bool IsFlowingAt(int cell) const;  // its block is on the way to the next cell
    bool HasFlowableWaterway() const;

private:
    static constexpr float END_SINK_TIME = MOVING_SPEED * 0.3f, END_RISE_TIME = MOVING_SPEED * 0.7f;

    static void FlowCircular(const std::vector<int>& way);
    void FlowOneWay(const std::vector<int>& way);
    void MoveBlock(Ref<Block> block, int destination, bool sinkRequired);
    void OnBlockArrived(Ref<Block> block, int cell);

    bool _isProcessing = false;
    std::vector<int> _updatedIndice;  // the cells that flow in this pass
    size_t _movedLeaves = 0, _movedBlocks = 0, _movedObstacles = 0;
    std::vector<Ref<Block>> _flowingBlocks;  // between two cells, and so in neither
};
