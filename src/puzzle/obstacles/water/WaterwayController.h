#pragma once

// Moves blocks, obstacles and leaves along the waterways of a stage.
class WaterwayController {
public:
    static constexpr float SINK_TIME = 0.1f;            // seconds

    void OnObjectMoved(int /*layerType*/) {}            // one thing of that layer has arrived
};
