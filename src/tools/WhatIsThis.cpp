/*
 * Prints what lies under the pointer when F4 is pressed: its path in the scene, its components and
 * the template it was copied from. Install hooks into the copying of templates and fills a shared
 * table of origins, which Describe later searches. At picks the thing, trying controls first, then
 * colliders, then the nearest visible renderer.
 */
#include "tools/WhatIsThis.h"

#include <iostream>
#include <unordered_map>

#include "engine/Input.h"
#include "engine/Single.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/interface/Graphic.h"
#include "engine/objects/Collider.h"
#include "engine/templates/ControlSearch.h"
#include "engine/templates/Template.h"
#include "engine/values/TypeName.h"

namespace {

// The template of each copy, by its root. An address can be used again, so the root itself is remembered too.
struct Origin {
    Ref<GameObject> root;
    std::string path;
};
using Origins = std::unordered_map<const GameObject*, Origin>;

// Climbs from the thing towards the root and stops at the first copy that is still there, so a
// template nested in another one is named rather than the outer one.
std::string OriginOf(const GameObject& thing) {
    const Origins& origins = Single<Origins>();
    for (const GameObject* place = &thing; place; place = place->Parent())
        if (const auto found = origins.find(place); found != origins.end() && found->second.root)
            return found->second.path;
    return "";
}

// A block, a person: whatever has its middle nearest to the point, and not too far away.
Ref<GameObject> FigureAt(Vector2 world) {
    Ref<GameObject> nearest;
    // Starts as the limit and shrinks to the distance of the best find so far; a middle exactly 60
    // away is already too far.
    float distance = 60;
    for (const auto& one : GameObject::FindComponents<Renderer>()) {
        if (one->IsAmongControls() || !one->IsVisible()) continue;
        const float away = (Vector2(one->transform->Position()) - world).Length();
        if (away >= distance) continue;
        distance = away;
        nearest = one->gameObject;
    }
    return nearest;
}

}  // namespace

std::string WhatIsThis::Describe(const GameObject& thing) {
    std::string path = thing.name, classes;
    // Grows from the inside outwards: "Text" becomes "BTN_blog/Text", then
    // "Background/BTN_blog/Text".
    for (const GameObject* parent = thing.Parent(); parent; parent = parent->Parent()) path = parent->name + "/" + path;
    thing.ForEachComponent([&](const Component& component) {
        if (const std::string name = ShortTypeName(typeid(component)); !name.ends_with("Transform"))
            classes += (classes.empty() ? ": " : ", ") + name;
    });
    const std::string origin = OriginOf(thing);
    return path + classes + (origin.empty() ? "" : "\n    from " + origin);
}

std::string WhatIsThis::At(Vector2 screenPoint) {
    // Controls are looked up by the screen point itself; what follows needs a world point, and so
    // a main camera.
    if (const auto control = ControlSearch::At(screenPoint, ControlSearch::EFor::EYES))
        return Describe(*control->gameObject);
    const auto camera = Camera::Main();
    if (!camera) return "";
    const Vector2 world(camera->ScreenToWorld(screenPoint));
    if (const auto building = Collider::At(world)) return Describe(*building->gameObject);
    const auto figure = FigureAt(world);
    return figure ? Describe(*figure) : "";
}

void WhatIsThis::Install() {
    Template::onCopied = [](GameObject& copy, const std::string& path) {
        // Assigning replaces what an earlier object at the same address left here; an insert would
        // keep the old origin.
        Single<Origins>()[&copy] = {Ref<GameObject>(&copy), path};
    };
    const auto listener = GameObject::Create("WhatIsThis");
    listener->KeepAcrossScenes();
    listener->AddComponent<WhatIsThis>();
}

void WhatIsThis::Update() {
    if (Input::KeyPressed(EKey::F4)) std::cout << At(Input::PointerPosition()) << std::endl;
}
