#include "engine/interface/Pointer.h"

#include <string>

#include "Headless.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/ControlEvents.h"
#include "engine/interface/InputField.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Toggle.h"
#include "engine/interface/TouchArea.h"

namespace {

std::string touched;  // what the controls under test heard, in order

// Hears everything that can happen to a control.
class Ear : public Component, public IPointerDown, public IPointerUp, public IPointerExit, public IPointerClick {
public:
    void OnPointerDown(const PointerEvent&) override { Say("down"); }
    void OnPointerUp(const PointerEvent&) override { Say("up"); }
    void OnPointerExit(const PointerEvent&) override { Say("exit"); }
    void OnPointerClick(const PointerEvent&) override { Say("click"); }

protected:
    void Say(const char* what) const { touched += gameObject->name + "." + what + " "; }
};

class DragEar : public Ear, public IBeginDrag, public IDrag, public IEndDrag, public IDrop {
public:
    void OnBeginDrag(const PointerEvent&) override { Say("begin"); }
    void OnDrag(const PointerEvent&) override { Say("drag"); }
    void OnEndDrag(const PointerEvent&) override { Say("end"); }
    void OnDrop(const PointerEvent& event) override { Say(("drop-of-" + event.target->name).c_str()); }
};

// Acts when the finger comes down, and not once more when it goes up.
class QuickButton : public Button {
public:
    void OnPointerDown(const PointerEvent& event) override {
        Button::OnPointerDown(event);
        Click();
    }
    void OnPointerClick(const PointerEvent&) override {}
};

class TestScreen : public Component, public IControlEvents {
public:
    void OnButtonEvent(Button& button) override {
        int down = 0;
        for (const Touch& touch : Input::Touches()) down += touch.phase < ETouchPhase::ENDED;
        touched += "button:" + button.gameObject->name + std::to_string(down) + " ";
    }
    void OnToggleEvent(Toggle& toggle) override {
        touched += toggle.gameObject->name + (toggle.IsOn() ? ":on " : ":off ");
    }
    void OnInputFieldEnd(InputField& field) override { touched += "wrote:" + field.GetText() + " "; }
};

class PointerTest : public Headless {
protected:
    PointerTest() {
        touched.clear();
        canvas = GameObject::Create("canvas")->AddComponent<Canvas>();
        canvas->AddComponent<TestScreen>();
    }

    // At a place of the window, which is as large as the design.
    template <class T>
    Ref<T> Make(const char* name, Vector2 place, Vector2 size = {100, 100}, Component* parent = nullptr) {
        auto object = GameObject::Create(name, parent ? parent->transform : canvas->transform);
        auto area = object->AddComponent<TouchArea>();
        area->GetRect().SetSizeDelta(size);
        object->transform->SetPosition(place);
        return object->AddComponent<T>();
    }
    static std::string Heard() { return std::exchange(touched, ""); }
    static std::string Tap(Vector2 place) {
        Input::Press(place);
        Input::Release();
        Frames(2);
        return Heard();
    }

    Ref<Canvas> canvas;
};

TEST_F(PointerTest, AClickIsAPressAndAReleaseOverTheControlOnceTheFingerIsUp) {
    Make<Button>("back", {300, 300}, {300, 300});
    auto front = Make<Button>("front", {300, 300});
    EXPECT_EQ(Tap({300, 300}), "button:front0 ");
    EXPECT_EQ(Tap({200, 300}), "button:back0 ");
    EXPECT_EQ(Tap({700, 300}), "");

    Input::Press({300, 300});
    Frames(1);
    EXPECT_TRUE(front->IsPressed());
    Input::MoveTo({200, 300});  // slips off
    Frames(1);
    EXPECT_FALSE(front->IsPressed());
    EXPECT_EQ(front->transform->LocalScale(), Vector3(1, 1, 1));
    Input::Release();
    Frames(1);
    EXPECT_EQ(Heard(), "");

    front->onClick = [&] { GameObject::Destroy(front->gameObject); };
    EXPECT_EQ(Tap({300, 300}), "button:front0 ");
    EXPECT_EQ(Tap({300, 300}), "button:back0 ");
    Input::Press({300, 300}, Input::MOUSE);
    Input::Release(Input::MOUSE);
    Frames(2);
    EXPECT_EQ(Heard(), "button:back0 ");
    Make<QuickButton>("quick", {700, 300});
    EXPECT_EQ(Tap({700, 300}), "button:quick1 ");
}

TEST_F(PointerTest, TheInnermostThatListensHearsItAndGetsTheRelease) {
    auto outer = Make<Ear>("outer", {300, 300}, {300, 300});
    auto inner = Make<Ear>("inner", {300, 300}, {100, 100}, outer.Get());
    Make<TouchArea>("deaf", {300, 300}, {50, 50}, inner.Get());
    Input::Press({300, 300});
    Frames(1);
    Input::MoveTo({340, 340});
    Frames(1);
    Input::MoveTo({400, 400});
    Input::Release();
    Frames(2);
    EXPECT_EQ(Heard(), "inner.down inner.exit inner.up ");
    inner->SetEnabled(false);
    EXPECT_EQ(Tap({300, 300}), "outer.down outer.up outer.click ");

    for (const int hand : {0, Input::MOUSE}) {
        Input::Press({300, 300}, hand);
        Frames(1);
        Application::SetFocused(false);
        Application::SetFocused(true);
        Frames(1);
        EXPECT_EQ(Heard(), "outer.down outer.up ") << "taken away from the hand " << hand;
    }
}

TEST_F(PointerTest, AScrollViewTakesTheDragFromTheButtonInsideIt) {
    auto view = Make<ScrollView>("view", {300, 300}, {200, 200});
    auto viewport = GameObject::Create("Viewport", view->transform)->AddComponent<RectTransform>();
    viewport->SetSizeDelta({200, 200});
    auto content = GameObject::Create("Content", viewport->transform)->AddComponent<RectTransform>();
    content->SetPivot({0.5f, 1});
    content->SetAnchors({0.5f, 1});
    content->SetSizeDelta({200, 1000});
    content->SetAnchoredPosition({});
    Make<Button>("button", {300, 300}, {180, 180}, content.Get())->gameObject->AddComponent<Ear>();
    view->viewport = viewport;
    view->content = content;

    EXPECT_EQ(Tap({300, 300}), "button.down button.up button:button0 button.click ");
    Input::Press({300, 300});
    Frames(1);
    Input::MoveTo({300, 305});  // a finger is never quite still
    Frames(1);
    EXPECT_EQ(content->AnchoredPosition(), Vector2());
    Input::MoveTo({310, 350});
    Frames(1);
    EXPECT_EQ(Heard(), "button.down button.up ");
    Input::MoveTo({310, 390});
    Frames(1);
    EXPECT_NEAR(content->AnchoredPosition().y, 40, 0.01);
    Input::Release();
    Frames(1);
    EXPECT_EQ(Heard(), "");
    EXPECT_GT(view->velocity.y, 0);
    Wait(0.2);
    EXPECT_GT(content->AnchoredPosition().y, 45);

    content->SetAnchoredPosition({0, -150});  // beyond its end: it comes back and rests
    view->Stop();
    Wait(1);
    EXPECT_NEAR(content->AnchoredPosition().y, 0, 0.01);
    EXPECT_EQ(view->velocity, Vector2());
    EXPECT_NEAR(view->Place().y, 1, 0.001);
    view->SetPlace({0, 0});
    EXPECT_NEAR(content->AnchoredPosition().y, 800, 0.01);

    // What lies outside the window is not there.
    EXPECT_EQ(Tap({300, 405}), "");
}

TEST_F(PointerTest, GroupsCanvasesAndControlsCloseToTouches) {
    auto panel = Make<CanvasGroup>("panel", {300, 300}, {300, 300});
    auto button = Make<Button>("button", {300, 300}, {100, 100}, panel.Get());
    Make<Button>("behind", {300, 300})->transform->SetAsFirstSibling();
    panel->interactable = false;
    EXPECT_EQ(Tap({300, 300}), "");
    panel->interactable = true;
    panel->blocksTouches = false;
    EXPECT_EQ(Tap({300, 300}), "button:behind0 ");
    panel->blocksTouches = true;
    button->interactable = false;
    EXPECT_EQ(Tap({300, 300}), "");
    button->interactable = true;
    button->GetComponent<Graphic>()->takesTouches = false;
    EXPECT_EQ(Tap({300, 300}), "");  // the panel lies there
    button->GetComponent<Graphic>()->takesTouches = true;

    // A gate that closes while the finger is down keeps the click out.
    Input::Press({300, 300});
    Frames(1);
    panel->interactable = false;
    Input::Release();
    Frames(2);
    EXPECT_EQ(Heard(), "");
    panel->interactable = true;

    canvas->takesTouches = false;
    EXPECT_FALSE(Pointers::ControlAt({300, 300}));
    canvas->takesTouches = true;
    canvas->SetEnabled(false);
    EXPECT_FALSE(Pointers::ControlAt({300, 300}));
}

TEST_F(PointerTest, TheCanvasThatIsDrawnLastIsHitFirst) {
    auto camera = GameObject::Create("camera")->AddComponent<Camera>();
    camera->transform->SetLocalPosition({568, 320});
    const auto makeCanvas = [&](const char* name, const char* layer, int order) {
        auto made = GameObject::Create(name)->AddComponent<Canvas>();
        made->SetCamera(camera);
        made->SetSortingLayer(layer);
        made->sortingOrder = order;
        Make<TouchArea>("area", {100, 100}, {100, 100}, made.Get());
        return made;
    };
    const auto hit = [] {
        auto control = Pointers::ControlAt({100, 100});
        return control ? control->Parent()->name : "";
    };
    auto popup = makeCanvas("popup", "Popup", 0);
    makeCanvas("higher", "UI", 5);
    auto lower = makeCanvas("lower", "UI", 1);
    EXPECT_EQ(hit(), "popup");
    popup->gameObject->SetActive(false);
    EXPECT_EQ(hit(), "higher");

    // One control of a canvas can be lifted over everything else.
    auto lifted = lower->transform->Find("area")->gameObject->AddComponent<Canvas>();
    lifted->SetSortingLayer("UpperPopup");
    EXPECT_EQ(hit(), "higher");
    lifted->overridesSorting = true;
    EXPECT_EQ(hit(), "lower");

    Make<TouchArea>("area", {100, 100});  // on the canvas without a camera
    EXPECT_EQ(hit(), "canvas");
}

TEST_F(PointerTest, TheSlotHearsTheDropBeforeTheDragEnds) {
    Make<DragEar>("item", {100, 100}, {50, 50});
    Make<DragEar>("slot", {300, 100});
    Input::Press({100, 100});
    Frames(1);
    Input::MoveTo({300, 100});
    Input::Release();
    Frames(2);
    EXPECT_EQ(Heard(), "item.down item.exit item.begin item.drag item.up slot.drop-of-item item.end ");
}

TEST_F(PointerTest, TheEndOfEditingComesBeforeTheClickThatTookTheFocus) {
    auto field = Make<InputField>("field", {300, 300});
    Make<Button>("send", {500, 300});
    field->limit = 4;
    Tap({300, 300});
    EXPECT_TRUE(field->IsFocused());
    Input::Type("abc");
    Frames(1);
    Input::PressKey(EKey::LEFT);
    Input::PressKey(EKey::BACKSPACE);
    Input::Type("한글 ");  // one letter too many
    Frames(4);
    EXPECT_EQ(field->GetText(), "a한글c");
    EXPECT_EQ(field->Caret(), 3);
    EXPECT_EQ(Tap({500, 300}), "wrote:a한글c button:send0 ");
    Input::Type("x");
    Frames(1);
    EXPECT_EQ(field->GetText(), "a한글c");

    Tap({300, 300});
    Input::PressKey(EKey::ENTER);
    Frames(1);
    EXPECT_EQ(Heard(), "wrote:a한글c ");
}

TEST_F(PointerTest, OfTheTogglesWithOneGroupOneIsOn) {
    auto a = Make<Toggle>("a", {100, 100}), b = Make<Toggle>("b", {300, 100});
    Make<Toggle>("alone", {500, 100});
    a->group = b->group = canvas;
    b->mark = Make<TouchArea>("mark", {300, 100}, {20, 20}, b.Get());
    EXPECT_EQ(Tap({100, 100}), "a:on ");
    EXPECT_EQ(Tap({300, 100}), "a:off b:on ");
    EXPECT_TRUE(b->mark->gameObject->IsActive());
    EXPECT_EQ(Tap({300, 100}), "");
    EXPECT_EQ(Tap({500, 100}) + Tap({500, 100}), "alone:on alone:off ");
}

}  // namespace
