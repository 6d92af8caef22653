#include "Headless.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Collider.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "ui/popup/PopupManager.h"
#include "ui/widgets/TouchAlert.h"
#include "ui/widgets/TouchDetectPopUp.h"
#include "ui/widgets/UiHelper.h"

namespace {

class ScreenParts : public Headless {};

TEST_F(ScreenParts, AHintShowsOneTextAfterTheOther) {
    const auto alert =
        Template::FromText("Test", "Hint:\n  Animator\n  TouchAlert  animator=.  text=Text\n  Text:\n    Label\n")
            ->Instantiate()
            ->GetComponent<TouchAlert>();
    const auto text = alert->gameObject->GetComponentInChildren<Label>(true);
    EXPECT_FALSE(alert->gameObject->IsActive());
    EXPECT_FALSE(alert->Play("Play"));  // has nothing to say

    alert->SetLocales({"A", "B"});
    std::string shown;
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(alert->Play("Play"));
        Frames(2);
        EXPECT_FALSE(alert->Play("Play"));  // one at a time
        shown += text->GetText();
        Wait(1);
    }
    EXPECT_EQ(shown, "ABA");
    EXPECT_TRUE(alert->gameObject->IsActive());
    alert->Reset();
    EXPECT_FALSE(alert->gameObject->IsActive());
    alert->Play("Play");
    Frames(2);
    alert->Reset();  // in mid-animation
    EXPECT_TRUE(alert->Play("Play"));
    EXPECT_EQ(text->GetText(), "A");

    const auto camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->transform->SetPosition({1000, 1000, -10});
    alert->SetPosition({568, 320});
    EXPECT_EQ(alert->transform->Position(), Vector3(1000, 1000, 0));
}

class PopupTapped : public TouchDetectPopUp {
public:
    void OnTouched(Vector2 position) override { touches.push_back(position); }
    std::vector<Vector2> touches;
};
COMPONENT(PopupTapped);

TEST_F(ScreenParts, APopupHearsOfTapsOnItsCollider) {
    AllowMissing("PopupTapped");
    PopupAttribute::Add("PopupTapped", {"Prefabs/Popup/PopupTapped"});
    PopupManager::Instance().Show<PopupTapped>(nullptr, {},
                                               [](QorPopup& popup) { popup.gameObject->AddComponent<Collider>(); });
    Wait(1);
    const auto popup = PopupManager::Instance().GetPopup<PopupTapped>();
    ASSERT_TRUE(popup);
    const Vector2 middle = popup->GetComponent<Canvas>()->WorldToScreen(popup->transform->Position());
    Tap(middle + Vector2(200, 0));
    Tap(middle + Vector2(20, 0));
    EXPECT_EQ(Cast<PopupTapped>(popup)->touches, std::vector<Vector2>{middle + Vector2(20, 0)});
}

TEST_F(ScreenParts, AScoreCountsToItsNewValue) {
    const auto text = GameObject::Create("Score")->AddComponent<Label>();
    Frames(1);
    text->StartRoutine(UiHelper::Co_ChangePoint(text, 0, 100, 10, 1, 1, "", std::nullopt));
    EXPECT_EQ(text->GetText(), "2");  // 100/60, rounded up
    Wait(0.5);
    EXPECT_NEAR(std::stoi(text->GetText()), 51, 2);
    EXPECT_GT(text->transform->LocalPosition().y, 5);
    Wait(0.6);
    EXPECT_EQ(text->GetText(), "100");
    EXPECT_EQ(text->transform->LocalPosition().y, 0);

    text->StartRoutine(UiHelper::Co_ChangePoint(text, 90000000, 12345678, 0, 0, 1, "", "{0:N0} points"));
    Wait(0.5);
    EXPECT_EQ(text->GetText().find('E'), std::string::npos) << text->GetText();
    Wait(0.6);
    EXPECT_EQ(text->GetText(), "12,345,678 points");
    text->StartRoutine(UiHelper::Co_ChangePoint(text, 5, 7, 0, 0, 0, "", std::nullopt));
    EXPECT_EQ(text->GetText(), "7");
}

TEST_F(ScreenParts, AnIconAndItsTextAreCentredTogether) {
    const auto icon = GameObject::Create("Icon")->AddComponent<Image>();
    const auto text = GameObject::Create("Text")->AddComponent<Label>();
    icon->GetRect().SetSizeDelta({80, 80});
    icon->transform->SetLocalScale(0.5f);
    icon->transform->SetLocalPosition({3, 4});
    text->SetText("Hello");
    const float width = text->PreferredSize().x;
    UiHelper::FitIconTextPositionX(icon, text, 100, 10);
    EXPECT_EQ(icon->transform->LocalPosition(), Vector3(100 - (width + 10) / 2, 4, 0));
    EXPECT_EQ(text->transform->LocalPosition().x, 125);
    UiHelper::FitIconTextPositionX(nullptr, text, 100, 10);
    EXPECT_EQ(text->transform->LocalPosition().x, 100);
    text->SetText("");
    UiHelper::FitIconTextPositionX(icon, text, 100, 10);
    EXPECT_EQ(icon->transform->LocalPosition().x, 100);
}

}  // namespace
