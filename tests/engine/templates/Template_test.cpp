#include "engine/templates/Template.h"

#include <string>

#include "Headless.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/ControlEvents.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Scene.h"
#include "engine/values/Fields.h"

namespace {

struct Prize {
    std::string name;
    int count = 0;
    Ref<Image> icon;

    void Describe(Fields& field) { FIELDS(field, name, count, icon); }
};

class PopupGift : public Component, public IControlEvents {
public:
    Ref<Button> BTN_close, BTN_open;
    Ref<Label> TXT_open, TXT_title;
    Ref<GameObject> OBJ_ribbon;
    Ref<ScrollView> list;
    Ref<InputField> name;
    std::vector<Ref<Image>> IMG_star;
    std::vector<Prize> prizes;
    Color glow;
    std::string heard;

    void Describe(Fields& field) override {
        FIELDS(field, BTN_close, BTN_open, TXT_open, TXT_title, OBJ_ribbon, list, name, IMG_star, prizes, glow);
    }
    void OnButtonEvent(Button& button) override { heard += button.gameObject->name; }
    void OnToggleEvent(Toggle&) override {}
    void OnInputFieldEnd(InputField&) override {}

protected:
    void Awake() override { heard += BTN_close ? "bound " : "unbound "; }
};

COMPONENT(PopupGift);

class TemplateTest : public Headless {
protected:
    Log::Recorder log;
};

constexpr std::string_view GIFT = R"(
# A present.
PopupGift:
  Canvas  sortingLayer=Popup
  PopupGift  glow=#ff8000
    prizes=[{name="a \"cake\"" count=3 icon=IMG_star2} {name=tea}]

  Panel:  size=400,300
    CanvasGroup  alpha=0.5
    IMG_star1:
      Image
    IMG_star2:  off
      Image  color=#fff8
    BTN_close:  anchor=top-right  pos=-20,-30  size=64   # in the corner
      Image
      Button  look=tint  interactable=false
    Bar:  anchor=top-wide  margin=10  size=0,40
      TXT_title:
        Label  text="Two\nlines"  fontSize=30
)";

TEST_F(TemplateTest, ATextBecomesATreeWithItsControlsBound) {
    auto made = Template::FromText("Gift", GIFT);
    for (int copy = 0; copy < 2; ++copy) {
        auto popup = made->Instantiate<PopupGift>();
        EXPECT_EQ(popup->heard, "bound ");
        EXPECT_EQ(popup->GetComponent<Canvas>()->GetSortingLayer(), "Popup");
        EXPECT_EQ(popup->glow, (Color{1, 128 / 255.0f, 0, 1}));
        EXPECT_EQ(popup->TXT_title->GetText(), "Two\nlines");
        EXPECT_FALSE(popup->BTN_open);
        EXPECT_EQ(popup->BTN_close->look, Selectable::ELook::TINT);
        EXPECT_EQ(popup->BTN_close->transform->LocalPosition(), Vector3(180, 120));
        EXPECT_EQ(popup->transform->Find("Panel/Bar")->gameObject->GetComponent<RectTransform>()->Size(),
                  Vector2(380, 40));
        ASSERT_EQ(popup->IMG_star.size(), 2u);
        EXPECT_TRUE(popup->IMG_star[1]->transform->IsChildOf(*popup->transform));
        EXPECT_FALSE(popup->IMG_star[1]->gameObject->IsActiveSelf());
        ASSERT_EQ(popup->prizes.size(), 2u);
        EXPECT_EQ(popup->prizes[0].name, "a \"cake\"");
        EXPECT_EQ(popup->prizes[0].icon, popup->IMG_star[1]);
        EXPECT_EQ(popup->prizes[1].count, 0);
    }
    EXPECT_EQ(log.Text(), "");
}

TEST_F(TemplateTest, WhatIsWrongInATextIsToldWithItsLineAndTheRestWorks) {
    struct Case {
        const char *line, *message;
    };
    const Case cases[] = {
        {"Buton", "there is no component Buton"},
        {"Image colour=#fff", "Image has no field colour"},
        {"Image color=red", "color: \"red\" is no such group of numbers"},
        {"Label fontSize=big", "fontSize: \"big\" is no number"},
        {"Label text=\"open", "a closing quote is missing"},
        {"Button look=LOUD", "look: \"LOUD\" is no choice; there are NONE TINT SPRITE SCALE"},
        {"Button graphic=Missing", "graphic: \"Missing\" is no thing that fits here"},
        {"Child: anchor=upper", "anchor: \"upper\" is none"},
        {"Child: width=5", "an object has no field width"},
        {"Child: like=No/Such", "there is no template No/Such"},
        {"PopupGift prizes=[{size=3}]", "prizes: there is no field size"},
        {"PopupGift prizes=[{count=3}", "a \"]\" is missing"},
        {"PopupGift prizes=3", "prizes: needs its fields between { and }"},
        {"PopupGift prizes=[}]", "\"}]\" ends no list"},
        {"=5", "a name is missing before \"=5\""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.line);
        log.Clear();
        auto made = Template::FromText("Test", "Root:\n  " + std::string(c.line) + "\n  Last:\n    Label text=ok\n");
        EXPECT_EQ(log.Count(ELog::ERROR), 1) << log.Text();
        EXPECT_TRUE(log.Has(ELog::ERROR, "Test:2: " + std::string(c.message))) << log.Text();
        EXPECT_EQ(made->Instantiate()->transform->Find("Last")->gameObject->GetComponent<Label>()->GetText(), "ok");
    }
    log.Clear();
    EXPECT_FALSE(Template::FromText("Test", "Image\n"));
    EXPECT_TRUE(log.Has(ELog::ERROR, "Test:1: this belongs to no object"));
    EXPECT_FALSE(Template::Load("no/such/template"));
    EXPECT_TRUE(log.Has(ELog::WARNING, "no/such/template"));
}

TEST_F(TemplateTest, AnIncludedTemplateIsChangedWhereTheTextSaysSo) {
    Template::Register("Test/Green", [](GameObject& root) {
        root.AddComponent<Image>()->color = {0, 1, 0, 1};
        root.AddComponent<Button>();
        GameObject::Create("Text", root.transform)->AddComponent<Label>()->SetText("?");
    });
    auto made = Template::FromText("Test", R"(
Root:
  BTN_open:  like=test/green  pos=5,6
    Button  interactable=false
    Text:
      Label  text=Open
    Text:
      Label  text=more
)");
    auto button = made->Instantiate()->transform->Find("BTN_open");
    EXPECT_EQ(button->gameObject->GetComponents<Button>().size(), 1u);
    EXPECT_FALSE(button->gameObject->GetComponent<Button>()->interactable);
    EXPECT_EQ(button->gameObject->GetComponent<Image>()->color, (Color{0, 1, 0, 1}));
    ASSERT_EQ(button->ChildCount(), 2);
    EXPECT_EQ(button->Child(0)->gameObject->GetComponent<Label>()->GetText(), "Open");
    EXPECT_EQ(log.Text(), "");
}

TEST_F(TemplateTest, ASceneOpensFromItsFile) {
    Scene::Load("controls");
    Frames(1);
    auto canvas = GameObject::Find("Interface")->GetComponent<Canvas>();
    EXPECT_EQ(canvas->GetCamera(), Camera::Main());
    EXPECT_EQ(GameObject::Find("Text")->GetComponent<Label>()->GetText(), "Yes");
    EXPECT_FALSE(GameObject::Find("Gone"));
    EXPECT_EQ(GameObject::Find("Row1")->GetComponent<RectTransform>()->Size(), Vector2(344, 90));
    EXPECT_EQ(log.Text(), "");
}

TEST_F(TemplateTest, AScreenWithoutAFileHasEveryControl) {
    auto popup = Template::LoadFor<PopupGift>("Prefabs/UI/Popup/PopupGift")->Instantiate<PopupGift>();
    EXPECT_EQ(popup->heard, "bound ");
    EXPECT_TRUE(popup->BTN_open && popup->TXT_open && popup->OBJ_ribbon && popup->list && popup->list->content &&
                popup->name->label);
    EXPECT_EQ(popup->IMG_star.size(), 3u);
    EXPECT_EQ(popup->BTN_open->gameObject->name, "BTN_open");
    EXPECT_TRUE(popup->TXT_open->transform->IsChildOf(*popup->BTN_open->transform));
    EXPECT_TRUE(popup->GetComponent<Canvas>());
    EXPECT_TRUE(popup->transform->Find("Dimmed")->gameObject->GetComponent<Image>());
    EXPECT_TRUE(popup->transform->Find("Background")->gameObject->GetComponent<CanvasGroup>());

    // Side by side, and all of them within reach.
    const Ref<Component> controls[] = {popup->BTN_open,    popup->TXT_title, popup->IMG_star[0],
                                       popup->IMG_star[2], popup->list,      popup->name};
    for (const auto& control : controls) {
        const Rect area = control->GetComponent<RectTransform>()->WorldRect();
        EXPECT_TRUE(area.x > 0 && area.y > 0 && area.Right() < 1136 && area.Top() < 640) << control->gameObject->name;
        for (const auto& other : controls)
            if (other != control) EXPECT_FALSE(other->GetComponent<RectTransform>()->Contains(area.Center()));
    }
}

TEST_F(TemplateTest, ACopyOfALiveObjectRefersToItself) {
    auto popup = Template::FromText("Gift", GIFT)->Instantiate<PopupGift>();
    auto outside = GameObject::Create("outside");
    popup->OBJ_ribbon = outside;
    popup->TXT_title->SetText("changed");
    popup->IMG_star[0]->SetEnabled(false);
    auto copy = GameObject::Clone(*popup->gameObject, outside->transform)->GetComponent<PopupGift>();
    EXPECT_EQ(copy->transform->Parent(), outside->transform);
    EXPECT_EQ(copy->TXT_title->GetText(), "changed");
    EXPECT_NE(copy->TXT_title, popup->TXT_title);
    EXPECT_TRUE(copy->TXT_title->transform->IsChildOf(*copy->transform));
    EXPECT_EQ(copy->prizes[0].icon, copy->IMG_star[1]);
    EXPECT_EQ(copy->OBJ_ribbon, outside);
    EXPECT_FALSE(copy->IMG_star[0]->IsEnabled());
    EXPECT_EQ(copy->BTN_close->transform->LocalPosition(), popup->BTN_close->transform->LocalPosition());
}

}  // namespace
