#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "world/WorldScene.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"
#include "world/camera/WorldCameraLimits.h"
#include "world/touch/WorldTouchController.h"

namespace {

struct MoveWatch : Object {
    std::vector<Vector2> told;
    void OnMove(Vector3 position) {
        EXPECT_EQ(Vector2(position), Vector2(CameraUtil::MainPosition())) << "told before the camera stands there";
        told.push_back(position);
    }
};

class WorldCamera : public WorldScene {
protected:
    void SetUp() override {
        ASSERT_TRUE(Boot());
        camera = WorldCameraController::Instance();
        WorldTouchController::Instance()->SetTouchEnable(true);
    }

    Vector2 Place() const { return camera->CameraPosition(); }
    static float Size() { return CameraUtil::OrthoSize(); }
    static Vector2 Under(Vector2 pixel) { return CameraUtil::Camera()->ScreenToWorld(pixel); }

    // Two fingers around a point; they stay down.
    static void Pinch(Vector2 centre, float from, float to) {
        Input::Press(centre - Vector2{from, 0}, 0);
        Input::Press(centre + Vector2{from, 0}, 1);
        Frames(1);
        Input::MoveTo(centre - Vector2{to, 0}, 0);
        Input::MoveTo(centre + Vector2{to, 0}, 1);
        Wait(1);
    }
    static void LiftBoth() {
        Input::Release(0);
        Input::Release(1);
        Wait(1);
    }

    // 1 is on the map's edge.
    float FarthestCorner() const {
        using namespace GameConfig;
        const Vector2 middle{WORLD_CAMERA_TOP_LIMIT.x, WORLD_CAMERA_LEFT_LIMIT.y};
        const Rect view = CameraUtil::Camera()->View();
        return std::max(middle.x - view.x, view.Right() - middle.x) / (WORLD_CAMERA_RIGHT_LIMIT.x - middle.x) +
               std::max(middle.y - view.y, view.Top() - middle.y) / (WORLD_CAMERA_TOP_LIMIT.y - middle.y);
    }

    Ref<WorldCameraController> camera;
};

TEST_F(WorldCamera, OpensOnTheEntranceAndTellsOnlyOfChanges) {
    EXPECT_LT((Place() - Vector2{(33 - 35) * 34.5f, (33 + 35) * 17.25f}).Length(), 0.5f);
    MoveWatch watch;
    camera->OnMovePosition.Add(watch, &MoveWatch::OnMove);
    Frames(5);
    EXPECT_TRUE(watch.told.empty());
    camera->DoZoom(0, 0, EEase::LINEAR, {});
    Frames(5);
    EXPECT_EQ(watch.told.size(), 1u);
    Drag({600, 300}, {500, 300});
    EXPECT_GT(watch.told.size(), 3u);
    EXPECT_EQ(watch.told.back(), Place());
}

TEST_F(WorldCamera, FollowsADragGlidesOnAndIsCaughtByAFinger) {
    for (const int hand : {0, Input::MOUSE}) {
        camera->SetInitializePosition();
        Input::Press({600, 300}, hand);
        Frames(2);
        Input::MoveTo({580, 300}, hand);
        Frames(1);
        const Vector2 held = Under({580, 300});
        Input::MoveTo({400, 350}, hand);
        Wait(1);
        EXPECT_LT((Under({400, 350}) - held).Length(), 1) << "the map stays under the finger";
        Input::Release(hand);
        Wait(0.5);
        EXPECT_LT((Under({400, 350}) - held).Length(), 1) << "a finger that rested throws nothing";
    }

    camera->SetInitializePosition();
    Drag({600, 300}, {500, 300}, 10);
    const Vector2 released = Place();
    Wait(3);
    const Vector2 rest = Place();
    EXPECT_GT(rest.x, released.x + 100);
    Wait(1);
    EXPECT_EQ(Place(), rest);

    Drag({50, 300}, {1100, 300}, 4);
    const Vector2 flung = Place();
    Frames(1);
    EXPECT_NEAR(flung.x - Place().x, 2000 * FRAME, 0.5);
    Tap({300, 300});
    const Vector2 caught = Place();
    Wait(0.5);
    EXPECT_EQ(Place(), caught);
}

TEST_F(WorldCamera, ZoomsAboutTheFingersAndSpringsBack) {
    const Vector2 centre{700, 400}, held = Under(centre);
    Pinch(centre, 100, 120);
    EXPECT_NEAR(Size(), 300, 0.5);
    EXPECT_LT((Under(centre) - held).Length(), 1);
    LiftBoth();

    Pinch(centre, 30, 300);
    EXPECT_EQ(Size(), 140);
    LiftBoth();
    EXPECT_EQ(Size(), 240);

    Pinch(centre, 300, 30);
    EXPECT_EQ(Size(), 520);
    EXPECT_EQ(map->uiCamera()->size, 520);
    LiftBoth();
    EXPECT_EQ(Size(), 420);
}

TEST_F(WorldCamera, TheWheelZoomsAboutThePointer) {
    const Vector2 pointer{900, 200}, held = Under(pointer);
    Input::MoveTo(pointer, Input::MOUSE);
    for (const auto& [turns, size] : {std::pair{2, 300}, {20, 240}, {-20, 420}}) {
        Input::TurnWheel(float(turns));
        Wait(1);
        EXPECT_EQ(Size(), size);
        EXPECT_LT((Under(pointer) - held).Length(), 1);
    }
    WorldTouchController::Instance()->SetTouchEnable(false);
    Input::TurnWheel(3);
    Wait(1);
    EXPECT_EQ(Size(), 420);
}

TEST_F(WorldCamera, NeverLooksBeyondTheMap) {
    for (const int width : {640, 852, 1067, 1152}) {  // 4:3, 16:9, 20:9 and the widest
        Screen::Close();
        OpenWindow(width, 480);
        for (const float size : {140.0f, 240.0f, 420.0f, std::min(520.0f, CameraUtil::LargestSizeOnMap())}) {
            CameraUtil::SetOrthoSize(size);
            for (float x = -2600; x <= 2600; x += 130) {
                for (float y = -300; y <= 2600; y += 100) {
                    CameraUtil::SetMainPosition(CameraUtil::GetComputedPosition({x, y}, true));
                    ASSERT_LE(FarthestCorner(), 1.001f) << width << " wide, size " << size << ", " << x << "," << y;
                }
            }
        }
    }
    CameraUtil::SetOrthoSize(420);
    camera->SetCameraPosition(9000, 9000);
    Frames(1);
    EXPECT_NEAR(FarthestCorner(), 1, 0.002);
    camera->StartPinch({500, 240}, 1);
    camera->UpdatePinch({500, 240}, 0.01f, 1);
    Frames(4, 0.1);
    EXPECT_GT(Size(), 480);
    EXPECT_LE(FarthestCorner(), 1.001f);
}

TEST_F(WorldCamera, EachFlightReportsOnce) {
    std::string log;
    const auto note = [&](char letter) { return [&log, letter] { log += letter; }; };
    camera->DoZoom(0, 5, EEase::LINEAR, note('a'));
    EXPECT_EQ(Size(), 420);
    camera->DoZoom(1, 0, EEase::LINEAR, note('b'));
    Wait(0.5);
    EXPECT_NEAR(Size(), 330, 4);
    camera->DoZoom(0.2f, 0.5f, EEase::OUT_BACK, note('c'));
    EXPECT_EQ(log, "ab");

    camera->DoMove(0.3f, 200, 1000, EEase::IN_OUT_SINE, [&] {
        log += 'd';
        camera->DoMove(0.3f, -200, 900, EEase::LINEAR, note('e'));
    });
    Wait(1);
    EXPECT_EQ(log, "abcde");
    EXPECT_EQ(Place(), (Vector2{-200, 900}));

    camera->DoMove(1, 200, 900, EEase::LINEAR, note('f'));
    Wait(0.5);
    WorldTouchController::Instance()->SetTouchEnable(false);
    EXPECT_EQ(log, "abcdef");
    Wait(1);
    EXPECT_NEAR(Place().x, 0, 10);
    EXPECT_EQ(log, "abcdef");
}

TEST_F(WorldCamera, SettlesOnWhatItFollows) {
    const auto a = GameObject::Create(), b = GameObject::Create();
    a->transform->SetPosition({100, 900, 50});
    b->transform->SetPosition({300, 1100, 70});
    camera->AddFollowingTarget(a);
    camera->AddFollowingTarget(b);
    Wait(6);
    EXPECT_EQ(Place(), (Vector2{200, 1000}));
    GameObject::Destroy(b);
    Wait(6);
    EXPECT_EQ(Place(), (Vector2{100, 900}));
}

}  // namespace
