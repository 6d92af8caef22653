#include "Headless.h"
#include "core/listeners/ObserverManager.h"
#include "engine/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/Toggle.h"
#include "engine/templates/Template.h"
#include "engine/values/Parameters.h"
#include "ui/widgets/ButtonEventPlayer.h"
#include "ui/widgets/ChatInputField.h"
#include "ui/widgets/ClickPressed.h"
#include "ui/widgets/EventSystemAssist.h"
#include "ui/widgets/FastButton.h"
#include "ui/widgets/ToggleIndexHelper.h"
#include "ui/widgets/TokenInputField.h"

namespace {

class Widgets : public Headless {
protected:
    static constexpr Vector2 MIDDLE{568, 320};

    // One control in the middle of the screen.
    template <class T> static Ref<T> Make(const std::string& components) {
        const auto canvas =
            Template::FromText("Test", "Test:\n  Canvas\n  Control:  size=200,80\n    Image\n" + components);
        return canvas->Instantiate()->GetComponentInChildren<T>();
    }
};

TEST_F(Widgets, AHeldButtonCountsFasterAndFaster) {
    const auto button = Make<ClickPressed>("    Button\n    ClickPressed  type=up\n");
    std::vector<int> points;
    std::string tenths;
    int frame = 0;
    button->OnPointUp = [&](int point) {
        points.push_back(point);
        if (points.size() <= 7) tenths += std::to_string((frame + 1) / 6) + " ";
    };
    Input::Press(MIDDLE);
    for (frame = 0; frame < 150; ++frame) Frames(1);
    EXPECT_EQ(tenths, "0 4 7 9 10 11 12 ");
    ASSERT_GT(points.size(), 13u);
    EXPECT_EQ(points[11], 1);
    EXPECT_EQ(points[12], 2);

    Input::MoveTo({10, 10});  // away, and back
    Frames(1);
    Input::MoveTo(MIDDLE);
    points.clear();
    Frames(60);
    EXPECT_TRUE(points.empty());
    Input::Release();
    Frames(1);
    Tap(MIDDLE);
    EXPECT_EQ(points, std::vector<int>{1});
}

TEST_F(Widgets, AFastButtonActsOnceWhenPressed) {
    const auto button = Make<FastButton>("    FastButton\n");
    int clicks = 0;
    button->onClick = [&] { ++clicks; };
    Input::Press(MIDDLE);
    Frames(2);
    EXPECT_EQ(clicks, 1);
    Input::Release();
    Frames(2);
    Wait(0.2);
    Tap(MIDDLE);
    EXPECT_EQ(clicks, 1);
    Wait(0.4);
    Tap(MIDDLE);
    Frames(1);
    EXPECT_EQ(clicks, 2);
    Wait(1);
    button->interactable = false;
    Tap(MIDDLE);
    Frames(1);
    EXPECT_EQ(clicks, 2);
}

class PressEar : public Object, public IHashReceiver {
public:
    void ReceiveEvent(EObserverEventKey, const Parameters& parameters) override {
        pressed = parameters.Get<Ref<GameObject>>("gameobject");
    }
    Ref<GameObject> pressed;
};

TEST_F(Widgets, AButtonSaysThatItIsPressed) {
    const auto player = Make<ButtonEventPlayer>("    Button\n    ButtonEventPlayer\n");
    PressEar ear;
    ObserverManager::it().AddEventListener(ear, EObserverEventKey::FOLD_PORTRAIT);
    player->GetComponent<Button>()->interactable = false;
    Tap(MIDDLE);
    EXPECT_FALSE(ear.pressed);
    player->GetComponent<Button>()->interactable = true;
    Tap(MIDDLE);
    EXPECT_EQ(ear.pressed, player->gameObject);

    player->transform->SetLocalScale(0.5f);
    player->gameObject->SetActive(false);
    EXPECT_EQ(player->transform->LocalScale(), Vector3(1, 1, 1));
}

TEST_F(Widgets, AToggleSaysWhichOneItIs) {
    const auto helper = Make<ToggleIndexHelper>("    Toggle\n    ToggleIndexHelper\n");
    std::string chosen;
    PressEar owner;
    helper->AddListener(3, owner, [&](int index) { chosen += std::to_string(index) + " "; });
    Tap(MIDDLE);
    Tap(MIDDLE);
    Tap(MIDDLE);
    EXPECT_EQ(chosen, "3 3 ");
    helper->RemoveListener(owner);
    Tap(MIDDLE);
    Tap(MIDDLE);
    EXPECT_EQ(chosen, "3 3 ");
}

TEST_F(Widgets, ACodeIsGroupedInFours) {
    const auto field = Make<TokenInputField>("    TokenInputField\n");
    const auto type = [&](const std::string& letters) {
        for (const char letter : letters) {
            Input::Type(std::string(1, letter));
            Frames(1);
        }
        return field->GetText();
    };
    const auto erase = [&] {
        Input::PressKey(EKey::BACKSPACE);
        Frames(1);
        return field->GetText();
    };
    Tap(MIDDLE);
    EXPECT_EQ(type("ABCD"), "ABCD-");
    EXPECT_EQ(type("E"), "ABCD-E");
    EXPECT_EQ(type("FGH"), "ABCD-EFGH-");
    EXPECT_EQ(erase(), "ABCD-EFGH");
    EXPECT_EQ(type("IJ"), "ABCD-EFGH-IJ");  // in the order in which they were written

    field->SetText("");
    field->limit = 9;
    EXPECT_EQ(type("ABCDEFGHI"), "ABCD-EFGH");
}

TEST_F(Widgets, AChatLineStartsEmpty) {
    const auto field = Make<ChatInputField>("    ChatInputField\n");
    field->SetText("yesterday");
    Tap(MIDDLE);
    EXPECT_EQ(field->GetText(), "");
    Input::Type("Hello");
    Frames(1);
    Input::PressKey(EKey::ENTER);
    Frames(1);
    EXPECT_EQ(field->GetText(), "Hello");
    for (const char* line : {"OnSelect", "OnPointerClick", "OnSubmit Control"}) ExpectLog(ELog::WARNING, line);
}

TEST_F(Widgets, FingersDragAfterHalfACentimetre) {
    GameObject::Create("Events")->AddComponent<EventSystemAssist>();
    EXPECT_EQ(Pointers::dragThreshold, 18);  // 96 dots per inch
}

}  // namespace
