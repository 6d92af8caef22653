/*
 * Stores an object's place relative to its parent and derives the world values from it. The world
 * matrix is cached: setters call Invalidate, and ToWorld rebuilds it on demand from the parent's.
 * Interface controls take their position from the layout, so public reads of positions and points
 * settle that first, while ToWorld itself doesn't. The parent's list of children, or the scene's
 * list of roots, owns the object; Detach and SetParent move that ownership.
 */
#include "engine/objects/Transform.h"

#include <algorithm>

#include "engine/drawing/DrawOrder.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"
#include "engine/values/Fields.h"

Transform::Transform() : Component(this) {}
Transform::~Transform() = default;

Vector3 Transform::LocalPosition() const {
    if (_rect) _rect->Settle();
    return LocalPositionNow();
}

Vector3 Transform::LocalPositionNow() const { return _rect ? _rect->Placed() : _position; }

void Transform::SetLocalPosition(Vector3 position) {
    if (_rect) _rect->Settle();
    _position = position;
    if (_rect) _rect->OnPlaced();
    Invalidate();
}

// Brings the layout of the interface up to date, where this is a part of it.
void Transform::Settle() const {
    // The nearest control, this object or a parent, is the one to settle; without one there is no
    // layout to wait for.
    const Transform* place = this;
    while (place && !place->_rect) place = place->_parent;
    if (place) place->_rect->Settle();
}

Vector3 Transform::Position() const {
    Settle();
    return ToWorld().origin;
}

// The parent's inverse world matrix turns the point into a local one; for a root both are the
// same.
void Transform::SetPosition(Vector3 position) { SetLocalPosition(_parent ? _parent->LocalPoint(position) : position); }

void Transform::SetLocalAngles(Vector3 degrees) {
    // Brings an angle into one turn: 725 becomes 5, and -90 stays -90 in fmod and becomes 270.
    auto turn = [](float angle) {
        if (angle >= 0 && angle < 360) return angle;
        angle = std::fmod(angle, 360.0f);
        return angle < 0 ? angle + 360 : angle;
    };
    _angles = {turn(degrees.x), turn(degrees.y), turn(degrees.z)};
    Invalidate();
}

namespace {

// The rotation of an object with all its parents, whatever their scales.
Matrix WorldRotation(const Transform* place) {
    Matrix rotation;
    // Each parent is multiplied in from the left, so the object's own rotation applies first and
    // the root's last.
    for (; place; place = place->Parent()) rotation = Matrix::Rotation(place->LocalAngles()) * rotation;
    return rotation;
}

}  // namespace

Vector3 Transform::Angles() const { return _parent ? WorldRotation(this).Angles() : _angles; }

void Transform::SetAngles(Vector3 degrees) {
    if (!_parent) return SetLocalAngles(degrees);
    // Takes the parents' rotation off the wanted one. About z, 90 degrees in the world below a
    // parent at 30 leave 60.
    SetLocalAngles((WorldRotation(_parent).Inverse() * Matrix::Rotation(degrees)).Angles());
}

void Transform::SetLocalScale(Vector3 scale) {
    _scale = scale;
    Invalidate();
}

Vector3 Transform::Scale() const {
    Vector3 scale = _scale;
    // Multiplies axis by axis and ignores rotations: 2 below a parent of 3 gives 6.
    for (const Transform* p = _parent; p; p = p->_parent)
        scale = {scale.x * p->_scale.x, scale.y * p->_scale.y, scale.z * p->_scale.z};
    return scale;
}

void Transform::Invalidate() {
    // Can stop here, because below an invalid matrix no valid one exists. ToWorld keeps that rule
    // by making the parent's valid first.
    if (!_worldKnown) return;
    _worldKnown = false;
    for (auto& child : _children) child->transform->Invalidate();
}

Matrix Transform::LocalMatrix() const {
    Matrix local = _angles == Vector3() ? Matrix() : Matrix::Rotation(_angles);
    // The scale goes into the axes, so it applies before the rotation. The position is read
    // without settling; callers that need the layout up to date settle before.
    return {local.right * _scale.x, local.up * _scale.y, local.forward * _scale.z, LocalPositionNow()};
}

const Matrix& Transform::ToWorld() const {
    if (!_worldKnown) {
        _world = _parent ? _parent->ToWorld() * LocalMatrix() : LocalMatrix();
        _worldKnown = true;
    }
    return _world;
}

Vector3 Transform::WorldPoint(Vector3 local) const {
    Settle();
    return ToWorld().Point(local);
}

Vector3 Transform::LocalPoint(Vector3 world) const {
    Settle();
    return ToWorld().Inverse().Point(world);
}

bool Transform::IsChildOf(const Transform& other) const {
    for (const Transform* place = this; place; place = place->_parent)
        if (place == &other) return true;
    return false;
}

std::vector<std::unique_ptr<GameObject>>& Transform::Siblings() const {
    // Only valid while the object is in a tree: between Detach and the next insertion it has
    // neither parent nor scene.
    return _parent ? _parent->_children : gameObject->_scene->_roots;
}

std::unique_ptr<GameObject> Transform::Detach() {
    DrawOrder::TreeChanged();
    auto& siblings = Siblings();
    auto own = std::find_if(siblings.begin(), siblings.end(), [this](auto& s) { return s.get() == gameObject; });
    // The object must be in the list, as the result of the search isn't checked. The caller has to
    // store the returned pointer, or the object dies with it.
    auto object = std::move(*own);
    siblings.erase(own);
    _parent = nullptr;
    gameObject->_scene = nullptr;
    return object;
}

void Transform::SetParent(Transform* parent, EKeep keep) {
    // Refuses the object itself and its descendants as parents, which would close a loop.
    if (parent == _parent || !IsAlive() || (parent && parent->IsChildOf(*this))) return;
    // Read before Detach, while the old parents still count.
    Vector3 position = Position(), angles = Angles(), scale = Scale();

    auto object = Detach();
    if (parent) {
        _parent = parent;
        parent->_children.push_back(std::move(object));
    } else {
        // Without a parent it becomes a root of the active scene, which need not be the one it
        // came from.
        gameObject->_scene = &Scene::Active();
        gameObject->_scene->_roots.push_back(std::move(object));
    }
    Invalidate();

    if (keep == EKeep::WORLD) {
        Vector3 outer = parent ? parent->Scale() : Vector3(1, 1, 1);
        // A world scale of 6 below a parent of 2 gives a local 3. Below a parent scaled to 0 no
        // division is possible, and the local scale stays.
        auto divide = [](float whole, float by, float otherwise) { return by != 0 ? whole / by : otherwise; };
        SetPosition(position);
        SetAngles(angles);
        SetLocalScale({divide(scale.x, outer.x, _scale.x), divide(scale.y, outer.y, _scale.y),
                       divide(scale.z, outer.z, _scale.z)});
    }
    if (parent && !parent->IsAlive()) gameObject->RetireAll();  // below a destroyed object nothing lives
    else gameObject->UpdateActive();
}

Transform* Transform::Child(int index) const {
    return index >= 0 && index < ChildCount() ? _children[size_t(index)]->transform : nullptr;
}

std::vector<Ref<Transform>> Transform::Children() const {
    std::vector<Ref<Transform>> children;
    children.reserve(_children.size());
    for (auto& child : _children) children.push_back(child->transform);
    return children;
}

Transform* Transform::Find(std::string_view path) const {
    auto slash = path.find('/');
    auto first = path.substr(0, slash);
    for (auto& child : _children) {
        if (child->name != first) continue;
        if (slash == path.npos) return child->transform;
        // Goes on to the next child of the same name when this one lacks the rest: for "A/B", a
        // second A is searched if the first has no B.
        if (Transform* found = child->transform->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

int Transform::SiblingIndex() const {
    auto& siblings = Siblings();
    auto own = std::find_if(siblings.begin(), siblings.end(), [this](auto& s) { return s.get() == gameObject; });
    return int(own - siblings.begin());
}

void Transform::SetSiblingIndex(int index) {
    DrawOrder::TreeChanged();
    auto& siblings = Siblings();
    auto from = siblings.begin() + SiblingIndex();
    // The index is the place after the move; values outside the list go to the nearest end.
    auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
    // Rotating shifts only the siblings in between and keeps their order: moving A in A B C D to 2
    // gives B C A D, and moving D to 1 gives A D B C.
    if (from < to) std::rotate(from, from + 1, to + 1);
    else std::rotate(to, from, from + 1);
}

void Transform::SetAsLastSibling() { SetSiblingIndex(int(Siblings().size()) - 1); }

void Transform::Describe(Fields& field) {
    FIELDS(field, _position);  // a control's rectangle knows better where it lies, but not how deep
    FIELDS(field, _angles, _scale);
    // The fields are handed out directly, past the setters, so the cached matrix is dropped here.
    Invalidate();
}
