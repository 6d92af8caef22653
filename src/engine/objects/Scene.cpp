/*
 * Keeps the list of open scenes and carries out requests to open and close them. Load,
 * LoadAdditive and Unload only queue a request; StepLoading works through the queue in order, so
 * scenes don't change under the code that asked. The first scene in the list holds the objects
 * kept across changes, and searches by name skip it.
 */
#include "engine/objects/Scene.h"

#include <algorithm>
#include <utility>

#include "engine/Time.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Graveyard.h"
#include "engine/templates/Template.h"

std::function<void(const std::string&)> Scene::build = Template::OpenScene;

namespace {

struct SceneRequest {
    enum EKind { LOAD, ADD, UNLOAD } kind;
    std::string name;
};

std::vector<SceneRequest> sceneRequests;
// Points into the list without owning. It has to be cleared when its scene goes; Active then makes
// a nameless scene on demand.
Scene* activeScene = nullptr;

}  // namespace

Scene::Scene(std::string name) : _name(std::move(name)) {}
Scene::~Scene() = default;

std::vector<std::unique_ptr<Scene>>& Scene::All() {
    static auto* all = [] {
        auto* scenes = new std::vector<std::unique_ptr<Scene>>;
        scenes->push_back(std::make_unique<Scene>("(kept)"));
        return scenes;
    }();
    return *all;
}

Scene& Scene::Kept() { return *All().front(); }

Scene& Scene::Active() {
    if (!activeScene) {
        All().push_back(std::make_unique<Scene>(""));
        activeScene = All().back().get();
    }
    return *activeScene;
}

std::vector<Ref<GameObject>> Scene::Roots() const {
    std::vector<Ref<GameObject>> roots;
    for (auto& root : _roots) roots.push_back(root.get());
    return roots;
}

// Ends only because destroying a root takes it out of the list.
void Scene::Clear() {
    while (!_roots.empty()) GameObject::Destroy(Ref<GameObject>(_roots.back().get()));
    Graveyard::RunHooks();
}

void Scene::Load(std::string_view name) { sceneRequests.push_back({SceneRequest::LOAD, std::string(name)}); }
void Scene::LoadAdditive(std::string_view name) { sceneRequests.push_back({SceneRequest::ADD, std::string(name)}); }
void Scene::Unload(std::string_view name) { sceneRequests.push_back({SceneRequest::UNLOAD, std::string(name)}); }
bool Scene::IsLoading() { return !sceneRequests.empty(); }

bool Scene::IsLoaded(std::string_view name) {
    return std::any_of(All().begin() + 1, All().end(), [&](auto& scene) { return scene->_name == name; });
}

void Scene::Move(Ref<GameObject> root, std::string_view sceneName) {
    auto& all = All();
    auto scene = std::find_if(all.begin() + 1, all.end(), [&](auto& s) { return s->_name == sceneName; });
    // Checked before Detach, so a refused move leaves the object where it was.
    if (!root || root->transform->Parent() || scene == all.end()) return;
    auto object = root->transform->Detach();
    object->_scene = scene->get();
    (*scene)->_roots.push_back(std::move(object));
}

void Scene::StepLoading() {
    auto& all = All();
    // The queue is emptied first: requests made by hooks or by build wait for the next call.
    for (auto& request : std::exchange(sceneRequests, {})) {
        if (request.kind == SceneRequest::UNLOAD) {
            auto scene = std::find_if(all.begin() + 1, all.end(), [&](auto& s) { return s->_name == request.name; });
            if (scene == all.end()) continue;
            (*scene)->Clear();
            if (scene->get() == activeScene) activeScene = nullptr;
            all.erase(scene);
            continue;
        }
        if (request.kind == SceneRequest::LOAD) {
            activeScene = nullptr;
            // Clears every scene before dropping one, the latest first: of three, 2 and then 1.
            // Scene 0 is kept.
            for (size_t i = all.size(); i-- > 1;) all[i]->Clear();
            all.resize(1);
            Time::scene = 0;
        }
        all.push_back(std::make_unique<Scene>(request.name));
        // New objects land in the active scene, so the new one is active while it is filled. After
        // ADD the former one returns, if there was one.
        Scene* outer = std::exchange(activeScene, all.back().get());
        build(request.name);
        if (request.kind == SceneRequest::ADD && outer) activeScene = outer;
    }
}

void Scene::Reset() {
    sceneRequests.clear();
    // Unlike a load, this clears the kept scene as well, but leaves it in the list for Kept.
    for (size_t i = All().size(); i-- > 0;) All()[i]->Clear();
    All().resize(1);
    activeScene = nullptr;
}
