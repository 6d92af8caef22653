#include "engine/objects/Collider.h"

#include <algorithm>
#include <tuple>

#include "engine/Guard.h"
#include "engine/drawing/Renderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"

namespace {

COMPONENT(Collider);

// Those that are switched on, none where one has gone.
std::vector<Collider*>& ActiveColliders() {
    static auto* colliders = new std::vector<Collider*>;
    return *colliders;
}

constexpr int CIRCLE_CORNERS = 24;

float Across(Vector2 from, Vector2 to, Vector2 point) {
    return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
}

bool IsWithin(const std::vector<Vector2>& outline, Vector2 point) {
    bool isWithin = false;
    for (size_t i = 0, last = outline.empty() ? 0 : outline.size() - 1; i < outline.size(); last = i++) {
        Vector2 a = outline[last], b = outline[i];
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
            isWithin = !isWithin;
    }
    return isWithin;
}

bool DoCross(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
    return Across(a, b, c) * Across(a, b, d) < 0 && Across(c, d, a) * Across(c, d, b) < 0;
}

bool DoTouch(const std::vector<Vector2>& a, const std::vector<Vector2>& b) {
    if (a.size() < 3 || b.size() < 3) return false;
    for (size_t i = 0, lastA = a.size() - 1; i < a.size(); lastA = i++)
        for (size_t j = 0, lastB = b.size() - 1; j < b.size(); lastB = j++)
            if (DoCross(a[lastA], a[i], b[lastB], b[j])) return true;
    auto middle = [](const std::vector<Vector2>& outline) {
        Vector2 sum;
        for (Vector2 point : outline) sum += point;
        return sum / float(outline.size());
    };
    return IsWithin(a, b[0]) || IsWithin(b, a[0]) || IsWithin(a, middle(b)) || IsWithin(b, middle(a));
}

// Where an object is drawn: the later of two is in front.
struct Front {
    int layer = 0, order = 0;
    float nearness;
    std::vector<int> place;  // in the tree

    explicit Front(const Collider& collider) : nearness(-collider.transform->Position().z) {
        auto renderer = collider.gameObject->GetComponentInChildren<Renderer>();
        if (renderer) layer = renderer->SortingLayerIndex(), order = renderer->sortingOrder;
        for (const Transform* at = collider.transform; at; at = at->Parent()) place.push_back(at->SiblingIndex());
        std::reverse(place.begin(), place.end());
    }
    bool operator<(const Front& other) const {
        return std::tie(layer, order, nearness, place) <
               std::tie(other.layer, other.order, other.nearness, other.place);
    }
};

}  // namespace

void Collider::Describe(Fields& field) { FIELDS(field, shape, offset, size, points, reportsContacts); }

void Collider::OnEnable() {
    ActiveColliders().push_back(this);
    _outline.clear();
}

void Collider::OnDisable() {
    std::ranges::replace(ActiveColliders(), this, nullptr);
    while (!_touching.empty()) Leave(*_touching.back());
    for (size_t i = 0; i < ActiveColliders().size(); ++i)
        if (Collider* other = ActiveColliders()[i]) other->Leave(*this);
}

void Collider::Trace(std::vector<Vector2>& outline) const {
    const Matrix& place = transform->ToWorld();
    auto add = [&](Vector2 local) { outline.push_back(place.Point(local + offset)); };
    outline.clear();
    switch (shape) {
        case EShape::BOX:
            for (Vector2 corner : {Vector2{-1, -1}, Vector2{1, -1}, Vector2{1, 1}, Vector2{-1, 1}})
                add({corner.x * size.x / 2, corner.y * size.y / 2});
            break;
        case EShape::CIRCLE:
            for (int i = 0; i < CIRCLE_CORNERS; ++i) {
                float angle = ToRadians(360.0f * float(i) / CIRCLE_CORNERS);
                add({std::cos(angle) * size.x / 2, std::sin(angle) * size.x / 2});
            }
            break;
        case EShape::POLYGON:
            for (Vector2 point : points) add(point);
            break;
    }
}

bool Collider::Contains(Vector2 worldPoint) const {
    std::vector<Vector2> outline;
    Trace(outline);
    return IsWithin(outline, worldPoint);
}

bool Collider::Touches(const Collider& other) const {
    std::vector<Vector2> own, others;
    Trace(own);
    other.Trace(others);
    return DoTouch(own, others);
}

std::vector<Ref<Collider>> Collider::AllAt(Vector2 worldPoint) {
    std::vector<std::pair<Front, Ref<Collider>>> hits;
    for (Collider* collider : ActiveColliders())
        if (collider && collider->IsAlive() && collider->Contains(worldPoint)) hits.emplace_back(*collider, collider);
    std::ranges::stable_sort(hits, [](auto& a, auto& b) { return b.first < a.first; });
    std::vector<Ref<Collider>> inOrder;
    for (auto& [front, collider] : hits) inOrder.push_back(collider);
    return inOrder;
}

Ref<Collider> Collider::At(Vector2 worldPoint) {
    auto all = AllAt(worldPoint);
    return all.empty() ? nullptr : all.front();
}

// Only what has moved is compared anew.
void Collider::StepContacts() {
    auto& all = ActiveColliders();
    std::erase(all, nullptr);
    if (std::ranges::none_of(all, &Collider::reportsContacts)) return;
    for (Collider* collider : all) collider->Follow();
    for (size_t i = 0, count = all.size(); i < count; ++i) {
        if (!all[i] || !all[i]->reportsContacts) continue;
        for (size_t j = 0; j < count && all[i]; ++j)  // whoever is told may switch off both
            if (i != j && all[j]) all[i]->Meet(*all[j]);
    }
}

void Collider::Follow() {
    static std::vector<Vector2> outline;
    Trace(outline);
    _hasMoved = outline != _outline;
    if (!_hasMoved) return;
    _outline = outline;
    _low = _high = outline.empty() ? Vector2() : outline[0];
    for (Vector2 point : outline) {
        _low = {std::min(_low.x, point.x), std::min(_low.y, point.y)};
        _high = {std::max(_high.x, point.x), std::max(_high.y, point.y)};
    }
}

void Collider::Meet(Collider& other) {
    const bool didTouch = std::ranges::find(_touching, &other) != _touching.end();
    bool touches = didTouch;
    if (_hasMoved || other._hasMoved) {
        touches = _low.x <= other._high.x && other._low.x <= _high.x && _low.y <= other._high.y &&
                  other._low.y <= _high.y && DoTouch(_outline, other._outline);
    }
    if (touches == didTouch) return;
    if (didTouch) return Leave(other);
    _touching.push_back(&other);
    Report(&IContacts::OnContactEnter, other);
}

void Collider::Leave(Collider& other) {
    if (std::erase(_touching, &other) > 0) Report(&IContacts::OnContactExit, other);
}

void Collider::Report(void (IContacts::*hook)(Collider&), Collider& other) {
    gameObject->ForEachComponent([&](Component& component) {
        auto* contacts = dynamic_cast<IContacts*>(&component);
        if (contacts) Guarded(component, "a contact", [&] { (contacts->*hook)(other); });
    });
}
