#include "engine/Isometric.h"
#include "engine/drawing/Texture.h"
#include "engine/values/Text.h"
#include "world/Town.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"

namespace {

class SecondWorld : public Town {
protected:
    SecondWorld() : Town(GameConfig::world_2) {}
};

}  // namespace

class SecondWorldAtWidth : public SecondWorld, public testing::WithParamInterface<int> {};

// Its camera has no bound at the upper left, and the lake lies at the lower left.
TEST_P(SecondWorldAtWidth, TheLandGoesOnAsFarAsTheCameraCanLook) {
    const int width = GetParam();
    OpenWindow(width, 480);
    BuildTown();
    constexpr uint32_t MAGENTA = 0xFFFF00FF;
    map->mainCamera()->background = {1, 0, 1, 1};
    for (const float size : {240.f, 360.f}) {
        for (const Vector2 wanted : {Vector2{-600, 2200}, {-1000, 2200}, {-2200, 2200}, {0, 2200}}) {
            CameraUtil::SetOrthoSize(size);
            WorldCameraController::Instance()->SetCameraPosition(wanted.x, wanted.y);
            Frames(2);
            Picture(Text::Format("edge_{0}_{1}_{2}", width, size, -wanted.x));
            const auto picture = TakePicture();
            const auto topRow = picture->Pixels().end() - width;
            for (int x = 0; x < width; x += 16) {
                const Vector2 ground = map->mainCamera()->ScreenToWorld({float(x), 479});
                const bool isLake = ExtensionMethod::ConvertToIndex(Isometric::GroundBelow(ground)).x <= 20;
                ASSERT_TRUE(isLake || topRow[x] != MAGENTA) << width << " wide, size " << size;
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Each, SecondWorldAtWidth, testing::Values(640, 1152), testing::PrintToStringParamName());
