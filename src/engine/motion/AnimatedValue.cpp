/*
 * Ties a name such as "position.x" to one number, flag or sprite of an object. The constructor
 * searches once and keeps the value it finds as the one to return to; Set and Reset then work
 * through the stored kind, axis and pointer. The pointer leads into the component itself, so
 * _owner is checked before it is used.
 */
#include "engine/motion/AnimatedValue.h"

#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

namespace {

// Looks a field up in a component's list.
struct FieldSearch : Fields {
    explicit FieldSearch(std::string_view name) : name(name) {}

    std::string_view name;
    void* field = nullptr;
    const FieldType* type = nullptr;

private:
    void Field(const char* own, void* value, const FieldType& ownType, EUse) override {
        if (name != own) return;
        field = value;
        type = &ownType;
    }
};

int AxisOf(std::string_view value) {
    constexpr std::string_view AXES = "xyzwrgba";
    // "color.a" finds 7, and 7 & 3 is 3; "scale.y" gives 1. A name without a dot before its last
    // letter gives 0.
    return value.size() > 2 && value[value.size() - 2] == '.' ? int(AXES.find(value.back())) & 3 : 0;
}

float& AxisIn(Vector3& vector, int axis) { return axis == 0 ? vector.x : axis == 1 ? vector.y : vector.z; }

}  // namespace

AnimatedValue::AnimatedValue(Transform* object, std::string_view value) : _axis(uint8_t(AxisOf(value))) {
    if (!object) return;
    std::string_view whole = value.substr(0, value.find('.'));
    _owner = object;
    if (whole == "position") _kind = EKind::POSITION;
    else if (whole == "rotation") _kind = EKind::ROTATION;
    else if (whole == "scale") _kind = EKind::SCALE;
    else if (whole == "active") _kind = EKind::ACTIVE;
    else
        object->gameObject->ForEachComponent([&](Component& component) {
            // Components are asked in turn until one has the field. "alpha" falls back to the
            // fourth float of the same component's "color".
            if (_kind != EKind::NONE || FindField(component, whole) || whole != "alpha") return;
            _axis = 3;
            FindField(component, "color");
        });
    // A sprite's resting value was taken in FindField; the others are read here, once kind and
    // axis are settled.
    if (_kind != EKind::SPRITE && _kind != EKind::NONE) _rest = _start = Get();
}

bool AnimatedValue::FindField(Component& component, std::string_view name) {
    FieldSearch search(name);
    component.Describe(search);
    if (!search.field) return false;
    switch (search.type->kind) {
        case FieldType::EKind::FLOAT: _kind = EKind::NUMBER, _field = search.field; break;
        // Points at the one float, so a colour's alpha is three floats on; the field must be long
        // enough for the axis.
        case FieldType::EKind::FLOATS: _kind = EKind::NUMBER, _field = static_cast<float*>(search.field) + _axis; break;
        case FieldType::EKind::FLAG: _kind = EKind::FLAG, _field = search.field; break;
        case FieldType::EKind::REFERENCE:
            // Set later casts the field to a sprite reference, so a reference to another type
            // counts as not found.
            if (search.type->target() != typeid(Sprite)) return false;
            _kind = EKind::SPRITE, _field = search.field, _restSprite = *static_cast<Ref<Sprite>*>(_field);
            break;
        default: return false;
    }
    _owner = &component;
    return true;
}

float AnimatedValue::Get() const {
    if (!_owner) return _rest;
    const Transform& place = *_owner->transform;
    Vector3 vector;
    switch (_kind) {
        case EKind::POSITION: vector = place.LocalPosition(); break;
        case EKind::ROTATION: vector = place.LocalAngles(); break;
        case EKind::SCALE: vector = place.LocalScale(); break;
        case EKind::ACTIVE: return place.gameObject->IsActiveSelf();
        case EKind::NUMBER: return *static_cast<float*>(_field);
        case EKind::FLAG: return *static_cast<bool*>(_field);
        default: return 0;
    }
    return AxisIn(vector, _axis);
}

void AnimatedValue::Set(float value) const {
    // An equal value is not written, which spares the setters and SetActive.
    if (!_owner || Get() == value) return;
    Transform& place = *_owner->transform;
    // Changes one axis of a copy, so the other two keep what they have now.
    auto with = [&](Vector3 vector) { return AxisIn(vector, _axis) = value, vector; };
    switch (_kind) {
        case EKind::POSITION: return place.SetLocalPosition(with(place.LocalPosition()));
        case EKind::ROTATION: return place.SetLocalAngles(with(place.LocalAngles()));
        case EKind::SCALE: return place.SetLocalScale(with(place.LocalScale()));
        case EKind::ACTIVE: return place.gameObject->SetActive(value != 0);
        case EKind::NUMBER: *static_cast<float*>(_field) = value; return;
        case EKind::FLAG: *static_cast<bool*>(_field) = value != 0; return;
        default: return;
    }
}

void AnimatedValue::Set(const Ref<Sprite>& sprite) const {
    if (_owner && _kind == EKind::SPRITE) *static_cast<Ref<Sprite>*>(_field) = sprite;
}

void AnimatedValue::Reset() const {
    if (_kind == EKind::SPRITE) Set(_restSprite);
    else Set(_rest);
}
