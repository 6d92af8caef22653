#pragma once

// Upright screens, for which some pictures of the world are made.
class Resolution {
public:
    static constexpr float SCREEN_WIDTH = 640, SCREEN_HEIGHT = 1136;

    static void SetResolution();  // the world's camera shows just this width
};
