/*
 * Checks which colliders a point hits, in what order, and when contacts are reported. Make puts
 * each collider on an object of its own, and NamesAt joins the names of the hits from front to
 * back, so that one string shows both the choice and the order. Listener gathers contacts in the
 * same way, with + for enter and - for exit.
 */
#include "engine/objects/Collider.h"

#include <string>

#include "Headless.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/GameObject.h"

namespace {

class Listener : public Component, public IContacts {
public:
    std::string heard;
    std::function<void()> onEnter;

    void OnContactEnter(Collider& other) override {
        heard += "+" + other.gameObject->name;
        if (onEnter) onEnter();
    }
    void OnContactExit(Collider& other) override { heard += "-" + other.gameObject->name; }
};

class ColliderTest : public Headless {
protected:
    static Ref<Collider> Make(const char* name, Vector3 position, Transform* parent = nullptr) {
        auto object = GameObject::Create(name, parent);
        object->transform->SetPosition(position);
        return object->AddComponent<Collider>();
    }
    static std::string NamesAt(Vector2 point) {
        std::string names;
        for (auto& collider : Collider::AllAt(point)) names += collider->gameObject->name;
        return names;
    }
};

TEST_F(ColliderTest, APointFindsTheOneInFront) {
    // The lower z is in front, so c comes first and d last. Between a and b, which share a z, the
    // one made later wins.
    auto a = Make("a", {0, 0, 0}), b = Make("b", {20, 0, 0}), c = Make("c", {0, 0, -5}), d = Make("d", {0, 0, 5});
    EXPECT_EQ(NamesAt({0, 0}), "cbad");
    // The sorting layer outweighs z: d moves from last to first.
    d->AddComponent<SpriteRenderer>()->SetSortingLayer("Effect");
    EXPECT_EQ(NamesAt({0, 0}), "dcba");
    EXPECT_EQ(Collider::At({0, 0}), d);
    EXPECT_EQ(NamesAt({60, 0}), "b");
    EXPECT_EQ(NamesAt({500, 0}), "");

    c->transform->SetLocalRotation(45);  // reaches farther along the axes, less far at its corners
    c->transform->SetLocalScale({2, 1, 1});
    d->gameObject->SetActive(false);
    GameObject::Destroy(Ref<GameObject>(a->gameObject));
    // The point lies about 92 from the centre along the stretched axis, while the next one lies
    // about 57 across it, where the scale is still 1.
    EXPECT_EQ(NamesAt({-65, -65}), "c");
    EXPECT_EQ(NamesAt({-40, 40}), "");
    // A scale of zero leaves nothing to hit, even at the collider's own centre.
    c->transform->SetLocalScale(0);
    EXPECT_EQ(NamesAt({0, 0}), "b");

    b->shape = Collider::EShape::CIRCLE;
    // The distance from the centre is about 64 here and about 48 in the next check, so only the
    // second is inside the circle.
    EXPECT_FALSE(b->Contains({20 + 45, 45}));
    EXPECT_TRUE(b->Contains({20 + 34, 34}));
    b->shape = Collider::EShape::POLYGON;  // an L
    b->points = {{0, 0}, {40, 0}, {40, 10}, {10, 10}, {10, 40}, {0, 40}};
    // The points are relative to b at x = 20: this one is (5, 35), in the upright arm, and the
    // next is (30, 35), in the notch of the L.
    EXPECT_TRUE(b->Contains({25, 35}));
    EXPECT_FALSE(b->Contains({50, 35}));
    b->points.clear();
    EXPECT_FALSE(b->Contains({20, 0}));
}

TEST_F(ColliderTest, ContactsAreToldWhenTheyComeAndGo) {
    auto door = Make("door", {0, 0}), cat = Make("cat", {300, 0}), dog = Make("dog", {0, 300});
    auto listener = door->AddComponent<Listener>();
    // Empties the record as it reads it, so each check sees only what is new.
    auto heard = [&] { return std::exchange(listener->heard, ""); };
    door->reportsContacts = true;
    Frames(3);
    EXPECT_EQ(heard(), "");
    cat->transform->SetPosition({50, 0});
    dog->transform->SetPosition({0, 0});  // exactly the same place
    Frames(1);
    EXPECT_EQ(heard(), "+cat+dog");
    Frames(2);
    EXPECT_EQ(heard(), "") << "still there, and told already";
    cat->gameObject->SetActive(false);
    // Switching off reports the exit inside the call, whereas the enter after switching on again
    // needs a frame.
    EXPECT_EQ(heard(), "-cat");
    cat->gameObject->SetActive(true);
    Frames(1);
    EXPECT_EQ(heard(), "+cat");
    GameObject::Destroy(Ref<GameObject>(dog->gameObject));
    Frames(1);
    EXPECT_EQ(heard(), "-dog");
    door->SetEnabled(false);
    EXPECT_EQ(heard(), "-cat");

    // The listener destroys its own object while a contact is being reported; the frames after it
    // must still run through.
    listener->onEnter = [&] { GameObject::Destroy(Ref<GameObject>(door->gameObject)); };
    door->SetEnabled(true);
    Frames(2);
}

}  // namespace
