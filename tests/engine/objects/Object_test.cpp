/*
 * Checks the life of objects and components: the order of their hooks, destruction, errors, scene
 * changes and the transform tree. Reporter writes each hook it gets to the global heard, and Heard
 * returns that text and empties it, so each check covers only the steps since the last one. Frames
 * moves the engine on where a hook or a removal waits for the next frame.
 */
#include <string>
#include <vector>

#include "Headless.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"

namespace {

std::string heard;  // what the components under test reported, in order

class Reporter : public Component {
public:
    std::function<void()> onUpdate;

protected:
    void Say(const char* hook) const { heard += gameObject->name + "." + hook + " "; }
    void Awake() override { Say("awake"); }
    void OnEnable() override { Say("on"); }
    void Start() override { Say("start"); }
    void Update() override {
        if (onUpdate) onUpdate();
    }
    void OnDisable() override { Say("off"); }
    void OnDestroy() override { Say("end"); }
};

// Tells in Awake whether its reference had been set by then.
class Neighbour : public Component {
public:
    Ref<Reporter> other;

protected:
    void Awake() override { heard += other ? "wired " : "unwired "; }
};

class ObjectTest : public Headless {
protected:
    ObjectTest() { heard.clear(); }
    std::string Heard() { return std::exchange(heard, ""); }
};

Ref<Reporter> MakeReporter(const char* name, Transform* parent = nullptr) {
    return GameObject::Create(name, parent)->AddComponent<Reporter>();
}

TEST_F(ObjectTest, HooksRunInOrder) {
    auto parent = MakeReporter("p");
    auto child = MakeReporter("c", parent->transform);
    // Awake and OnEnable run inside AddComponent, while Start waits for the next frame.
    EXPECT_EQ(Heard(), "p.awake p.on c.awake c.on ");
    Frames(1);
    EXPECT_EQ(Heard(), "p.start c.start ");

    parent->gameObject->SetActive(false);
    EXPECT_TRUE(child->gameObject->IsActiveSelf());
    EXPECT_FALSE(child->gameObject->IsActive());
    EXPECT_EQ(Heard(), "p.off c.off ");
    // The child is already off through its parent, so this calls no hook, but it keeps the child
    // off when the parent returns.
    child->SetEnabled(false);
    parent->gameObject->SetActive(true);
    EXPECT_EQ(Heard(), "p.on ");

    GameObject::Destroy(parent->gameObject);
    // References turn empty at once, but the hooks of the destroyed objects run in the next frame.
    EXPECT_FALSE(parent);
    EXPECT_FALSE(child);
    EXPECT_EQ(Heard(), "");
    Frames(1);
    // The child was disabled before, so it gets no second off.
    EXPECT_EQ(Heard(), "p.off p.end c.end ");
}

TEST_F(ObjectTest, AnAssembledTreeWakesWithItsReferencesSetAndTheRootFirst) {
    GameObject::Assemble("root", nullptr, [](GameObject& root) {
        auto child = GameObject::Create("child", root.transform)->AddComponent<Reporter>();
        root.AddComponent<Neighbour>()->other = child;
        EXPECT_EQ(heard, "");
    });
    // No hook runs until the function has returned. The root's Neighbour then wakes before the
    // child, although it was added later, and finds its reference set.
    EXPECT_EQ(Heard(), "wired child.awake child.on ");
}

TEST_F(ObjectTest, CodeInsideADestroyedObjectRunsToItsEnd) {
    auto popup = MakeReporter("popup");
    popup->onUpdate = [popup] {
        // Taken before the destruction, because going through popup afterwards throws
        // DeadReference. The object's memory must last until this function returns.
        Reporter& self = *popup;
        // Too long to be stored inside the string object, so the name set below needs memory of
        // its own.
        std::string title(100, 't');
        GameObject::Destroy(self.gameObject);
        EXPECT_FALSE(popup);
        EXPECT_THROW(popup->IsEnabled(), DeadReference);
        self.gameObject->name = title;
        EXPECT_FALSE(GameObject::Find(title));
        auto orphan = GameObject::Create("orphan", self.transform);
        EXPECT_FALSE(orphan);  // nothing lives below a destroyed object
    };
    Frames(2);
}

TEST_F(ObjectTest, ADestroyedComponentLeavesItsObjectAlive) {
    auto first = MakeReporter("a");
    auto second = first->AddComponent<Reporter>();
    GameObject::Destroy(Ref<Component>(first));
    // The lookup already passes over the destroyed component, before any frame has run.
    EXPECT_EQ(second->GetComponent<Reporter>(), second);
    Frames(1);
    // There is one start for two components: the first was destroyed before its turn came, but
    // still gets off and end.
    EXPECT_EQ(Heard(), "a.awake a.on a.awake a.on a.start a.off a.end ");
    EXPECT_TRUE(second);
}

TEST_F(ObjectTest, AnErrorEndsOneCallOnly) {
    Log::Recorder log;
    int steps = 0;
    MakeReporter("bad")->onUpdate = [] { throw std::runtime_error("broken"); };
    MakeReporter("good")->onUpdate = [&] { ++steps; };
    Frames(3);
    EXPECT_EQ(steps, 3);
    // One error for each of the three frames: a component that throws is called again in the next
    // frame.
    EXPECT_EQ(log.Count(ELog::EXCEPTION), 3) << log.Text();
    EXPECT_TRUE(log.Has(ELog::EXCEPTION, "on \"bad\": broken"));
}

TEST_F(ObjectTest, ASceneChangeEndsTheOldObjectsBeforeTheNewOnesWake) {
    auto old = MakeReporter("old");
    auto kept = MakeReporter("kept");
    auto below = MakeReporter("below", kept->transform);
    kept->gameObject->KeepAcrossScenes();
    Frames(1);
    Heard();

    // Scene::build is shared by all tests, so it is put back, but only after the frame in which
    // the load calls it.
    auto build = std::exchange(Scene::build, [](const std::string& name) { MakeReporter(name.c_str()); });
    Scene::Load("next");
    // Load only asks for the change; the old scene lives until the next frame.
    EXPECT_TRUE(old);
    Frames(1);
    Scene::build = build;
    EXPECT_EQ(Heard(), "old.off old.end next.awake next.on next.start ");
    EXPECT_FALSE(old);
    // Keeping an object keeps what is below it too.
    EXPECT_TRUE(below);
    EXPECT_EQ(Scene::Active().Name(), "next");
}

TEST_F(ObjectTest, TransformsAreFullMatrices) {
    auto parent = GameObject::Create("parent");
    auto child = GameObject::Create("child", parent->transform);
    parent->transform->SetLocalPosition({10, 20});
    parent->transform->SetLocalScale({2, 0.5f, 1});
    child->transform->SetLocalRotation(90);
    // (10, 0) turns to (0, 10), is scaled to (0, 5) and moved by (10, 20), which gives (10, 25).
    Vector3 tip = child->transform->WorldPoint({10, 0});  // turned first, squashed then
    EXPECT_NEAR(tip.x, 10, 1e-4);
    EXPECT_NEAR(tip.y, 25, 1e-4);

    child->transform->SetParent(nullptr);
    // Leaving the parent keeps the place in the world and changes the local values instead.
    EXPECT_NEAR(child->transform->Position().x, 10, 1e-4);
    child->transform->SetLocalAngles({0, 0, -90});
    EXPECT_NEAR(child->transform->LocalRotation(), 270, 1e-4);

    // A parent scaled to zero has no inverse, so the child's local values cannot be derived from
    // it; they must still be finite numbers.
    parent->transform->SetLocalScale(0);
    child->transform->SetParent(parent->transform);
    for (float value :
         {child->transform->LocalPosition().x, child->transform->LocalScale().x, child->transform->Position().y})
        EXPECT_TRUE(std::isfinite(value));
}

TEST_F(ObjectTest, SiblingsAndPaths) {
    auto root = GameObject::Create("root");
    for (const char* name : {"a", "b", "c"}) GameObject::Create(name, root->transform);
    auto b = root->transform->Find("b");
    auto deep = GameObject::Create("deep", b);
    EXPECT_EQ(root->transform->Find("b/deep"), deep->transform);
    b->gameObject->SetActive(false);
    // The search by name skips inactive objects, and deep is inactive through b. A path from a
    // transform still finds it.
    EXPECT_FALSE(GameObject::Find("deep"));
    EXPECT_EQ(root->transform->Find("b/deep"), deep->transform);
    b->SetAsLastSibling();
    EXPECT_EQ(b->SiblingIndex(), 2);
    b->SetSiblingIndex(0);
    EXPECT_EQ(root->transform->Child(0), b);
    // Moving b to the front shifts the others back, giving b, a, c.
    EXPECT_EQ(root->transform->Child(1)->gameObject->name, "a");
}

}  // namespace
