#pragma once

#include <string>
#include <string_view>

#include "engine/objects/GameObject.h"
#include "engine/values/OrderedMap.h"

// Finds scene objects by name, and remembers them until they are destroyed.
class GameObjectManager {
public:
    static GameObjectManager& it();

    Ref<GameObject> GetObject(std::string_view name);  // null when there is no active one

private:
    OrderedMap<std::string, Ref<GameObject>> _objects;
};
