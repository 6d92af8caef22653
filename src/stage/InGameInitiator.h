#pragma once

#include <functional>

#include "engine/objects/Routine.h"

class InGameUI;

// The first seconds of a stage: the camera comes closer, the display slides in, and the blocks fade in.
class InGameInitiator {
public:
    static void DisplayUI(InGameUI& display, std::function<void()> onShown);
    static void DisplayUIForEveryoneTube();  // the camera alone

    static float CameraSize();  // of play; it shows more of the height on nearly square screens

    static constexpr float CAMERA_ZOOM_IN_SIZE = 20;            // by which it is larger at first
    static constexpr float CAMERA_ZOOM_IN_TIME = 0.5f;          // seconds, like those below
    static constexpr float OBJECT_INITIAL_FADING_TIME = 0.05f;  // from one diagonal to the next
    static constexpr float BLOCK_FADE_IN_ANIMATION_TIME = 0.83f;

private:
    static constexpr float SECONDS_BEFORE_BLOCKS = 0.25f;

    static void ZoomIn();
    static Routine Co_FadeBlocksIn(std::function<void()> onShown);
};
