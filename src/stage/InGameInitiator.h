#pragma once

#include <functional>

#include "engine/objects/Routine.h"

class InGameUI;

// The first seconds of a stage: the camera comes closer, the display slides in, and the blocks fade in.
class InGameInitiator {
public:
    static void DisplayUI(InGameUI& display, std::function<void()> onShown);
    static void DisplayUIForEveryoneTube();  // the camera alone

    static float CameraSize();  // the camera's size during play; nearly square screens show more of the height

    static constexpr float CAMERA_ZOOM_IN_SIZE = 20;            // how much larger the camera's size is at the start
    static constexpr float CAMERA_ZOOM_IN_TIME = 0.5f;          // seconds, like those below
    static constexpr float OBJECT_INITIAL_FADING_TIME = 0.05f;  // from one diagonal to the next
    static constexpr float BLOCK_FADE_IN_ANIMATION_TIME = 0.83f;

private:
    static constexpr float SECONDS_BEFORE_BLOCKS = 0.25f;

    static void ZoomIn();
    static Routine Co_FadeBlocksIn(std::function<void()> onShown);
};
