/*
 * Checks that an IsoTransform returns the position it was given without rounding, and still
 * follows moves made through its parent or the plain transform. Put sets the position after
 * attaching the parent.
 */
#include "engine/objects/IsoTransform.h"

#include "Headless.h"
#include "engine/Isometric.h"

namespace {

class IsometricObjects : public Headless {
protected:
    static Ref<IsoTransform> Put(Vector3 position, Transform* parent = nullptr) {
        const auto object = GameObject::Create("Thing", parent)->AddComponent<IsoTransform>();
        object->SetPosition(position);
        return object;
    }
};

TEST_F(IsometricObjects, KeepTheirExactPositionAndFollowOtherMoves) {
    const auto parent = Put({146.37f, 48.79f, 195.16f});
    const auto child = Put({10, 0, 20}, parent->transform);
    EXPECT_EQ(parent->Position(), Vector3(146.37f, 48.79f, 195.16f));

    parent->SetPosition(parent->Position() + Vector3(100, 5, 0));
    // Positions do not depend on the parent: the child was put at (10, 0, 20) and is carried along
    // by (100, 5, 0).
    EXPECT_LT((child->Position() - Vector3(110, 5, 20)).Length(), 0.01);
    parent->transform->SetPosition(Isometric::ToWorld({1, 2, 3}));
    EXPECT_LT((parent->Position() - Vector3(1, 2, 3)).Length(), 0.01);
}

}  // namespace
