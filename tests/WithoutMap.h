#pragma once

#include "app/LoadingManager.h"
#include "core/ResourceName.h"
#include "engine/Single.h"
#include "engine/objects/Scene.h"
#include "world/WorldMapManager.h"

// While it lives, the scene of the world map is empty and only takes the loading screen away.
class EmptyMapScene {
public:
    EmptyMapScene() {
        Scene::build = [usual = _usual](const std::string& name) {
            if (name == ResourceName::SCENE_WORLDMAP) LoadingManager::Instance().Hiding();
            else usual(name);
        };
    }
    ~EmptyMapScene() { Scene::build = _usual; }

private:
    decltype(Scene::build) _usual = Scene::build;
};

// For tests that end at the world map but are not about it: an empty controller that does nothing, so that the way
// there doesn't boot a real one, and an empty scene. Both last until Engine::Reset.
inline void StandInForTheMap() {
    Single<EmptyMapScene>();
    if (WorldMapManager::Instance()) return;
    const auto object = GameObject::Create("Stand-in for the map");
    object->AddComponent<WorldMapManager>()->SetEnabled(false);
    object->KeepAcrossScenes();
}
