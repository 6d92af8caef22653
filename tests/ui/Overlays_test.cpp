/*
 * Exercises what is laid over the screens: the loading layer, toasts, the fading alert label and
 * counters lifted above popups. Most tests drive one of them through its static or singleton entry
 * point, let engine time pass, and look the resulting controls up by object name. Time is the main
 * input, so the waits are chosen to fall on either side of a threshold. The counter test works
 * through broker messages instead and compares a short text of the canvas state after each step.
 */
#include "Headless.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/MessageBroker.h"
#include "ui/AlertLabelManager.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "ui/popup/SimplePopup.h"

namespace {

class Overlays : public Headless {
protected:
    // Gives the first control of that name, or null if there is none. Only objects with a
    // RectTransform can be found, and two controls of the same name can't be told apart.
    static Ref<GameObject> Part(const char* name) {
        for (const auto& control : GameObject::FindComponents<RectTransform>(true))
            if (control->gameObject->name == name) return control->gameObject;
        return nullptr;
    }
    // A control that was never built counts as hidden, so tests can ask before the layer exists.
    static bool IsShown(const char* name) { return Part(name) && Part(name)->IsActive(); }
};

TEST_F(Overlays, TheLoadingLayerSpeaksUpWhenTheWaitGetsLong) {
    EXPECT_FALSE(SimpleLoading::IsShowing());
    // The argument is the number of seconds before the sign changes: at 2.5 the short form still
    // stands, at 3.5 the normal one has taken over.
    const auto first = SimpleLoading::Show(3);
    EXPECT_TRUE(SimpleLoading::IsShowing());
    Wait(2.5);
    EXPECT_TRUE(IsShown("OBJ_short") && !IsShown("OBJ_normal"));
    Wait(1);
    EXPECT_TRUE(!IsShown("OBJ_short") && IsShown("OBJ_normal"));
    // A further request starts the count anew although the first is still held, so the short form
    // returns. The layer itself stays until both handles are released.
    const auto second = SimpleLoading::Show(3);  // a new wait
    EXPECT_TRUE(IsShown("OBJ_short") && !IsShown("OBJ_normal"));
    Wait(1);
    second.Release();
    EXPECT_TRUE(SimpleLoading::IsShowing()) << "the first still waits";
    first.Release();
    // This is long enough for the second request's three seconds to have run out, so a timer left
    // behind would show the normal sign here.
    Wait(3);
    EXPECT_FALSE(SimpleLoading::IsShowing() || IsShown("OBJ_normal"));
}

TEST_F(Overlays, TheLoadingSignComesSoftlyAndStaysFromOneRequestToTheNext) {
    const auto alpha = [] { return Part("OBJ_normal")->GetComponent<CanvasGroup>()->alpha; };
    // The second round shows that the fade starts from the beginning again once the layer has
    // really gone, which the wait at the end of each round allows for.
    for (int time = 0; time < 2; ++time) {
        auto waiting = SimpleLoading::Show(0);
        Frames(2);
        EXPECT_TRUE(IsShown("OBJ_normal"));
        EXPECT_LT(alpha(), 0.5f) << "a quick answer would flash";
        Wait(0.5);
        // No frame passes between the release and the next request, so the sign must stay fully
        // visible instead of fading in again.
        waiting.Release();
        waiting = SimpleLoading::Show(0);
        EXPECT_EQ(alpha(), 1);
        waiting.Release();
        Wait(0.5);
    }
}

TEST_F(Overlays, TheLoadingLayerStaysUntilTheLastHasLetGo) {
    std::string answers;
    // Notes who answered, whether it succeeded, and whether the layer is still up at the moment
    // the callback runs.
    const auto note = [&](const char* who) {
        return [&answers, who](bool isSuccess) {
            answers += who + std::string(isSuccess ? "+" : "-") + (SimpleLoading::IsShowing() ? "held " : "free ");
        };
    };
    std::function<void(bool)> first = SimpleLoading::ShowUntil(note("a")), second = SimpleLoading::ShowUntil(note("b"));
    std::function<void(bool)> dropped = SimpleLoading::ShowUntil(note("c"));
    first(true);
    // Destroying the wrapper without calling it lets go of its hold, and the callback inside isn't
    // called, so no "c" appears.
    dropped = {};  // as on the way to the title
    second(false);
    // While a answers, b and c still hold the layer. When b answers it already reads "free", so a
    // wrapper gives up its own hold before it passes the answer on.
    EXPECT_EQ(answers, "a+held b-free ");

    const auto late = SimpleLoading::Show();
    // Hiding ends the holds that exist now. The handle left over from before must then do nothing
    // when released, or it would take away the layer of the next request.
    SimpleLoading::Hide();  // another scene
    EXPECT_FALSE(SimpleLoading::IsShowing());
    const auto next = SimpleLoading::Show();
    late.Release();
    EXPECT_TRUE(SimpleLoading::IsShowing());
}

TEST_F(Overlays, AToastGoesByItselfAndTheNextOneTakesItsPlace) {
    OpenWindow();  // its animation switches it on and off
    GameObject::Create("Camera")->AddComponent<Camera>();
    IndicatorUI::Show("[user_name] sent [item_count] hearts", {{IndicatorParam::user_name, "Mina"}}, 3);
    const auto text = Part("TXT_content")->GetComponent<Label>();
    // A parameter without a value stays in the text as it was written.
    EXPECT_EQ(text->GetText(), "Mina sent [item_count] hearts");
    // The bubble follows the width of its text with 115 to spare, while its height is fixed.
    EXPECT_EQ(Part("RT_base")->GetComponent<RectTransform>()->Size(), Vector2(text->PreferredSize().x + 115, 75));
    // The first toast would end at 3 seconds. The second comes at 2 and lasts until 5, so the
    // checks at 4 and 6 tell whether the old timer was dropped.
    Wait(2);
    IndicatorUI::Show(IndicatorText::INDICATOR_BGM_ON, {}, 3);
    EXPECT_NE(text->GetText(), "Mina sent [item_count] hearts");
    Wait(2);
    EXPECT_TRUE(IsShown("Toast"));  // the first one's time is over, not this one's
    Wait(2);
    EXPECT_FALSE(IsShown("Toast"));
}

TEST_F(Overlays, AToastStandsUntilItCanBeRead) {
    OpenWindow();
    GameObject::Create("Camera")->AddComponent<Camera>();
    // Without a duration the toast picks one from its text. Each row gives a time at which it must
    // still stand and one by which it must be gone, both counted from its start: "Sent!" is looked
    // at after 2 and after 3 seconds. Every toast is over before the next begins.
    for (const auto& [text, least, most] :
         {std::tuple("Sent!", 2.0, 3.0),
          {"잠깐 기다려 주세요.", 2.0, 3.5},
          {"Please introduce your team.", 2.5, 4.0},
          {"Only the leader of a team can change what it says about itself.", 4.0, 7.0}}) {
        IndicatorUI::Show(text);
        Wait(least);
        EXPECT_TRUE(IsShown("Toast")) << text;
        Wait(most - least);
        EXPECT_FALSE(IsShown("Toast")) << text;
    }
}

TEST_F(Overlays, AToastLiesBelowTheTitleOfThePopup) {
    UseTexts("en");
    OpenWindow();
    GameObject::Create("Camera")->AddComponent<Camera>();
    // Shows the toast and measures its bubble in world coordinates after half a second, when it
    // has had time to settle.
    const auto bubble = [] {
        IndicatorUI::Show("The hashtag is copied.");
        Wait(0.5);
        return Part("RT_base")->GetComponent<RectTransform>()->WorldRect();
    };
    const Rect alone = bubble();
    SimplePopup::Alert("BT_OK");
    Wait(1);
    // The popup gets a fixed size before its title is measured, so that the title lies at a height
    // the toast would otherwise reach.
    PopupManager::Instance().topPopup()->Bg()->GetComponent<RectTransform>()->SetSize({640, 540});
    const Rect title = Part("OBJ_title")->GetComponent<RectTransform>()->WorldRect();
    // Taken without a popup, the first measurement proves that the toast would overlap the title.
    // Otherwise the next check would pass even if nothing moved.
    EXPECT_GT(alone.Top(), title.y);
    EXPECT_LE(bubble().Top(), title.y);
    Picture("toast");
}

TEST_F(Overlays, AnAlertLabelFades) {
    AlertLabelManager::it().ShowAlert("nowhere to write");  // only says so in the log
    // The label is made only after the first alert, so the manager can't settle for good on having
    // found none.
    const auto label = GameObject::Create("AlertLabel")->AddComponent<Label>();
    AlertLabelManager::it().ShowAlert("Saved");
    EXPECT_EQ(label->GetText(), "Saved");
    Wait(1);
    EXPECT_NEAR(label->color.a, 0.5f, 0.03f);
    // A second alert starts the fade over: one second later the label is half visible again, not
    // gone. The whole fade takes about two seconds.
    AlertLabelManager::it().ShowAlert("Saved again");
    Wait(1);
    EXPECT_NEAR(label->color.a, 0.5f, 0.03f);
    Wait(1.1);
    EXPECT_EQ(label->color.a, 0);
}

TEST_F(Overlays, ACounterIsLiftedAndPutBack) {
    using Changer = CanvasDepthChanger;
    constexpr auto HEART = Changer::E_CANVAS_ID::Heart, CASH = Changer::E_CANVAS_ID::Cash;
    const auto display = GameObject::Create("Display");
    display->AddComponent<Canvas>();
    const auto object = GameObject::Create("Hearts", display->transform);
    object->AddComponent<RectTransform>()->SetAnchoredPosition({30, 40});
    object->AddComponent<Changer>();
    // The test adds no canvas to this object itself, so the changer has to bring one along.
    const auto canvas = object->GetComponent<Canvas>();
    // Layer and order are set after the changer was added. The last pop must give back these
    // values, so they have to be remembered when the counter is lifted, not when the component is
    // created.
    canvas->SetSortingLayer("UI");
    canvas->sortingOrder = 3;
    object->SetActive(false);
    // Sums up layer, order, touch and visibility in one text, so each message is checked for all
    // four at once.
    const auto state = [&] {
        return std::string(canvas->GetSortingLayer()) + " " + std::to_string(canvas->sortingOrder) +
               (canvas->takesTouches ? " open" : " shut") + (object->IsActive() ? " on" : " off");
    };

    // The object is switched off at this point and must hear the message all the same, for it is
    // the message that switches it on.
    MessageBroker::Publish(Changer::MessageDepth{HEART, "Popup", 51, false});
    EXPECT_EQ(state(), "Popup 51 shut on");
    MessageBroker::Publish(Changer::MessageDepth{CASH, "Popup", 99, true});
    MessageBroker::Publish(Changer::MessageDepth{HEART, "UpperPopup", 7, true});
    EXPECT_EQ(state(), "UpperPopup 7 open on");
    // This message names no counter and changes the state on top only: the next pop brings back
    // the earlier state, with its own touch setting.
    MessageBroker::Publish(Changer::MessageSetInteractable{false});
    MessageBroker::Publish(Changer::MessagePop{CASH});
    EXPECT_EQ(state(), "UpperPopup 7 shut on");
    MessageBroker::Publish(Changer::MessagePop{HEART});
    EXPECT_EQ(state(), "Popup 51 shut on");
    // The last pop also restores that the object was switched off before it was lifted.
    MessageBroker::Publish(Changer::MessagePop{HEART});
    EXPECT_EQ(state(), "UI 3 open off");

    MessageBroker::Publish(Changer::MessageDepth{HEART, "Popup", 51, false});
    // A reset forgets the saved states. The pop after it finds nothing to go back to, so the
    // result is order 1 and switched on, not the "UI 3 open off" from before.
    MessageBroker::Publish(Changer::MessageResetAll{});
    MessageBroker::Publish(Changer::MessagePop{HEART});
    EXPECT_EQ(state(), "UI 1 open on");

    Vector3 place;
    MessageBroker::Publish(Changer::MessagePosition{HEART, [&](Vector3 position) { place = position; }});
    // The counter is anchored to the middle of a screen of 1136 by 640: 568 + 30 = 598 and 320 +
    // 40 = 360.
    EXPECT_EQ(place, Vector3(598, 360, 0));
}

}  // namespace
