#include "world/camera/TownSights.h"

#include "engine/values/Text.h"
#include "world/Town.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"
#include "world/touch/WorldTouchController.h"

namespace {

struct Sights {
    GameConfig::EWorldInfo world;
    const char* buildings;  // the beginnings of their names

    friend std::ostream& operator<<(std::ostream& out, const Sights& sights) { return out << sights.world; }
};

class TownInView : public Town, public testing::WithParamInterface<Sights> {
protected:
    TownInView() : Town(GetParam().world) {}

    // Whole buildings may stand beside the view, but one has its middle in it.
    std::string Seen() const {
        std::string seen;
        const auto look = [&](const BaseMapObjectData& thing) {
            const Vector2 foot = ExtensionMethod::ConvertToWorldPosition(thing.Index);
            const Vector2 middle = foot + Vector2{0, thing.Edge.Center().y};
            for (const std::string& name : Text::Split(GetParam().buildings, ' '))
                if (thing.Name.starts_with(name) && CameraUtil::IsWorldPositionInScreen(middle, 0))
                    seen += thing.Name + " ";
        };
        for (const auto& [name, structure] : map->Map()->StructureList()) look(structure);
        for (const auto& scenery : map->Map()->EnvStructureList()) look(scenery);
        return seen;
    }
};

INSTANTIATE_TEST_SUITE_P(
    , TownInView,
    testing::Values(Sights{GameConfig::world_1, "LIGHTHOUSE BAKERY ROOF FRONT TEAROOM EVENT01 cottage"},
                    Sights{GameConfig::world_2, "JAM_KITCHEN HILL_MILL AEA04 cottage"},
                    Sights{GameConfig::summer_19, "AREA_SUMMER01"}, Sights{GameConfig::halloween_19, "HALLOWEEN"}));

}  // namespace

TEST_P(TownInView, HoweverFarThePlayerDragsAndZooms) {
    constexpr int HEIGHT = 480;
    OpenWindow(1152, HEIGHT);
    ASSERT_TRUE(Boot());
    const auto camera = WorldCameraController::Instance();
    for (const int width : {640, 1152}) {
        Screen::Close();
        OpenWindow(width, HEIGHT);
        WorldTouchController::Instance()->SetTouchEnable(true);
        for (const float size : {GameConfig::WORLD_CAMERA_ZOOM_MIN_LIMIT, camera->MaxSize() - 1}) {
            for (int direction = 0; direction < 8; ++direction) {
                camera->SetInitializePosition();
                CameraUtil::SetOrthoSize(size);
                const float angle = float(direction) * 0.785f;
                const Vector2 start{float(width) / 2, HEIGHT / 2.f};
                camera->StartDrag();
                camera->UpdateDrag(start, start + Vector2{std::cos(angle), std::sin(angle)} * 9000, {});
                Frames(20, 0.1);
                const std::string where =
                    Text::Format("{0}_{1}_{2}_{3}", int(GetParam().world), width, int(size), direction);
                Picture("edge_" + where);
                EXPECT_NE(Seen(), "") << where;
                camera->StopDrag();  // and it glides on
                Frames(20, 0.1);
                EXPECT_NE(Seen(), "") << where << " after gliding";
            }
        }
    }
}
