/*
 * Makes up a usable screen or figure from nothing but the field list of its class. Build adds the
 * class to the root and looks through its fields: without controls it becomes a figure of sprites,
 * otherwise a canvas with a panel, and with a frame for popups. StandInControls then makes an
 * object for each field that finds none, dresses it by its class and name, and binds it.
 * ArrangeStandIn comes last, since it needs the final sizes of the controls. Existing objects are
 * found by name, so the frame has to stand before the fields are filled.
 */
#include "engine/templates/StandInTemplate.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasScaler.h"
#include "engine/interface/ControlEvents.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Toggle.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/FieldsBinding.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

namespace {

constexpr Color BROWN{0.427f, 0.263f, 0.125f}, WHITE{1, 1, 1};
constexpr float GAP = 14;  // between controls

// Parts of a screen

RectTransform& MakeArea(const std::string& name, Transform& parent, Vector2 size) {
    auto area = GameObject::Create(name, &parent)->GetOrAddComponent<RectTransform>();
    area->SetSizeDelta(size);
    return *area;
}

void Stretch(RectTransform& area, float margin = 0) {
    // With the anchors in the corners of the parent the area follows its size, and the offsets
    // only leave the margin.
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
    label.fontSize = label.largestSize = 24;
    label.fits = true;
}

Label& AddText(GameObject& object, const std::string& text, Color color = BROWN) {
    // BindToButtonText looks for the text of a button under this name.
    RectTransform& area = MakeArea("Text", *object.transform, {});
    Stretch(area, 18);
    const auto label = area.gameObject->AddComponent<Label>();
    Write(*label, text, color);
    // Touches on the text are left to the control that it stands on.
    label->takesTouches = false;
    return *label;
}

// What names say

// "BTN_buy_all" is called "buy all".
std::string Spoken(std::string_view name) {
    // The search starts at the second character, so an underscore at the very beginning doesn't
    // count as the end of the kind. A name without any other underscore is kept whole.
    const size_t kind = name.find('_', 1);
    return Text::Replace(Text::Trim(kind == name.npos ? name : name.substr(kind), "_"), "_", " ");
}

// A rough width of 14 for each byte: 4 would give 56 and are raised to 90, 10 give 140, and 30
// would give 420 and are cut to 320.
float WidthFor(const std::string& text) { return std::clamp(float(text.size()) * 14, 90.0f, 320.0f); }

// Whether a text like this is a few lines long.
bool IsLong(std::string_view spoken) {
    for (const char* text : {"content", "desc", "message", "text", "info"})
        if (Text::ToLower(spoken).starts_with(text)) return true;
    return false;
}

// The button that leads on is green.
bool LeadsOn(std::string_view spoken) {
    for (const char* way : {"yes", "ok", "confirm", "start", "play", "next", "buy", "get", "continue"})
        if (Text::ToLower(spoken).starts_with(way)) return true;
    return false;
}

// The layout

struct Padding {
    float sides, top, bottom;
};

// Line by line from above, each line in the middle, and the panel as large as it takes.
void ArrangeStandIn(RectTransform& panel, const std::vector<RectTransform*>& controls, float width, Padding padding) {
    std::vector<std::vector<RectTransform*>> lines;
    std::vector<float> lengths;
    for (RectTransform* control : controls) {
        // Each control brings one gap along, so the length of a line counts one gap more than is
        // seen. The sums below take it off again.
        const float length = control->Size().x + GAP;
        // With a width of 800, controls 320 wide add 334 each: two make 668, and the third would
        // reach 1002 and starts a new line. A control wider than the width gets a line to itself.
        if (lines.empty() || lengths.back() + length > width) {
            lines.emplace_back();
            lengths.push_back(0);
        }
        lines.back().push_back(control);
        lengths.back() += length;
    }

    float height = padding.top;
    for (size_t i = 0; i < lines.size(); ++i) {
        // Half of the visible length to the left of the middle. In the example that is (14 - 668)
        // / 2 = -327, so the two controls have their middles at -167 and 167.
        float x = (GAP - lengths[i]) / 2, tallest = 0;
        for (const RectTransform* control : lines[i]) tallest = std::max(tallest, control->Size().y);
        for (RectTransform* control : lines[i]) {
            const float own = control->Size().x;
            control->SetAnchors({0.5f, 1});
            // Measured from the middle of the upper edge, downwards in negative numbers; lower
            // controls are centred on the tallest of their line.
            control->SetAnchoredPosition({x + own / 2, -height - tallest / 2});
            x += own + GAP;
        }
        height += tallest + GAP;
    }
    const float longest = lengths.empty() ? 0 : *std::max_element(lengths.begin(), lengths.end());
    // The panel may grow wider than it was but doesn't get narrower, while its height is set anew.
    // With sides of 24, the line of 668 asks for 668 - 14 + 48 = 702.
    panel.SetSizeDelta(
        {std::max(panel.SizeDelta().x, longest - GAP + 2 * padding.sides), height - GAP + padding.bottom});
}

// A control for each field

// Finds the field in which a list keeps the pattern of its cells.
class CellSpotter final : public Fields {
public:
    // Stays null when there is no such field. It points into the component that was described, so
    // it is good only as long as that one lives.
    void* cell = nullptr;
    const FieldType* cellType = nullptr;

private:
    void Field(const char* name, void* value, const FieldType& type, EUse) override {
        if (std::string_view(name) != "templateCell") return;
        cell = value;
        cellType = &type;
    }
};

// Makes a control for each field that is to hold one.
class StandInControls final : public Fields {
public:
    // Names are looked up below the root, but new objects go into the panel. The depth counts how
    // many parts enclose this one.
    StandInControls(GameObject& root, Transform& panel, bool isInterface, int depth = 0)
        : _root(root), _panel(panel), _isInterface(isInterface), _depth(depth) {}

    const std::vector<RectTransform*>& Made() const { return _made; }

private:
    static constexpr int LIST_LENGTH = 3, DEEPEST = 3;  // a cell can hold cells

    void Field(const char* name, void* value, const FieldType& type, EUse) override {
        if (type.kind == FieldType::EKind::REFERENCE) return Make(name, value, type);
        if (type.kind != FieldType::EKind::LIST || type.item->kind != FieldType::EKind::REFERENCE ||
            type.item->isAsset())
            return;
        while (type.count(value) < LIST_LENGTH) type.add(value, nullptr);
        struct Walk {
            StandInControls& controls;
            const FieldType& item;
            std::string name;
            int number = 0;
        } walk{*this, *type.item, name};
        // The list has its full length before the walk begins, so no item is added while the walk
        // is under way. The entries are named with numbers from 1, as BindControls expects them.
        type.walk(value, &walk, [](void* context, const void*, void* reference) {
            auto& [controls, item, name, number] = *static_cast<Walk*>(context);
            controls.Make(name + std::to_string(++number), reference, item);
        });
    }

    void Make(const std::string& name, void* reference, const FieldType& type) {
        // Whatever already has this name is taken instead of made twice, such as the BTN_close of
        // a popup frame.
        if (type.isAsset() || type.bound(reference) || BindByName(reference, type, _root, name)) return;
        const std::string_view className = ComponentClasses::NameOf(type.target());
        for (const char* part : {"Animator", "AudioSource", "Canvas", "CanvasGroup"})  // of the screen as a whole
            if (className == part) {
                // The root's own component is used where it has one, and is added otherwise. No
                // object is made for it, so it takes no place in the layout.
                if (!BindToObject(reference, type, _root)) type.bind(reference, _root.AddComponent(className).Get());
                return;
            }
        // Works if the button was made before its text, so the order of the fields matters; a text
        // that comes first becomes a label of its own.
        if (BindToButtonText(name, reference, type)) return;

        GameObject& object = *GameObject::Create(name, &_panel);
        // Added before the control, because Dress sets the size on it. Figures have no such area
        // and aren't laid out.
        if (_isInterface) _made.push_back(object.AddComponent<RectTransform>().Get());
        // If the class can't be added, the field may still hold the bare object or its transform;
        // the button is the last resort.
        if (const auto component = object.AddComponent(className)) Dress(*component, name);
        else if (!BindToObject(reference, type, object))
            Dress(*object.AddComponent<Button>(), name);  // any control will do
        // Binds the component that was added above, which the field couldn't get before it
        // existed.
        BindToObject(reference, type, object);
    }

    // TXT_buy is what stands on BTN_buy.
    bool BindToButtonText(const std::string& name, void* reference, const FieldType& type) {
        if (!name.starts_with("TXT_")) return false;
        const Transform* text = _panel.Find("BTN_" + name.substr(4) + "/Text");
        if (!text || !BindToObject(reference, type, *text->gameObject)) return false;
        // Renamed after the field, so that a later search by name finds it.
        text->gameObject->name = name;
        return true;
    }

    void Dress(Component& component, const std::string& name) {
        GameObject& object = *component.gameObject;
        const std::string spoken = Spoken(name);
        // Stands before the return for figures, as it is the one thing they are dressed with.
        if (auto* renderer = dynamic_cast<SpriteRenderer*>(&component)) renderer->sprite = Resources::StandIn(name);
        if (!_isInterface) return;

        RectTransform& area = *object.GetComponent<RectTransform>();
        // The first match decides, so the more special classes are asked before Selectable, which
        // would also take any class derived from it.
        if (auto* label = dynamic_cast<Label*>(&component)) {
            Write(*label, spoken);
            area.SetSizeDelta(IsLong(spoken) ? Vector2(620, 110) : Vector2(WidthFor(spoken), 40));
        } else if (auto* image = dynamic_cast<Image*>(&component)) {
            image->sprite = Resources::StandIn(name);
            area.SetSizeDelta({72, 72});
        } else if (auto* field = dynamic_cast<InputField*>(&component)) {
            Show(object, "field");
            // Both texts fill the same area, the pale one for the empty field and the other for
            // what is entered.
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
        } else if (CellSpotter list; component.Describe(list), list.cell) {
            // Describing the component fills in the spotter, and the branch is taken if it found a
            // cell.
            DressList(component, area, list);
        } else if (component.Drawn() == Component::EDrawn::NO && _depth < DEEPEST) {  // a part with controls of its own
            // The part is root and panel at once, so names are looked up within it: three slots
            // can each have a BTN_buy. The depth ends the descent for a class that refers to
            // itself.
            StandInControls controls(object, *object.transform, true, _depth + 1);
            component.Describe(controls);
            if (!controls.Made().empty()) ArrangeStandIn(area, controls.Made(), 420, {});
        }
    }

    void DressButton(RectTransform& area, const std::string& spoken) {
        Show(*area.gameObject, LeadsOn(spoken) ? "button_green" : "button_cream");
        AddText(*area.gameObject, spoken, LeadsOn(spoken) ? WHITE : BROWN);
        // The extra 40 leaves room beside the text: "buy all" has 7 letters, so the button is 98 +
        // 40 = 138 wide.
        area.SetSizeDelta({WidthFor(spoken) + 40, 76});
    }

    void DressScrollView(RectTransform& area) {
        Show(*area.gameObject, "panel_inset");
        area.SetSizeDelta({480, 220});
        RectTransform& viewport = MakeArea("Viewport", *area.transform, {});
        Stretch(viewport, 8);
        RectTransform& content = MakeArea("Content", *viewport.transform, {});
        // With the pivot and both anchors at the upper edge, the content keeps its top in place
        // when its height changes, and it is as wide as the viewport.
        content.SetPivot({0.5f, 1});
        content.SetAnchors({0, 1}, {1, 1});
        content.SetOffsets({0, -200}, {0, 0});
    }

    // The cells of a list "FriendList" are of the class "FriendListCell", where there is one.
    void DressList(Component& list, RectTransform& area, const CellSpotter& field) {
        // Has to come first, as it makes the content that the cell is put into.
        DressScrollView(area);
        RectTransform& cellArea = MakeArea("Cell", *area.transform->Find("Viewport/Content"), {440, 60});
        // The reference is to the base class, but typeid gives the actual class of the list, from
        // which the name of the cell's class is made.
        const std::string own = std::string(ComponentClasses::NameOf(typeid(list))) + "Cell";
        const auto cell =
            cellArea.gameObject->AddComponent(ComponentClasses::Has(own) ? own : "QORVerticalTableViewCell");
        if (cell) Dress(*cell, "Cell");
        BindToObject(field.cell, *field.cellType, *cellArea.gameObject);
        // Switched off because it is a pattern and not a cell to be seen.
        cellArea.gameObject->SetActive(false);
    }

    GameObject& _root;
    Transform& _panel;
    bool _isInterface;
    int _depth;
    std::vector<RectTransform*> _made;
};

// The whole screen

// What the fields of a class are for.
class FieldSpotter final : public Fields {
public:
    bool hasControls = false;
    bool hasCloseButton = false;

private:
    void Field(const char* name, void*, const FieldType& type, EUse) override {
        // A list counts as what it holds, so a screen with nothing but a list of buttons has
        // controls too.
        const FieldType& held = type.kind == FieldType::EKind::LIST ? *type.item : type;
        if (held.kind != FieldType::EKind::REFERENCE) return;
        hasCloseButton |= std::string_view(name) == "BTN_close";
        // Compares the exact type of the field; a class derived from one of these doesn't count by
        // itself.
        for (const std::type_info* control :
             {&typeid(Button), &typeid(Canvas), &typeid(CanvasGroup), &typeid(Graphic), &typeid(Image),
              &typeid(InputField), &typeid(Label), &typeid(RectTransform), &typeid(ScrollView), &typeid(Selectable),
              &typeid(Toggle)})
            hasControls |= held.target() == *control;
    }
};

void BuildFigure(GameObject& root, Component& figure) {
    StandInControls parts(root, *root.transform, false);
    figure.Describe(parts);
    // If no part brought a picture along, the root shows one, so that the figure can be seen at
    // all.
    if (!root.GetComponentInChildren<Renderer>(true))
        root.AddComponent<SpriteRenderer>()->sprite = Resources::StandIn(root.name);
}

// The frame of all popups, with the name of this one as its title.
RectTransform& BuildPopupFrame(GameObject& root, bool hasCloseButton) {
    // Made before the background, so that it lies behind it.
    RectTransform& dimmed = MakeArea("Dimmed", *root.transform, {});
    Stretch(dimmed);
    Show(*dimmed.gameObject, "dimmer", WHITE.WithAlpha(0.6f));
    RectTransform& background = MakeArea("Background", *root.transform, {560, 240});
    Show(*background.gameObject, "panel_popup");
    // This object and its text are named like fields, so a class that has such fields gets these
    // and no second title.
    RectTransform& title = MakeArea("OBJ_title", *background.transform, {440, 72});
    title.SetAnchors({0.5f, 1});
    title.SetAnchoredPosition({0, -16});
    Show(*title.gameObject, "panel_title");
    AddText(*title.gameObject, root.name, WHITE).gameObject->name = "TXT_title";
    // The button is left out for a class without a field for it.
    if (!hasCloseButton) return background;
    RectTransform& close = MakeArea("BTN_close", *background.transform, {64, 64});
    close.SetAnchors({1, 1});
    close.SetAnchoredPosition({-30, -30});
    Show(*close.gameObject, "button_close");
    close.gameObject->AddComponent<Button>();
    return background;
}

}  // namespace

void StandInTemplate::Build(GameObject& root, std::string_view path, const std::type_info& type) {
    const auto screen = root.AddComponent(ComponentClasses::NameOf(type));
    if (!screen) return Log::Warning("no stand-in for " + std::string(path) + ": its class is not entered");
    FieldSpotter fields;
    screen->Describe(fields);
    // A class that handles control events is a screen even when none of its fields names a
    // control.
    if (!fields.hasControls && !dynamic_cast<IControlEvents*>(screen.Get())) return BuildFigure(root, *screen);

    // Added before the fields are filled, so that a field for the canvas gets this one.
    root.AddComponent<Canvas>();
    root.AddComponent<CanvasScaler>();
    const bool isPopup = Text::Contains(Text::ToLower(path), "popup");
    RectTransform& background =
        isPopup ? BuildPopupFrame(root, fields.hasCloseButton) : MakeArea("Background", *root.transform, {});
    if (isPopup) root.GetOrAddComponent<Animator>()->states = Resources::Load<AnimatorStates>("animations/popup");
    background.gameObject->AddComponent<CanvasGroup>();

    StandInControls controls(root, *background.transform, true);
    screen->Describe(controls);
    // A popup has its panel from the frame; another screen gets one only when there is something
    // to put on it.
    if (!isPopup && !controls.Made().empty()) Show(*background.gameObject, "panel_cream");
    // The larger padding at the top of a popup leaves room for the title at its upper edge.
    ArrangeStandIn(background, controls.Made(), 800, isPopup ? Padding{44, 70, 44} : Padding{24, 24, 28});
    const float height = background.Size().y, tallest = Screen::DESIGN_HEIGHT - 40;
    // Shrinks the panel with all that is on it instead of laying it out again: if 600 is the most,
    // a height of 800 is scaled by 0.75.
    if (height > tallest) background.transform->SetLocalScale(tallest / height);
}
