/*
 * Checks how a control fades in and out when the calls overlap, when it is switched on directly or
 * when it is destroyed halfway. The fixture builds one control under a canvas; Alpha and IsOpen
 * read its state, counting an inactive control as unseen and closed.
 */
#include "ui/Fading.h"

#include "Headless.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"

namespace {

struct FadingControl : Headless {
    Ref<GameObject> control;

    void SetUp() override {
        Headless::SetUp();
        const auto display = GameObject::Create("Display");
        display->AddComponent<Canvas>();
        control = GameObject::Create("Control", display->transform);
        control->AddComponent<RectTransform>()->SetSize({100, 100});
        control->AddComponent<Image>();
        control->AddComponent<Button>();
    }
    float Alpha() const { return control->IsActive() ? control->GetOrAddComponent<CanvasGroup>()->alpha : 0; }
    bool IsOpen() const { return control->IsActive() && control->GetOrAddComponent<CanvasGroup>()->blocksTouches; }
};

}  // namespace

TEST_F(FadingControl, WhatIsAskedForLastHolds) {
    Fading::Hide(*control);
    Wait(0.1);
    EXPECT_TRUE(Alpha() > 0 && Alpha() < 1 && !IsOpen()) << Alpha();
    Fading::Show(*control);
    // No frame passes after Show: touches are open at once, while the alpha goes on from its
    // halfway value.
    EXPECT_TRUE(Alpha() > 0 && IsOpen()) << "it comes back from where it was";
    Wait(0.5);
    EXPECT_TRUE(Alpha() == 1 && IsOpen());

    Fading::Set(*control, false);
    Fading::Set(*control, true);
    Fading::Set(*control, false);
    Wait(0.5);
    EXPECT_FALSE(control->IsActive());
    Fading::Show(*control);
    // Having gone completely, it starts again from 0.
    EXPECT_EQ(Alpha(), 0);
    Wait(0.1);
    Fading::Hide(*control);
    Wait(0.5);
    EXPECT_FALSE(control->IsActive());
}

TEST_F(FadingControl, OnceItHasGoneAnyWayBringsItBackWhole) {
    for (const double seconds : {0.0, 0.2}) {
        Fading::Hide(*control, seconds);
        if (seconds > 0) Wait(0.5);
        EXPECT_FALSE(control->IsActive()) << seconds;
        control->SetActive(true);
        // A hidden control that is activated directly mustn't stay see-through, however long the
        // hiding took.
        EXPECT_TRUE(Alpha() == 1 && IsOpen()) << seconds;
    }
    control->SetActive(false);
    Fading::Show(*control, 0);
    EXPECT_EQ(Alpha(), 1);
}

TEST_F(FadingControl, ItMayBeDestroyedOnTheWay) {
    Fading::Hide(*control);
    Wait(0.1);
    // The fade is still running here and has to end with its control.
    GameObject::Destroy(control);
    Wait(0.5);
    EXPECT_FALSE(control);
}
