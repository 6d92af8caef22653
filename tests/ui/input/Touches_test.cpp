/*
 * Checks how finger input becomes touch phases, map drags, pinches and camera zoom. A listening
 * component writes every call into one text, so a test compares both the calls and their order.
 * The fixture plays the map's owner: in each frame it advances the engine, then asks the pinch
 * handler and, unless a pinch is on, the drag handler. Distances of a pinch are given as fractions
 * of the window's width of 1136.
 */
#include "Headless.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/values/Text.h"
#include "ui/input/DragHandler.h"
#include "ui/input/PinchHandler.h"
#include "ui/input/PinchZoom.h"
#include "ui/input/QorTouchManager.h"
#include "ui/input/TouchUtil.h"

namespace {

constexpr int MOUSE = Input::MOUSE;

// Writes down what the fingers do, and what the map's camera is told.
class TouchEar : public Component, public TouchDelegate, public IMapGestures {
public:
    // Writes one entry per phase and call, the phase as its number and then how many touches are
    // in it.
    void OnTouches(ETouchPhase phase, const std::vector<Touch>& touches) override {
        heard += std::to_string(int(phase)) + "x" + std::to_string(touches.size()) + " ";
    }
    void StartDrag() override { heard += "drag "; }
    // Writes how far the finger has moved from the start it is told, so a drag that has just begun
    // gives 0.
    void UpdateDrag(Vector3 start, Vector3 current, Vector3) override {
        heard += Text::From(current.x - start.x) + " ";
    }
    void StopDrag() override { heard += "stop "; }
    void CancelDrag() override { heard += "cancel "; }
    void StartPinch(Vector3 centre, float distance) override {
        heard += "pinch@" + Text::From(centre.x) + "=" + Text::Format("{0:0.00}", distance) + " ";
    }
    void UpdatePinch(Vector3, float distance, float start) override {
        heard += Text::Format("{0:0.00}/{1:0.00} ", distance, start);
    }
    void StopPinch() override { heard += "end "; }

    // Hands over what was heard and empties it, so each check sees only what came since the one
    // before.
    std::string Heard() { return std::exchange(heard, ""); }
    std::string heard;
};

class Touches : public Headless {
protected:
    // As the map's owner does it in every frame.
    void FollowMap() {
        Frames(1);
        // Both states are taken before the handlers run. Drag must learn that a pinch was on in
        // this frame even if Pinch() has just ended it.
        const bool isDown = TouchUtil::IsTouching(), wasPinching = pinch.IsPinching();
        // Time and place of a press are kept only when the first finger comes down, not when a
        // drag or pinch is already going on.
        if (isDown && !_wasDown && !drag.IsDragging && !wasPinching) {
            _downAt = Time::real;
            drag.DragStartPos = TouchUtil::GetTouch0()->Position;
        }
        if (!isDown) drag.LongTouchProcessed = false;
        pinch.Pinch();
        // Pinch has precedence: while it is on, the drag handler isn't asked at all, and so hears
        // of the change only afterwards through wasPinching.
        if (!pinch.IsPinching()) drag.Drag(wasPinching, _wasDown, _downAt);
        // Set last, because the steps above need the state of the frame before.
        _wasDown = isDown;
    }

    Ref<TouchEar> ear = GameObject::Create("Ear")->AddComponent<TouchEar>();
    DragHandler drag;
    PinchHandler pinch;

private:
    bool _wasDown = false;
    double _downAt = 0;
};

TEST_F(Touches, AreKnownByWhatTheyDo) {
    auto& manager = QorTouchManager::it();
    manager.AddCallback(*ear);
    manager.AddCallback(*ear);
    // Added twice and removed once, the ear is still told, and once for each event.
    manager.RemoveCallback(*ear);
    Frames(1);
    EXPECT_EQ(ear->Heard(), "");
    Input::Press({100, 100}, MOUSE);
    Frames(1);
    EXPECT_TRUE(manager.Contains(ETouchPhase::BEGAN));
    Frames(1);
    Input::MoveTo({130, 100}, MOUSE);
    Frames(1);
    ASSERT_EQ(manager.GetTouchCount(ETouchPhase::MOVED), 1);
    EXPECT_EQ(manager.GetTouches(ETouchPhase::MOVED)[0].delta, Vector2(30, 0));
    Input::Release(MOUSE);
    Frames(2);
    // The numbers are the order of events: 0 pressed, 2 held still, 1 moved, 3 released. The
    // second frame after the release adds nothing.
    EXPECT_EQ(ear->Heard(), "0x1 2x1 1x1 3x1 ");

    manager.isMultiTouch = true;
    Input::Press({100, 100}, 0);
    Input::Press({200, 100}, 1);
    Frames(1);
    Input::MoveTo({110, 100}, 0);
    Input::MoveTo({210, 100}, 1);
    Input::Press({300, 100}, 2);
    Frames(1);
    // Fingers of the same phase come in one call. In the second frame the new finger is told
    // before the two that moved.
    EXPECT_EQ(ear->Heard(), "0x2 0x1 1x2 ");
    GameObject::DestroyNow(ear->gameObject);  // without a word
    // The fingers are still down, so the manager has something to tell in this frame and must
    // notice that the ear is gone.
    Frames(1);
}

TEST_F(Touches, ThoseThatAreOverDoNotCount) {
    EXPECT_FALSE(TouchUtil::IsTouching() || TouchUtil::GetTouch0());
    EXPECT_EQ(TouchUtil::AverageTouchPos(), Vector2());
    Input::Press({50, 60}, MOUSE);
    Frames(1);
    EXPECT_EQ(TouchUtil::TouchCount(), 1);
    EXPECT_EQ(TouchUtil::AverageTouchPos(), Vector2(50, 60));
    Input::Release(MOUSE);
    Frames(1);

    Input::Press({100, 100}, 4);
    Input::Press({300, 200}, 7);
    Frames(1);
    Input::Release(4);
    Frames(1);
    EXPECT_EQ(TouchUtil::TouchCount(), 1);
    EXPECT_EQ(TouchUtil::GetTouch0()->FingerId, 7);
    // In the frame of its release the first finger no longer counts and isn't given as touch 0,
    // but its place is still part of the average: (100 + 300) / 2 = 200 and (100 + 200) / 2 = 150.
    EXPECT_EQ(TouchUtil::AverageTouchPos(), Vector2(200, 150));
}

TEST_F(Touches, OneFingerDragsTheMap) {
    drag.Init(ear);
    pinch.Init(ear);
    Input::Press({100, 100});
    FollowMap();
    // Five units stay under the threshold of about 11, so neither the drag nor a call comes yet.
    Input::MoveTo({105, 100});  // less than a hundredth of the window
    FollowMap();
    EXPECT_EQ(ear->Heard(), "");
    // The finger rests long enough for a long touch, which must not keep it from dragging later.
    for (int i = 0; i < 32; ++i) FollowMap();
    EXPECT_TRUE(drag.LongTouchProcessed);
    Input::MoveTo({150, 100});
    FollowMap();
    Input::MoveTo({170, 100});
    FollowMap();
    Input::Release();
    FollowMap();
    // The drag counts from where it begins, not from the press: 0 at 150, then 20 at 170.
    EXPECT_EQ(ear->Heard(), "drag 0 20 stop ");
    EXPECT_FALSE(drag.LongTouchProcessed);

    Input::Press({100, 100}, 1);
    FollowMap();
    Input::MoveTo({150, 100}, 1);
    FollowMap();
    Input::Press({100, 200}, 2);
    FollowMap();
    // The pinch takes over without a "stop" for the drag. Its centre and distance are left out of
    // the comparison.
    EXPECT_EQ(ear->Heard().substr(0, 13), "drag 0 pinch@");
    Input::Release(1);  // the other one doesn't take the drag over
    FollowMap();
    // One finger remains down after the pinch, and the drag is called off instead of going on from
    // there.
    EXPECT_EQ(ear->Heard(), "end cancel ");
}

TEST_F(Touches, TwoFingersZoomTheMap) {
    drag.Init(ear);
    pinch.Init(ear);
    Input::Press({0, 100}, 1);
    Input::Press({284, 100}, 2);
    Input::Press({568, 100}, 3);
    FollowMap();
    EXPECT_EQ(ear->Heard(), "cancel ");  // three don't
    Input::Release(1);
    FollowMap();
    // The two that remain stand at 284 and 568: their centre is 426 and their distance 284 / 1136
    // = 0.25.
    EXPECT_EQ(ear->Heard(), "pinch@426=0.25 ");
    Input::MoveTo({852, 100}, 3);
    FollowMap();
    Input::Press({0, 0}, 4);
    FollowMap();
    // The fingers are now 568 apart, which is 0.50, told beside the 0.25 they began with. A
    // further finger changes nothing, since the pinch keeps to its own two.
    EXPECT_EQ(ear->Heard(), "0.50/0.25 0.50/0.25 ");
    Input::Release(2);
    FollowMap();
    // When one of its fingers leaves, the pinch ends and a new one begins with the two still down.
    EXPECT_EQ(ear->Heard().substr(0, 10), "end pinch@");
    Input::Release(3);
    FollowMap();
    EXPECT_EQ(ear->Heard().substr(0, 4), "end ");
}

TEST_F(Touches, TwoFingersZoomTheCameraByThemselves) {
    const auto camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->gameObject->AddComponent<PinchZoom>();
    camera->size = 100;
    Input::Press({100, 100}, 1);
    Input::Press({200, 100}, 2);
    Frames(2);
    EXPECT_EQ(camera->size, 100);
    Input::MoveTo({400, 100}, 2);
    Frames(1);
    // The distance grows from 100 to 300, and those 200 take 10 off the size. Spreading the
    // fingers shows less of the world.
    EXPECT_EQ(camera->size, 90);
    Input::MoveTo({100000, 100}, 2);
    Frames(1);
    // At the same rate this distance would bring the size far below zero, so there has to be a
    // lower limit.
    EXPECT_GT(camera->size, 0);
}

}  // namespace
