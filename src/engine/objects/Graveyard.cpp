/*
 * Keeps destroyed things until they can be freed. Bury retires them at once; RunHooks then calls
 * the last hooks of what is fresh and moves it to the resting lists; Release, after running
 * pending hooks, frees the resting ones that no pin holds. Pinned ones wait for a later Release.
 */
#include "engine/objects/Graveyard.h"

#include <algorithm>
#include <vector>

#include "engine/objects/GameObject.h"

namespace {

struct Graves {
    std::vector<std::unique_ptr<GameObject>> fresh, resting;  // before and after their last hooks
    std::vector<std::unique_ptr<Object>> objects;
    std::vector<Component*> freshComponents, restingComponents;
};

Graves& AllGraves() {
    static auto* graves = new Graves;
    return *graves;
}

}  // namespace

void Graveyard::Bury(std::unique_ptr<GameObject> object) {
    object->RetireAll();
    AllGraves().fresh.push_back(std::move(object));
}

// No last hooks are run for such an object, so it skips the fresh stage.
void Graveyard::Bury(std::unique_ptr<Object> object) {
    object->Retire();
    AllGraves().objects.push_back(std::move(object));
}

void Graveyard::Bury(Component& component) {
    component.gameObject->Retire(component);
    AllGraves().freshComponents.push_back(&component);
}

void Graveyard::RunHooks() {
    auto& graves = AllGraves();
    while (!graves.fresh.empty() || !graves.freshComponents.empty()) {  // hooks may destroy more
        // The exchange empties the list before the walk, so what a hook buries lands in a new list
        // and is met by the next round.
        for (Component* component : std::exchange(graves.freshComponents, {})) {
            graves.restingComponents.push_back(component);
            GameObject::RunLastHooks(*component);
        }
        for (auto& object : std::exchange(graves.fresh, {})) {
            graves.resting.push_back(std::move(object));
            graves.resting.back()->RunLastHooks();
        }
    }
}

void Graveyard::Release() {
    RunHooks();
    auto& graves = AllGraves();
    if (graves.resting.empty() && graves.restingComponents.empty() && graves.objects.empty()) return;

    // Destructors may bury more, so nothing is freed while a list is being walked.
    std::vector<std::unique_ptr<GameObject>> freed;
    for (auto& object : graves.resting)
        if (!object->IsAnyPinned()) freed.push_back(std::move(object));
    std::erase(graves.resting, nullptr);

    auto isGone = [](Component* component) { return component->gameObject->FreeIfUnpinned(*component); };
    auto isFreed = [&](Component* component) {
        return std::any_of(freed.begin(), freed.end(),
                           [&](auto& object) { return component->transform->IsChildOf(*object->transform); });
    };
    // isFreed is asked first: those components die with their tree, which freed still holds and
    // which can be read here. The others are taken out of their object one by one.
    std::erase_if(graves.restingComponents, [&](Component* c) { return isFreed(c) || isGone(c); });

    std::vector<std::unique_ptr<Object>> freedObjects;
    for (auto& object : graves.objects)
        if (!object->IsPinned()) freedObjects.push_back(std::move(object));
    // The two freed lists die on return, the last declared first; what their destructors bury
    // waits for the next Release.
    std::erase(graves.objects, nullptr);
}
