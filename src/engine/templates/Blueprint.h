#pragma once

#include <string>
#include <vector>

#include "engine/objects/GameObject.h"
#include "engine/templates/FieldTape.h"

// Remembers objects with all that is below them, and makes copies. References among them then point among the copies.
class Blueprint {
public:
    explicit Blueprint(const std::vector<const GameObject*>& originals);

    const std::string& Name() const { return _objects.front().name; }

    // Makes an object that is being assembled like the first original; its name and place among its siblings stay.
    void Fill(GameObject& object) const;
    // Copies of all originals, awake when the call returns.
    std::vector<Ref<GameObject>> MakeAll(Transform* parent) const;

private:
    struct ObjectPlan {
        std::string name, tag;
        int parent;  // its number, -1 for the outermost ones
        bool isOn;
        int componentCount;
    };
    struct ComponentPlan {
        GameObject::MakeComponent make;
        bool isOn;
    };

    void Add(const GameObject& original, int parent, std::vector<Component*>& components, FieldTape::Numbers& numbers);
    void Build(const std::vector<GameObject*>& outermost) const;

    std::vector<ObjectPlan> _objects;  // parents before their children
    std::vector<ComponentPlan> _components;
    FieldTape _values;
};
