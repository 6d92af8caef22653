/*
 * Turns parsed text into GameObjects in three passes: Fill makes the objects with their components
 * and places, from the outermost inwards, SetFields then gives the components their values, and
 * BindControls comes last. Between the passes _filled keeps which component gets which fields, by
 * pointers into the parsed nodes, and _taken keeps what the text has named already. The nodes end
 * with Read while both lists stay, so a reader serves for one text.
 */
#include "engine/templates/TemplateReader.h"

#include <algorithm>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/FieldsBinding.h"
#include "engine/templates/Template.h"
#include "engine/values/FieldsText.h"
#include "engine/values/Text.h"

namespace {

// An anchor or a pivot in words: "top-left", "top-wide" for a bar, "left-tall" for a column, "fill".
bool ReadAnchor(const std::string& text, Vector2& min, Vector2& max) {
    // Numbers are tried before words, and the commas tell how many there are: "0.5,1" puts both
    // corners at that point, "0,0,1,0.5" gives min 0,0 and max 1,0.5. One or three numbers are
    // refused.
    if (float values[4]; FieldsText::ReadFloats(text, values, 4)) {
        const auto parts = std::count(text.begin(), text.end(), ',');
        min = {values[0], values[1]};
        max = parts == 3 ? Vector2(values[2], values[3]) : min;
        return parts == 1 || parts == 3;
    }
    // Starts in the centre, and each word changes its own axis, a later one overriding an earlier
    // one. "top-wide" sets y to 1 and spreads x, which gives min 0,1 and max 1,1; "top" alone
    // stays centred in x at 0.5.
    min = max = {0.5f, 0.5f};
    for (const std::string& word : Text::Split(text, "-")) {
        if (word == "left") min.x = max.x = 0;
        else if (word == "right") min.x = max.x = 1;
        else if (word == "bottom") min.y = max.y = 0;
        else if (word == "top") min.y = max.y = 1;
        else if (word == "wide") min.x = 0, max.x = 1;
        else if (word == "tall") min.y = 0, max.y = 1;
        else if (word == "fill") min = {0, 0}, max = {1, 1};
        else if (word != "center") return false;
    }
    return true;
}

// Distances from the outer rectangle, in the ways in which the control fills it: one for all, or left, bottom, right,
// top.
void SetMargin(RectTransform& rect, const float* margin) {
    const Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    Vector2 offsetMin = rect.OffsetMin(), offsetMax = rect.OffsetMax();
    // An axis counts as filled when its two anchors differ; on the other axis the offsets stay as
    // they were. The far side is negated because its offset points outwards: margins 10,20,30,40
    // on a "fill" control give offsets 10,20 and -30,-40.
    if (min.x != max.x) offsetMin.x = margin[0], offsetMax.x = -margin[2];
    if (min.y != max.y) offsetMin.y = margin[1], offsetMax.y = -margin[3];
    rect.SetOffsets(offsetMin, offsetMax);
}

// What an object's own line can say, in the order in which it counts.
constexpr const char* PLACE_FIELDS[] = {"like", "tag",    "off", "anchor", "pivot",
                                        "size", "margin", "pos", "angle",  "scale"};

}  // namespace

std::vector<std::unique_ptr<GameObject>> TemplateReader::Read(const std::string& name, std::string_view text) {
    // Holds the name by reference, so it is good only while Read runs.
    _report = [&](int line, const std::string& error) { Log::Error(name + ":" + std::to_string(line) + ": " + error); };
    const auto nodes = TemplateText::Parse(text, _report);
    for (const auto& node : nodes) {
        _roots.push_back(std::make_unique<GameObject>(node->name));
        _roots.back()->_assembling = true;
        Fill(*_roots.back(), *node);
    }
    // The fields come when all objects are there, so that they can refer to each other.
    for (const Filled& filled : _filled) SetFields(filled);
    for (const auto& root : _roots)
        for (Component* component : root->ComponentsBelow(true)) BindControls(*component);
    // A member is not moved on return by itself, and a vector of unique_ptr cannot be copied.
    // Until here Bind needs the roots to search them.
    return std::move(_roots);
}

void TemplateReader::Fill(GameObject& object, const Node& node) {
    // Comes first, so that the text's own components, place and children can change what the
    // included templates brought.
    Include(object, node);
    const GameObject* parent = object.Parent();
    // Has to precede the children, since each of them looks at its parent in the same way: below
    // one RectTransform all descendants get one.
    if (parent && parent->GetComponent<RectTransform>()) object.GetOrAddComponent<RectTransform>();
    AddParts(object, node);
    // Goes by the order of PLACE_FIELDS and not by that of the line, because an anchor clears the
    // size and position of a stretched axis. In "size=300,60 anchor=top-wide" the width of 300
    // would be lost if size were applied first. A field given twice is applied twice, and the
    // later one stays.
    for (const char* name : PLACE_FIELDS)
        for (const auto& field : node.fields)
            if (field.name == name && !SetPlace(object, field.name, field.value.text))
                _report(field.line, field.name + ": \"" + field.value.text + "\" is none");
    for (const auto& field : node.fields)
        if (std::find(std::begin(PLACE_FIELDS), std::end(PLACE_FIELDS), field.name) == std::end(PLACE_FIELDS))
            _report(field.line, "an object has no field " + field.name);
    AddChildren(object, node);
}

void TemplateReader::Include(GameObject& object, const Node& node) {
    for (const auto& field : node.fields) {
        if (field.name != "like") continue;
        // Several "like" fields fill the same object one after the other. A file loaded here is
        // read by a reader of its own, within the reading that is already going on.
        if (const auto included = Template::Load(field.value.text)) included->Fill(object);
        else _report(field.line, "there is no template " + field.value.text);
    }
}

// What came with an included template is changed, everything else is added.
template <class T> T* TemplateReader::Take(T* existing) {
    // Hands out each object or component once. That is how two lines with the same name come to
    // mean two things: the first takes the one that exists, the second gets null here and its
    // caller adds another.
    if (!existing || std::find(_taken.begin(), _taken.end(), existing) != _taken.end()) return nullptr;
    _taken.push_back(existing);
    return existing;
}

void TemplateReader::AddParts(GameObject& object, const Node& node) {
    for (const auto& part : node.parts) {
        Component* component = nullptr;
        object.ForEachComponent([&](Component& own) {
            if (!component && Text::EqualsIgnoringCase(ComponentClasses::NameOf(typeid(own)), part.className))
                component = Take(&own);
        });
        // A new component is taken too, or a second line "Image" would find the first one's
        // component and change it instead of adding its own.
        if (!component) component = Take(object.AddComponent(part.className).Get());
        // Only noted for now, as its fields may name objects that are still to be made.
        if (component) _filled.push_back({component, &part});
        else _report(part.line, "there is no component " + part.className);
    }
}

void TemplateReader::AddChildren(GameObject& object, const Node& node) {
    for (const auto& child : node.children) {
        GameObject* own = nullptr;
        // Looks at direct children only, and here letter case counts, unlike in the names of
        // components.
        for (int i = 0; i < object.transform->ChildCount() && !own; ++i)
            if (GameObject* existing = object.transform->Child(i)->gameObject; existing->name == child->name)
                own = Take(existing);
        if (!own) own = Take(GameObject::Create(child->name, object.transform).Get());
        Fill(*own, *child);
    }
}

// One field of an object's own line; false for a value that makes no sense.
bool TemplateReader::SetPlace(GameObject& object, const std::string& field, const std::string& text) {
    Transform& place = *object.transform;
    // Include has dealt with it; true keeps Fill from reporting it.
    if (field == "like") return true;
    if (field == "tag") return object.tag = text, true;
    // A bare "off" arrives as "true" and makes the object inactive; any other text makes it
    // active.
    if (field == "off") return object._activeSelf = text != "true", true;
    if (field == "anchor" || field == "pivot") {
        Vector2 min, max;
        if (!ReadAnchor(text, min, max)) return false;
        RectTransform& rect = *object.GetOrAddComponent<RectTransform>();
        // A pivot is one point, so the lower corner is enough: "top-left" gives 0,1.
        if (field == "pivot") return rect.SetPivot(min), true;
        const Vector2 size = rect.SizeDelta(), way = rect.AnchoredPosition();
        const bool isWide = min.x != max.x, isTall = min.y != max.y;
        rect.SetAnchors(min, max);
        // A stretched axis starts out flush with its anchors, the other keeps its values. Size
        // 300,60 at position 5,-10 becomes, with "top-wide", size 0,60 at position 0,-10.
        rect.SetSizeDelta({isWide ? 0 : size.x, isTall ? 0 : size.y});
        rect.SetAnchoredPosition({isWide ? 0 : way.x, isTall ? 0 : way.y});
        return true;
    }

    float values[4] = {0, 0, 0, 0};
    if (!FieldsText::ReadFloats(text, values, 4)) return false;
    const Vector3 vector(values[0], values[1], values[2]);
    if (field == "size") object.GetOrAddComponent<RectTransform>()->SetSizeDelta(vector);
    if (field == "margin") SetMargin(*object.GetOrAddComponent<RectTransform>(), values);
    if (field == "angle") place.SetLocalRotation(vector.x);
    // A z of 0 becomes 1, since it would flatten the object: the values 2,2,0 give a scale of
    // 2,2,1.
    if (field == "scale") place.SetLocalScale({vector.x, vector.y, vector.z == 0 ? 1 : vector.z});
    if (field == "pos") {
        place.SetLocalPosition(vector);
        // Set after the local position, so on a control the numbers count from its anchors.
        if (const auto rect = object.GetComponent<RectTransform>()) rect->SetAnchoredPosition(vector);
    }
    return true;
}

void TemplateReader::SetFields(const Filled& filled) {
    Component& component = *filled.component;
    const FieldsText::Bind bind = [&](void* reference, const FieldType& type, const std::string& name) {
        return Bind(component, reference, type, name);
    };
    FieldsText fields(filled.part->fields, bind, _report);
    // The component names its own fields and gets their values in doing so; what it did not ask
    // for is left in Unread.
    Guarded(component, "reading a template", [&] { component.Describe(fields); });
    for (const auto& field : fields.Unread()) {
        // Reached only if the component has no field "off" of its own.
        if (field.name == "off") component.SetEnabled(field.value.text != "true");
        else _report(field.line, filled.part->className + " has no field " + field.name);
    }
}

// Content goes by its path. Objects go by name or path, looked for below the component's own object first, then below
// the ones around it.
bool TemplateReader::Bind(Component& component, void* reference, const FieldType& type, const std::string& name) {
    if (name == "none") return type.bind(reference, nullptr);
    if (type.isAsset()) {
        const bool isFont = type.target() == typeid(Font);
        Ref<Asset> asset = isFont ? Ref<Asset>(Font::Load(name)) : Resources::LoadKind(name, type.target());
        if (!asset && type.target() == typeid(Sprite)) asset = Resources::StandIn(name);
        return asset && type.bind(reference, asset.Get());
    }
    if (name == ".") return BindToObject(reference, type, *component.gameObject);
    // The nearest match wins, so two panels that each hold a "Title" can each refer to their own.
    for (const GameObject* outer = component.gameObject; outer; outer = outer->Parent())
        if (BindByName(reference, type, *outer, name)) return true;
    // Last come the roots in the order of the text, each by its own name and then by what lies
    // below it.
    for (const auto& root : _roots) {
        if (root->name == name && BindToObject(reference, type, *root)) return true;
        if (BindByName(reference, type, *root, name)) return true;
    }
    return false;
}
