/*
 * Checks that buttons with a final effect can't be pressed by a tap meant for something else. The
 * tests open real popups through the manager, find a button's place on the screen and tap there,
 * either repeatedly or after a pause. Answers are collected as letters in one text, so a missing,
 * doubled or misplaced answer is seen at once. Places are worked out while the popup is on top,
 * and are kept for tapping after another has taken over.
 */
#include "ui/popup/FinalButton.h"

#include <stdexcept>

#include "Headless.h"
#include "app/PopupExitApp.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Scene.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

using SimplePopup::EAnswer;

namespace {

class FinalButtons : public Headless {
protected:
    FinalButtons() {
        OpenWindow();
        Scene::Load("Controls");
        Frames(2);
    }

    static PopupManager& Popups() { return PopupManager::Instance(); }
    // Looks in the topmost popup only, so one must be open. A missing control throws with its
    // name, which fails the test instead of handing on a null. The reference is good only as long
    // as that popup lives.
    static RectTransform& Control(const char* name) {
        for (const auto& control : Popups().topPopup()->gameObject->GetComponentsInChildren<RectTransform>())
            if (control->gameObject->name == name) return *control;
        throw std::runtime_error(name);
    }
    static Vector2 PlaceOf(const char* name) {
        const RectTransform& control = Control(name);
        return control.gameObject->GetComponentInParent<Canvas>()->Root().WorldToScreen(control.WorldRect().Center());
    }
    // True once the popup has finished its animation, when its buttons stand where they will be
    // tapped.
    static bool IsOpen() { return Popups().topPopup() && !Popups().topPopup()->IsAnimating(); }
    // Taps in a beat of a tenth of a second. The two frames that a tap is reckoned to take are
    // taken off the pause, so the loop's count stays close to the time that really passes.
    static void TapAgainAndAgain(Vector2 place, double seconds) {
        constexpr double PAUSE = 0.1;
        for (double passed = 0; passed < seconds; passed += PAUSE) {
            TapAtOnce(place);
            Wait(PAUSE - 2 * FRAME);
        }
    }

    void Ask(EAnswer forGood = EAnswer::YES) {
        // Turns the answer into a letter by its number: 0 is "-", for a popup left without a
        // button, 1 is "y" and 2 is "n".
        SimplePopup::Ask({.text = "Leave the kitchen?", .forGood = forGood},
                         [this](EAnswer answer) { answers += "-yn"[int(answer)]; });
    }
    std::string answers;
};

TEST_F(FinalButtons, OnlyAPressGivesAnAnswer) {
    const std::pair<char, std::function<void()>> ways[] = {
        {'y', [] { Tap(PlaceOf("BTN_yes")); }},
        {'n', [] { Tap(PlaceOf("BTN_no")); }},
        {'-', [] { Popups().OnAndroidBackButton(); }},
        {'-', [] { Popups().CloseAll(); }},
    };
    // Every way to leave is tried with either button as the final one. The back button and closing
    // everything must report neither yes nor no.
    for (const EAnswer forGood : {EAnswer::YES, EAnswer::NO})
        for (const auto& [answer, leave] : ways) {
            Ask(forGood);
            ASSERT_TRUE(WaitUntil(IsOpen));
            const char* final = forGood == EAnswer::YES ? "BTN_yes" : "BTN_no";
            EXPECT_EQ(Control(final).gameObject->GetComponent<Image>()->sprite->name, "button_cream");
            answers.clear();
            leave();
            Wait(0.5);
            EXPECT_EQ(answers, std::string(1, answer)) << final;
        }
}

TEST_F(FinalButtons, TheSecondTapOfTwoWasMeantForWhatWasThereBefore) {
    Ask();
    // The second question waits behind the first and then shows the same button at the same place,
    // which is just where a double tap would hit it.
    Ask();
    ASSERT_TRUE(WaitUntil(IsOpen));
    const Vector2 yes = PlaceOf("BTN_yes");
    Tap(yes);
    ASSERT_TRUE(WaitUntil([&] { return answers == "y" && IsOpen(); }));
    // Tapping stops 0.15 seconds before the time to read is over, so all these taps must go
    // unanswered.
    TapAgainAndAgain(yes, FinalButton::SECONDS_TO_READ - 0.15);
    EXPECT_EQ(answers, "y");
    // Turning the page counts as something new to read, so the time starts again although the
    // popup has been open for a while.
    Popups().topPopup()->TurnPage();
    Frames(1, 2);  // taps of a stall come right after it
    TapAtOnce(yes);
    EXPECT_EQ(answers, "y");
    Wait(FinalButton::SECONDS_TO_READ);
    TapAtOnce(yes);
    Wait(0.5);
    EXPECT_EQ(answers, "yy");
}

TEST_F(FinalButtons, NobodyWaitsWhoTapsElsewhereOrSaysNothingFinal) {
    Ask();
    ASSERT_TRUE(WaitUntil(IsOpen));
    TapAtOnce({5, 5});
    // The tap before it went elsewhere, so this one is taken as meant and answers without a pause.
    TapAtOnce(PlaceOf("BTN_yes"));
    Wait(0.5);
    EXPECT_EQ(answers, "y");

    SimplePopup::Alert("First", [this] { answers += 'a'; });
    SimplePopup::Alert("Second", [this] { answers += 'b'; });
    ASSERT_TRUE(WaitUntil(IsOpen));
    // Alerts have no final button, so steady tapping at one place closes both, each with one
    // callback.
    TapAgainAndAgain(PlaceOf("BTN_confirm"), 1.5);
    EXPECT_EQ(answers, "yab");
}

// A tap on what lies above must not go on to what has lain below it all the time.
TEST_F(FinalButtons, WhatWasCoveredHasToBeReadAgain) {
    const auto hasAnswer = [] { return Popups().topPopup()->HasParam(PopupExitApp::PARAM_KEY_CLICK_BUTTON); };
    Popups().Show<PopupExitApp>();
    ASSERT_TRUE(WaitUntil(IsOpen));
    // The question has been readable for long by now, so a refusal later on can only come from its
    // having been covered.
    Wait(2);
    const Vector2 yes = PlaceOf("BTN_yes");
    SimplePopup::Alert("Wait!");
    ASSERT_TRUE(WaitUntil([] { return Popups().displayedPopupCount() == 2 && IsOpen(); }));
    TapAtOnce(yes);
    Popups().RemoveTopPopup();
    // Waits for the alert to go but no longer, so that the taps begin at the first moment the
    // question is uncovered.
    ASSERT_TRUE(WaitUntil([] { return Popups().displayedPopupCount() == 1; }));
    TapAgainAndAgain(yes, 0.5);
    EXPECT_FALSE(hasAnswer());
    // After a pause without taps the same place works again.
    Wait(0.5);
    TapAtOnce(yes);
    EXPECT_TRUE(hasAnswer());
}

}  // namespace
