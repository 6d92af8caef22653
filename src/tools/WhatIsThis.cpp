#include "tools/WhatIsThis.h"

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <set>
#include <unordered_map>
#include <vector>

#include "engine/Input.h"
#include "engine/Single.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/files/Files.h"
#include "engine/interface/Graphic.h"
#include "engine/objects/Collider.h"
#include "engine/templates/ControlSearch.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"

namespace {

// The template of each copy, by its root. An address can be used again, so the root itself is remembered too.
struct Origin {
    Ref<GameObject> root;
    std::string path;
};
using Origins = std::unordered_map<const GameObject*, Origin>;

std::string OriginOf(const GameObject& thing) {
    const Origins& origins = Single<Origins>();
    for (const GameObject* place = &thing; place; place = place->Parent())
        if (const auto found = origins.find(place); found != origins.end() && found->second.root)
            return found->second.path;
    return "";
}

// Templates know their path in small letters and below the content folder, and those of a bundle only their name.
std::string FileOf(const std::string& path) {
    namespace fs = std::filesystem;
    const fs::path content = Files::ContentFolder();
    std::error_code failed;
    std::vector<std::string> files;  // bundles can have templates of the same name
    for (const auto& entry : fs::recursive_directory_iterator(content, failed))
        if (Text::ToLower(entry.path().string()).ends_with("/" + Text::ToLower(path)))
            files.push_back(entry.path().lexically_relative(content.parent_path()));
    std::ranges::sort(files);
    return files.empty() ? path : Text::Join(files, " or ");
}

// All buildings come from one template. What each looks like is in another one below it.
std::string TemplatesBelow(const GameObject& building) {
    std::set<std::string> paths;
    for (const auto& picture : building.GetComponentsInChildren<Renderer>(true))
        paths.insert(OriginOf(*picture->gameObject));
    paths.erase(OriginOf(building));
    std::string lines;
    for (const std::string& path : paths) lines += "\n    shows " + FileOf(path);
    return lines;
}

// A block, a person: whatever has its middle nearest to the point, and not too far away.
Ref<GameObject> FigureAt(Vector2 world) {
    Ref<GameObject> nearest;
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
    for (const GameObject* parent = thing.Parent(); parent; parent = parent->Parent()) path = parent->name + "/" + path;
    thing.ForEachComponent([&](const Component& component) {
        if (const std::string name = ShortTypeName(typeid(component)); !name.ends_with("Transform"))
            classes += (classes.empty() ? ": " : ", ") + name;
    });
    const std::string origin = OriginOf(thing);
    return path + classes + (origin.empty() ? "" : "\n    from " + FileOf(origin));
}

std::string WhatIsThis::At(Vector2 screenPoint) {
    if (const auto control = ControlSearch::At(screenPoint, ControlSearch::EFor::EYES))
        return Describe(*control->gameObject);
    const auto camera = Camera::Main();
    if (!camera) return "";
    const Vector2 world(camera->ScreenToWorld(screenPoint));
    if (const auto building = Collider::At(world))
        return Describe(*building->gameObject) + TemplatesBelow(*building->gameObject);
    const auto figure = FigureAt(world);
    return figure ? Describe(*figure) : "";
}

void WhatIsThis::Install() {
    Template::onCopied = [](GameObject& copy, const std::string& path) {
        Single<Origins>()[&copy] = {Ref<GameObject>(&copy), path};
    };
    const auto listener = GameObject::Create("WhatIsThis");
    listener->KeepAcrossScenes();
    listener->AddComponent<WhatIsThis>();
}

void WhatIsThis::Update() {
    if (Input::KeyPressed(EKey::F4)) std::cout << At(Input::PointerPosition()) << std::endl;
}
