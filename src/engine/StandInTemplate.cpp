#include "engine/StandInTemplate.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/Button.h"
#include "engine/Canvas.h"
#include "engine/CanvasGroup.h"
#include "engine/CanvasScaler.h"
#include "engine/ComponentClasses.h"
#include "engine/ControlEvents.h"
#include "engine/Fields.h"
#include "engine/FieldsBinding.h"
#include "engine/Image.h"
#include "engine/InputField.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "engine/ScrollView.h"
#include "engine/SpriteRenderer.h"
#include "engine/Text.h"
#include "engine/Toggle.h"

namespace {

constexpr Color BROWN{0.427f, 0.263f, 0.125f}, WHITE{1, 1, 1};
constexpr float GAP = 14;                // between controls, and around them

RectTransform& MakeArea(const std::string& name, Transform& parent, Vector2 size) {
    auto area = GameObject::Create(name, &parent)->GetOrAddComponent<RectTransform>();
    area->SetSizeDelta(size);
    return *area;
}

void Stretch(RectTransform& area, float margin = 0) {
    area.SetAnchors({0, 0}, {1, 1});
    area.SetOffsets({margin, margin}, {-margin, -margin});
}

Graphic& Show(GameObject& object, const char* sprite, Color color = {}) {
    const auto image = object.GetOrAddComponent<Image>();
    image->sprite = Resources::Load<Sprite>(sprite);
    image->mode = Image::EMode::SLICED;
    image->color = color;
    return *image;
}

void Write(Label& label, const std::string& text, Color color = BROWN) {
    label.SetText(text);
    label.color = color;
    label.fontSize = 24;
    label.fits = true;
}

Label& AddText(GameObject& object, const std::string& text, Color color = BROWN) {
    RectTransform& area = MakeArea("Text", *object.transform, {});
    Stretch(area, 10);
    const auto label = area.gameObject->AddComponent<Label>();
    Write(*label, text, color);
    label->takesTouches = false;
    return *label;
}

// "BTN_buy_all" is called "buy all".
std::string Spoken(std::string_view name) {
    const size_t kind = name.find('_', 1);
    return Text::Replace(Text::Trim(kind == name.npos ? name : name.substr(kind), "_"), "_", " ");
}

float WidthFor(const std::string& text) { return std::clamp(float(text.size()) * 14, 90.0f, 320.0f); }

// The button that leads on is green.
bool LeadsOn(std::string_view spoken) {
    for (const char* way : {"yes", "ok", "confirm", "start", "play", "next", "buy", "get", "continue"})
        if (Text::ToLower(spoken).starts_with(way)) return true;
    return false;
}

// Line by line from above, each line in the middle, and the panel as large as it takes. A way out stands in the corner.
void ArrangeStandIn(RectTransform& panel, float width) {
    std::vector<std::vector<RectTransform*>> lines;
    float used = width, height = GAP, longest = 0;
    for (const auto& child : panel.transform->Children()) {
        RectTransform& control = *child->GetComponent<RectTransform>();
        if (child->gameObject->name == "BTN_close") {
            control.SetAnchors({1, 1});
            control.SetAnchoredPosition({-GAP, -GAP});
            continue;
        }
        if (used + control.Size().x + GAP > width) {
            lines.emplace_back();
            used = GAP;
        }
        lines.back().push_back(&control);
        used += control.Size().x + GAP;
        longest = std::max(longest, used);
    }
    for (const auto& line : lines) {
        float length = -GAP, tallest = 0;
        for (const RectTransform* control : line) {
            length += control->Size().x + GAP;
            tallest = std::max(tallest, control->Size().y);
        }
        float x = -length / 2;
        for (RectTransform* control : line) {
            const float own = control->Size().x;
            control->SetAnchors({0.5f, 1});
            control->SetAnchoredPosition({x + own / 2, -height - tallest / 2});
            x += own + GAP;
        }
        height += tallest + GAP;
    }
    panel.SetSizeDelta({longest, height});
}

// Makes a control for each field that is to hold one.
class StandInControls final : public Fields {
public:
    StandInControls(GameObject& root, Transform& panel, bool isInterface, int depth = 0)
        : _root(root), _panel(panel), _isInterface(isInterface), _depth(depth) {}

private:
    static constexpr int LIST_LENGTH = 3, DEEPEST = 3;      // a cell can hold cells

    void Field(const char* name, void* value, const FieldType& type, EUse) override {
        if (type.kind == FieldType::EKind::REFERENCE) return Make(name, value, type);
        if (type.kind != FieldType::EKind::LIST || type.item->kind != FieldType::EKind::REFERENCE || type.item->isAsset()) return;
        while (type.count(value) < LIST_LENGTH) type.add(value, nullptr);
        struct Walk {
            StandInControls& controls;
            const FieldType& item;
            std::string name;
            int number = 0;
        } walk{*this, *type.item, name};
        type.walk(value, &walk, [](void* context, const void*, void* reference) {
            auto& [controls, item, name, number] = *static_cast<Walk*>(context);
            controls.Make(name + std::to_string(++number), reference, item);
        });
    }

    void Make(const std::string& name, void* reference, const FieldType& type) {
        if (type.isAsset() || type.bound(reference) || BindByName(reference, type, _root, name)) return;
        const std::string_view className = ComponentClasses::NameOf(type.target());
        for (const char* part : {"Animator", "AudioSource", "Canvas", "CanvasGroup"})       // of the screen as a whole
            if (className == part) {
                if (!BindToObject(reference, type, _root)) type.bind(reference, _root.AddComponent(className).Get());
                return;
            }
        if (BindToButtonText(name, reference, type)) return;

        GameObject& object = *GameObject::Create(name, &_panel);
        if (_isInterface) object.AddComponent<RectTransform>()->SetSizeDelta({100, 60});
        if (const auto component = object.AddComponent(className)) Dress(*component, name);
        else if (!BindToObject(reference, type, object)) Dress(*object.AddComponent<Button>(), name);      // any control will do
        BindToObject(reference, type, object);
    }

    // TXT_buy is what stands on BTN_buy.
    bool BindToButtonText(const std::string& name, void* reference, const FieldType& type) {
        if (!name.starts_with("TXT_")) return false;
        const Transform* text = _panel.Find("BTN_" + name.substr(4) + "/Text");
        if (!text || !BindToObject(reference, type, *text->gameObject)) return false;
        text->gameObject->name = name;
        return true;
    }

    void Dress(Component& component, const std::string& name) {
        GameObject& object = *component.gameObject;
        const std::string spoken = Spoken(name);
        if (auto* renderer = dynamic_cast<SpriteRenderer*>(&component)) renderer->sprite = Resources::StandIn(name);
        if (!_isInterface) return;

        RectTransform& area = *object.GetComponent<RectTransform>();
        if (auto* label = dynamic_cast<Label*>(&component)) {
            Write(*label, spoken);
            area.SetSizeDelta({WidthFor(spoken), 40});
        } else if (auto* image = dynamic_cast<Image*>(&component)) {
            image->sprite = Resources::StandIn(name);
            area.SetSizeDelta({72, 72});
        } else if (auto* field = dynamic_cast<InputField*>(&component)) {
            Show(object, "field");
            field->placeholder = &AddText(object, spoken, BROWN.WithAlpha(0.5f));
            field->label = &AddText(object, "");
            area.SetSizeDelta({320, 56});
        } else if (auto* toggle = dynamic_cast<Toggle*>(&component)) {
            DressButton(area, spoken);
            RectTransform& mark = MakeArea("Mark", *object.transform, {44, 44});
            mark.SetAnchors({1, 1});
            mark.SetAnchoredPosition({-GAP, -GAP});
            toggle->mark = &Show(*mark.gameObject, "checkbox_on");
        } else if (dynamic_cast<Selectable*>(&component)) {
            DressButton(area, spoken);
        } else if (dynamic_cast<ScrollView*>(&component)) {
            DressScrollView(area);
        } else if (component.Drawn() == Component::EDrawn::NO && _depth < DEEPEST) {        // a part with controls of its own
            StandInControls controls(object, *object.transform, true, _depth + 1);
            component.Describe(controls);
            if (object.transform->ChildCount() > 0) ArrangeStandIn(area, 420);
        }
    }

    void DressButton(RectTransform& area, const std::string& spoken) {
        const bool leadsOn = LeadsOn(spoken), leadsOut = spoken == "close";
        Show(*area.gameObject, leadsOut ? "button_close" : leadsOn ? "button_green" : "button_cream");
        if (!leadsOut) AddText(*area.gameObject, spoken, leadsOn ? WHITE : BROWN);
        area.SetSizeDelta(leadsOut ? Vector2(64, 64) : Vector2(WidthFor(spoken) + 40, 76));
    }

    void DressScrollView(RectTransform& area) {
        Show(*area.gameObject, "panel_inset");
        area.SetSizeDelta({480, 220});
        RectTransform& viewport = MakeArea("Viewport", *area.transform, {});
        Stretch(viewport, 8);
        RectTransform& content = MakeArea("Content", *viewport.transform, {});
        content.SetPivot({0.5f, 1});
        content.SetAnchors({0, 1}, {1, 1});
        content.SetOffsets({0, -200}, {0, 0});
    }

    GameObject& _root;
    Transform& _panel;
    bool _isInterface;
    int _depth;
};

// Whether a class belongs to the interface: it hears of controls, or has fields for them.
class ControlSpotter final : public Fields {
public:
    static bool Spots(Component& screen) {
        ControlSpotter spotter;
        screen.Describe(spotter);
        return spotter._found || dynamic_cast<IControlEvents*>(&screen);
    }

private:
    void Field(const char*, void*, const FieldType& type, EUse) override {
        const FieldType& held = type.kind == FieldType::EKind::LIST ? *type.item : type;
        if (held.kind != FieldType::EKind::REFERENCE) return;
        for (const std::type_info* control : {&typeid(Button), &typeid(Canvas), &typeid(CanvasGroup), &typeid(Graphic),
                                              &typeid(Image), &typeid(InputField), &typeid(Label), &typeid(RectTransform),
                                              &typeid(ScrollView), &typeid(Selectable), &typeid(Toggle)})
            _found |= held.target() == *control;
    }

    bool _found = false;
};

}

void StandInTemplate::Build(GameObject& root, std::string_view path, const std::type_info& type) {
    const auto screen = root.AddComponent(ComponentClasses::NameOf(type));
    if (!screen) return Log::Warning("no stand-in for " + std::string(path) + ": its class is not entered");
    if (!ControlSpotter::Spots(*screen)) {
        StandInControls controls(root, *root.transform, false);
        screen->Describe(controls);
        if (!root.GetComponentInChildren<Renderer>(true)) root.AddComponent<SpriteRenderer>()->sprite = Resources::StandIn(root.name);
        return;
    }

    root.AddComponent<Canvas>();
    root.AddComponent<CanvasScaler>();
    if (Text::Contains(Text::ToLower(path), "popup")) {
        RectTransform& dimmed = MakeArea("Dimmed", *root.transform, {});
        Stretch(dimmed);
        Show(*dimmed.gameObject, "dimmer", WHITE.WithAlpha(0.6f));
    }
    RectTransform& background = MakeArea("Background", *root.transform, {400, 200});
    background.gameObject->AddComponent<CanvasGroup>();
    Show(*background.gameObject, "panel_popup");
    StandInControls controls(root, *background.transform, true);
    screen->Describe(controls);
    if (background.transform->ChildCount() > 0) ArrangeStandIn(background, 860);
    const float height = background.Size().y, tallest = Screen::DESIGN_HEIGHT - 40;
    if (height > tallest) background.transform->SetLocalScale(tallest / height);
}
