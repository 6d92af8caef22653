#pragma once

#include "world/WorldMapManager.h"

// For tests that end at the world map but are not about it: an empty controller that does nothing, so that the way
// there doesn't boot a real one.
inline void StandInForTheMap() {
    if (WorldMapManager::Instance()) return;
    const auto object = GameObject::Create("Stand-in for the map");
    object->AddComponent<WorldMapManager>()->SetEnabled(false);
    object->KeepAcrossScenes();
}
