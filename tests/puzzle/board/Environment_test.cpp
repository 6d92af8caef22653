/*
 * Checks the animated scenery beside the board: its answers to taps, its shaking with the camera,
 * and what stays when a stage starts again. The fixture builds a board, adds a main camera, and
 * takes the layer and its motion from the LayerManager. Shown() reads the current animation, which
 * the tests use to follow the state from idle to an answer and back.
 */
#include "Board.h"
#include "Headless.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Skeleton.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/background/EnvironmentCharactorEffector.h"
#include "puzzle/board/background/InGameBGMotion.h"

namespace {

class Environment : public Headless {
protected:
    Environment() : _board("colours 1 2 3\nboard\n    1 2 3\n    2 3 1") {
        const Ref<GameObject> eye = GameObject::Create("Main Camera");
        // The camera is marked by its tag as the main one, and the shaking test expects this very
        // camera to move.
        eye->tag = "MainCamera";
        eye->transform->SetLocalPosition({568, 320, -1000});
        camera = eye->AddComponent<Camera>();
        layer = LayerManager::it().EnvironmentLayer();
        motion = layer->gameObject->GetComponentInChildren<InGameBGMotion>();
    }
    std::string Shown() const { return motion->GetComponent<Skeleton>()->AnimationName(); }
    void TapProp(const char* name) const { Tap(WindowPoint(motion->transform->Find(name)->Position())); }

    Ref<Camera> camera;
    Ref<EnvironmentLayer> layer;
    Ref<InGameBGMotion> motion;

private:
    // Declared last, so it is built after the references above and destroyed before them.
    Board _board;
};

TEST_F(Environment, AnswersTaps) {
    EXPECT_EQ(Shown(), "idle_1");
    TapProp("touch_1");
    EXPECT_EQ(Shown(), "touch_1");
    TapProp("touch_0");
    EXPECT_EQ(Shown(), "touch_1") << "one after the other";
    Wait(1);
    EXPECT_EQ(Shown(), "idle_1");

    // Whoever goes on gets to see something else.
    for (int tap = 1; tap < InGameBGMotion::MULTIPLE_TOUCH_COUNT; ++tap) {
        TapProp("touch_0");
        EXPECT_EQ(Shown(), "touch_0") << tap;
        Wait(0.1);
    }
    // This is tap number MULTIPLE_TOUCH_COUNT on the prop since it was last idle. The tap ignored
    // above, while the other prop was moving, doesn't count towards it.
    TapProp("touch_0");
    EXPECT_EQ(Shown(), "multiple_touch_0");
    Wait(1.5);
    EXPECT_EQ(Shown(), "idle_1");

    // The id is the number after the underscore; without one the result is -1.
    EXPECT_EQ(InGameBGMotion::GetClickedObjectId("touch_x"), -1);
    EXPECT_EQ(InGameBGMotion::GetClickedObjectId("prop_12"), 12);
}

TEST_F(Environment, ShakesWhenALargeBlastGoesOff) {
    const Vector3 rest = camera->transform->Position();
    // A blast along a line is too small to move anything, so the figure stays idle.
    layer->Shake(EBlockType::SPECIAL_MATCH_4_H);
    EXPECT_EQ(Shown(), "idle_1");
    layer->Shake(EBlockType::SPECIAL_MATCH_LT);
    EXPECT_EQ(Shown(), "shake_0");
    // The shift is looked for in the middle of the shaking; a second later the camera must be back
    // at its rest position.
    Frames(4);
    EXPECT_NE(camera->transform->Position().x, rest.x);
    Wait(1);
    EXPECT_NEAR(camera->transform->Position().x, rest.x, 0.001);
    EXPECT_EQ(Shown(), "idle_1");
    layer->Shake(EBlockType::SPECIAL_CLEANER);
    EXPECT_EQ(Shown(), "shake_1");
    // Clearing cuts the shaking short and returns to idle without waiting for its end.
    layer->Clear();
    EXPECT_EQ(Shown(), "idle_1");
}

TEST_F(Environment, KeepsItsPlaceWhenAStageStartsAgain) {
    EXPECT_EQ(motion->transform->LocalPosition().x, 1106);
    // With true the scenery survives, with false it is replaced. The old object must go, or the
    // layer would hold two.
    layer->Init(true);
    EXPECT_TRUE(motion);
    layer->Init(false);
    EXPECT_FALSE(motion) << "a new one has taken its place";
    EXPECT_EQ(layer->gameObject->GetComponentsInChildren<InGameBGMotion>().size(), 1);
}

TEST_F(Environment, AnnouncesTheWeatherOnce) {
    const auto character =
        Template::Load(EnvironmentCharactorEffector::PREFAB_PATH)->Instantiate<EnvironmentCharactorEffector>();
    character->Init();
    int announced = 0;
    // The character reports once and then destroys itself, which empties the reference held here.
    character->Play("rain1", [&] { ++announced; });
    EXPECT_EQ(character->GetComponent<Skeleton>()->AnimationName(), "rain1");
    Wait(3);
    EXPECT_EQ(announced, 1);
    EXPECT_FALSE(character) << "it has gone";
}

}  // namespace
