/*
 * Finds game objects by name and remembers them, so a repeated question searches again only when
 * the remembered reference is empty.
 */
#include "core/GameObjectManager.h"

GameObjectManager& GameObjectManager::it() {
    static GameObjectManager manager;
    return manager;
}

Ref<GameObject> GameObjectManager::GetObject(std::string_view name) {
    if (auto* known = _objects.Find(name); known && *known) return *known;
    auto found = GameObject::Find(name);
    if (found) _objects.Set(name, found);
    else _objects.Remove(name);
    return found;
}
