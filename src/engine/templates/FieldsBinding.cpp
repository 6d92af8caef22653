/*
 * Fills empty reference fields by looking for objects that are called like the fields.
 * BindControls sends a binder through the field list of a component; the binder hands each name to
 * BindByName, which searches level by level, and BindToObject then decides what of a found object
 * fits the field. Assets and fields that already hold something are left alone.
 */
#include "engine/templates/FieldsBinding.h"

#include <utility>
#include <vector>

#include "engine/objects/GameObject.h"

namespace {

class ControlBinder final : public Fields {
public:
    explicit ControlBinder(const GameObject& outer) : _outer(outer) {}

private:
    void Field(const char* name, void* value, const FieldType& type, EUse) override {
        if (type.kind == FieldType::EKind::LIST && type.item->kind == FieldType::EKind::REFERENCE)
            return List(name, value, type);
        if (type.kind != FieldType::EKind::REFERENCE || type.isAsset() || type.bound(value)) return;
        BindByName(value, type, _outer, name);
    }

    void List(const std::string& name, void* list, const FieldType& type) {
        if (type.item->isAsset() || type.count(list) > 0) return;
        // Counting stops at the first missing number: with slot1, slot2 and slot4 the list gets
        // two entries. The first search takes any object, so that nothing is added to the list
        // before the name is known to exist.
        for (int number = 1;; ++number) {
            Ref<Object> found;
            if (!BindByName(&found, FieldTypeOf<Ref<Object>>::TYPE, _outer, name + std::to_string(number))) return;
            BindByName(type.add(list, nullptr), *type.item, _outer, name + std::to_string(number));
        }
    }

    const GameObject& _outer;
};

}  // namespace

bool BindToObject(void* reference, const FieldType& type, GameObject& object) {
    if (type.bind(reference, &object)) return true;
    bool isBound = false;
    // The first component that fits wins; once it is bound, later ones aren't tried.
    object.ForEachComponent([&](Component& component) { isBound = isBound || type.bind(reference, &component); });
    return isBound || type.bind(reference, object.transform);
}

void BindControls(Component& component) {
    ControlBinder binder(*component.gameObject);
    component.Describe(binder);
}

bool BindByName(void* reference, const FieldType& type, const GameObject& outer, std::string_view path) {
    std::vector<const Transform*> layer{outer.transform}, next;
    for (; !layer.empty(); layer = std::exchange(next, {}))
        for (const Transform* place : layer) {
            const Transform* found = place->Find(path);
            // An object with the right name but nothing that fits doesn't end the search; a deeper
            // one may still do.
            if (found && BindToObject(reference, type, *found->gameObject)) return true;
            for (int i = 0; i < place->ChildCount(); ++i) next.push_back(place->Child(i));
        }
    return false;
}
