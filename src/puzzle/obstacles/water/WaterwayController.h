#pragma once

// What the water carries along.
enum class EInGameLayerType { BOARD = 1, BLOCK = 2, OBSTACLE = 4 };

// Moves blocks, obstacles and leaves along the waterways of a stage.
// Not built: water on the board
class WaterwayController {
public:
    static constexpr float SINK_TIME = 0.1f;  // seconds

    void OnObjectMoved(EInGameLayerType /*layer*/) {}  // one thing of that layer has arrived
};
