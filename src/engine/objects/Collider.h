#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"
#include "engine/values/EnumNames.h"

class Collider;

// Hears of contacts between its own object's collider and others.
class IContacts {
public:
    virtual ~IContacts() = default;
    virtual void OnContactEnter(Collider&) {}
    virtual void OnContactExit(Collider&) {}  // also when one of both is switched off or destroyed
};

// A shape in the world's x and y: a box, a circle or a polygon.
class Collider : public Component {
public:
    enum class EShape { BOX, CIRCLE, POLYGON };

    EShape shape = EShape::BOX;
    Vector2 offset, size{100, 100};  // the circle's diameter is its width
    std::vector<Vector2> points;
    bool reportsContacts = false;  // to its own object's IContacts

    bool Contains(Vector2 worldPoint) const;
    bool Touches(const Collider& other) const;

    // In a stable order: the one drawn in front first.
    static Ref<Collider> At(Vector2 worldPoint);
    static std::vector<Ref<Collider>> AllAt(Vector2 worldPoint);

    void Describe(Fields& field) override;

    static void StepContacts();  // for the frame loop

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Trace(std::vector<Vector2>& outline) const;  // the corners in the world
    void Follow();
    void Meet(Collider& other);
    void Leave(Collider& other);
    void Report(void (IContacts::*hook)(Collider&), Collider& other);

    std::vector<Vector2> _outline;  // where it was at the last step, and the corners of the upright box around it
    Vector2 _low, _high;
    bool _hasMoved = false;
    std::vector<Collider*> _touching;  // those that it has reported
};

constexpr EnumNames NamesOf(Collider::EShape) { return MembersOf<Collider::EShape>(); }
