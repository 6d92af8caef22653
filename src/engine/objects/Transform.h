#pragma once

#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"

class RectTransform;

// The place of an object: position, rotation and scale within its parent, and its children in drawing order
// (a parent lies behind its children, an earlier sibling behind a later one).
class Transform final : public Component {
public:
    Transform();
    ~Transform() override;

    Vector3 LocalPosition() const;
    void SetLocalPosition(Vector3 position);
    Vector3 Position() const;  // in the world
    void SetPosition(Vector3 position);

    Vector3 LocalAngles() const { return _angles; }  // degrees, each from 0 to 360
    void SetLocalAngles(Vector3 degrees);
    void SetLocalRotation(float degrees) { SetLocalAngles({0, 0, degrees}); }  // about z, as nearly always
    float LocalRotation() const { return _angles.z; }
    Vector3 Angles() const;
    void SetAngles(Vector3 degrees);
    void SetRotation(float degrees) { SetAngles({0, 0, degrees}); }

    Vector3 LocalScale() const { return _scale; }
    void SetLocalScale(Vector3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
    Vector3 Scale() const;  // with those of all parents

    const Matrix& ToWorld() const;
    Vector3 WorldPoint(Vector3 local) const;
    Vector3 LocalPoint(Vector3 world) const;

    // Either the place in the world stays as it is, or the local values do.
    enum class EKeep { WORLD, LOCAL };
    void SetParent(Transform* parent, EKeep keep = EKeep::WORLD);
    Transform* Parent() const { return _parent; }
    bool IsChildOf(const Transform& other) const;  // itself included

    int ChildCount() const { return int(_children.size()); }
    Transform* Child(int index) const;             // null outside the range
    std::vector<Ref<Transform>> Children() const;  // a copy, to walk while children come and go
    Transform* Find(std::string_view path) const;  // "A/B", active or not; null when missing

    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();

    void Describe(Fields& field) override;

private:
    friend class Canvas;
    friend class CanvasScaler;
    friend class ControlSearch;
    friend class GameObject;
    friend class LayoutGroup;
    friend class RectTransform;
    friend class Scene;

    // Its place among its siblings, and its owner's hold of it.
    std::vector<std::unique_ptr<GameObject>>& Siblings() const;
    std::unique_ptr<GameObject> Detach();
    void Invalidate();
    Matrix LocalMatrix() const;
    void Settle() const;
    Vector3 LocalPositionNow() const;  // without asking whether the layout is up to date

    Vector3 _position, _angles, _scale{1, 1, 1};
    mutable Matrix _world;
    mutable bool _worldKnown = false;  // the cached world matrix is valid; when it isn't, no descendant's is
    Transform* _parent = nullptr;
    std::vector<std::unique_ptr<GameObject>> _children;
    RectTransform* _rect = nullptr;  // lays an interface control out within its parent
};
