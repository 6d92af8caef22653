#pragma once

#include <string_view>

#include "engine/drawing/Sprite.h"
#include "engine/objects/Transform.h"

// One value of an object that animation clips move, with the one it had in its template.
class AnimatedValue {
public:
    // Looks for the value of an object by name, among its place and the fields of its components.
    AnimatedValue(Transform* object, std::string_view value);

    void Set(float value) const;
    void Set(const Ref<Sprite>& sprite) const;
    void Reset() const;
    void NoteStart() { _start = Get(); }
    float Start() const { return _start; }  // what it was at the last note, or in the template

private:
    enum class EKind : uint8_t { NONE, POSITION, ROTATION, SCALE, ACTIVE, NUMBER, FLAG, SPRITE };

    float Get() const;
    bool FindField(Component& component, std::string_view name);

    EKind _kind = EKind::NONE;
    uint8_t _axis = 0;
    float _rest = 0, _start = 0;
    Ref<Component> _owner;  // the component that holds it
    void* _field = nullptr;
    Ref<Sprite> _restSprite;
};
