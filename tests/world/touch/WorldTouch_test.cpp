#include "app/PopupExitApp.h"
#include "app/StreamingVideo.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "engine/interface/TouchArea.h"
#include "engine/objects/Collider.h"
#include "server/PopupNetworkUnavailable.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldScene.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"
#include "world/touch/WorldTouchController.h"

namespace {

// What the map's objects hear; repetitions are left out.
struct TapListener : Object {
    std::string heard, last;

    void Note(const std::string& event) {
        if (std::exchange(last, event) != event) heard += (heard.empty() ? "" : ", ") + event;
    }
    static std::string NameOf(Ref<Collider> hit) { return hit ? hit->gameObject->name : "ground"; }
    void OnFirst(Vector2, Ref<Collider> hit) { Note("first " + NameOf(hit)); }
    void OnLong(Vector2, Ref<Collider> hit) { Note("long " + NameOf(hit)); }
    void OnTap(Vector2, Ref<Collider> hit) { Note("tap " + NameOf(hit)); }
    void OnCancel() { Note("cancel"); }
};

class WorldTouch : public WorldScene {
protected:
    static constexpr Vector2 SHED{150, 100}, GROUND{60, 60};  // pixels, on the open sea

    void SetUp() override {
        ASSERT_TRUE(Boot());
        touch = WorldTouchController::Instance();
        touch->SetTouchEnable(true);
        touch->AddFirstTouchEvent(listener, &TapListener::OnFirst);
        touch->AddLongTapEvent(listener, &TapListener::OnLong);
        touch->AddTapEvent(listener, &TapListener::OnTap);
        touch->AddTouchCancelEvent(listener, &TapListener::OnCancel);
        Put("shed", -100);
    }

    static Ref<GameObject> Put(std::string name, float z) {
        const auto thing = GameObject::Create(std::move(name));
        thing->transform->SetPosition({CameraUtil::Camera()->ScreenToWorld(SHED), z});
        thing->AddComponent<Collider>();
        return thing;
    }

    // Presses, rests, and lets go.
    std::string Hold(Vector2 point, int hand) {
        Input::Press(point, hand);
        Frames(4);
        Input::Release(hand);
        Frames(2);
        return Heard();
    }
    std::string Heard() {
        listener.last.clear();
        return std::exchange(listener.heard, "");
    }

    Ref<WorldTouchController> touch;
    TapListener listener;
};

TEST_F(WorldTouch, TapsReachWhatIsUnderThem) {
    EXPECT_EQ(Hold(SHED, 0), "first shed, long shed, tap shed");
    EXPECT_EQ(Hold(SHED, Input::MOUSE), "first shed, long shed, tap shed");
    EXPECT_EQ(Hold(GROUND, 0), "first ground, long ground, tap ground");
    EXPECT_EQ(Hold(GROUND, Input::MOUSE), "tap ground");

    Put("bird", -200)->tag = "FlyingObject";
    EXPECT_EQ(Hold(SHED, 0), "first bird, long bird, tap bird");
    EXPECT_EQ(Hold(SHED, Input::MOUSE), "first bird, first shed, long shed, tap shed");
}

TEST_F(WorldTouch, ASecondFingerOrADragCancelsTheTap) {
    Input::Press(SHED, 0);
    Frames(1);
    Input::Press(GROUND, 1);
    Frames(2);
    Input::Release(1);
    Frames(3);
    Input::Release(0);
    Frames(2);
    EXPECT_EQ(Heard(), "first shed, cancel");

    Drag(SHED, SHED + Vector2{200, 0});
    EXPECT_EQ(Heard(), "first shed, cancel");
}

TEST_F(WorldTouch, NothingGoesThroughAControlAlsoRightAfterATap) {
    const auto button = GameObject::Create("Button", map->BubbleUITransform().Get());
    button->AddComponent<RectTransform>()->SetAnchoredPosition(SHED - Vector2{568, 320});
    button->AddComponent<TouchArea>();
    for (const int hand : {0, Input::MOUSE}) {
        Hold(GROUND - Vector2{30, 30}, hand);
        EXPECT_EQ(Hold(SHED, hand), "cancel");
    }
}

TEST_F(WorldTouch, RestsWhileSomethingElseHasThePlayer) {
    const Vector3 place = CameraUtil::MainPosition();
    const auto expectDeaf = [&](const char* reason) {
        Drag(SHED, SHED + Vector2{200, 0});
        EXPECT_EQ(Hold(SHED, 0), "") << reason;
        EXPECT_EQ(CameraUtil::MainPosition(), place) << reason;
    };
    touch->SetTouchEnable(false);
    expectDeaf("switched off");
    touch->SetTouchEnable(true);

    const auto waiting = SimpleLoading::Show();
    expectDeaf("loading");
    waiting.Release();

    SimplePopup::Alert("TIME_LEFT");
    Wait(1);
    expectDeaf("a popup");
    Input::PressKey(EKey::BACK);
    Wait(1);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    EXPECT_EQ(Hold(SHED, 0), "first shed, long shed, tap shed");
}

TEST_F(WorldTouch, StaysSwitchedOffWhenThatEndsTheFlightSomebodyWaitedFor) {
    int ends = 0;
    WorldCameraController::Instance()->DoMove(5, 40, 40, EEase::LINEAR, [&] {
        ++ends;
        touch->SetTouchEnable(true);
    });
    Frames(2);
    touch->SetTouchEnable(false);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Hold(SHED, 0), "");
}

TEST_F(WorldTouch, APopupTakesAwayTheTapOverWhichItOpens) {
    for (const int hand : {0, Input::MOUSE}) {
        Input::Press(SHED, hand);
        Frames(3);
        Input::PressKey(EKey::BACK);
        Wait(0.5);
        Input::Release(hand);
        Input::PressKey(EKey::BACK);
        Wait(0.5);
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
        EXPECT_EQ(Heard(), "first shed, long shed, cancel");
    }
}

TEST_F(WorldTouch, TheBackKeyAsksWhetherToLeaveUnlessSomethingLoads) {
    const auto waiting = SimpleLoading::Show();
    Input::PressKey(EKey::BACK);
    Wait(1);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());

    PopupManager::Instance().Show<PopupNetworkUnavailable>();  // which whoever loads may wait for
    Wait(1);
    Input::PressKey(EKey::BACK);
    Wait(1);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    waiting.Release();
    Input::PressKey(EKey::BACK);
    Wait(1);
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupExitApp>());
}

TEST_F(WorldTouch, TheBackKeyBelongsToAFilmThatPlays) {
    const auto film = StreamingVideo::Create();
    film->PlayVideo("a.mp4", {});
    Frames(2);
    Input::PressKey(EKey::BACK);
    Wait(0.5);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    film->Exit(true);
    Frames(2);
    Input::PressKey(EKey::BACK);
    Wait(0.5);
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupExitApp>());
}

TEST_F(WorldTouch, ButtonsComeBackAfterHalfASecondEvenWhenTheMapSleepsMeanwhile) {
    EXPECT_TRUE(touch->IsClickableButton());
    Wait(0.4);
    EXPECT_FALSE(touch->IsClickableButton());
    map->Hide();
    Wait(0.2);
    map->gameObject->SetActive(true);
    EXPECT_TRUE(touch->IsClickableButton());
}

}  // namespace
