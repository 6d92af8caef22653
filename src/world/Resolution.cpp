#include "world/Resolution.h"

#include "engine/drawing/Screen.h"
#include "world/camera/CameraUtil.h"

void Resolution::SetResolution() {
    const float width = float(Screen::Width()), height = float(Screen::Height());
    if (width * SCREEN_HEIGHT != height * SCREEN_WIDTH) CameraUtil::SetOrthoSize(height * (SCREEN_WIDTH / 2 / width));
}
