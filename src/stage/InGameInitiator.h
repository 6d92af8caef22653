#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Block;
class InGameUI;

// The first second of a stage: the camera comes closer, the display slides in, and the blocks fade in from corner to corner.
class InGameInitiator {
public:
    static constexpr float CAMERA_ZOOM_IN_TIME = 0.5f;
    static constexpr float OBJECT_INITIAL_FADING_TIME = 0.05f;           // from one diagonal to the next
    static constexpr float BLOCK_FADE_IN_ANIMATION_TIME = 0.83f;

    static void DisplayUI(InGameUI& display, std::function<void()> onShown);
    static void DisplayUIForEveryoneTube();          // the camera alone

private:
    static void ZoomIn();
    static Routine Co_FadeBlocksIn(std::function<void()> onShown);
    static void FadeBlockAfterDelay(const Ref<Block>& block, float delay);
};
