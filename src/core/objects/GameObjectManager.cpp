/*
 * Remembers objects found by name to save repeated searches. An entry whose object has ended is
 * searched again, then replaced or removed.
 */
#include "core/objects/GameObjectManager.h"

#include "engine/Single.h"

GameObjectManager& GameObjectManager::it() { return Single<GameObjectManager>(); }

Ref<GameObject> GameObjectManager::GetObject(std::string_view name) {
    if (auto* known = _objects.Find(name); known && *known) return *known;
    auto found = GameObject::Find(name);
    if (found) _objects.Set(name, found);
    else _objects.Remove(name);
    return found;
}
