/*
 * Covers three ways to reach a shared object: Singleton, which searches the scene before it makes
 * one, the registry of QorSingletonManager, and the lookup by name in GameObjectManager. All three
 * remember what they found beyond a single call. The tests therefore destroy or replace objects
 * and check that a remembered one is not handed out after its end.
 */
#include "Headless.h"
#include "core/objects/GameObjectManager.h"
#include "core/objects/QorSingletonManager.h"
#include "core/objects/Singleton.h"
#include "engine/Log.h"
#include "engine/objects/Scene.h"

namespace {

class SoundDesk : public Singleton<SoundDesk> {};
class Plain {};

class SingleInstances : public Headless {};

TEST_F(SingleInstances, AreFoundInTheSceneOrMadeAndSurviveIt) {
    AllowMissing("scenes/next");
    SoundDesk& made = SoundDesk::Instance();
    // The prefix marks an object that Instance made itself because the scene had none.
    EXPECT_EQ(made.gameObject->name.rfind("(singleton) ", 0), 0u);
    Scene::Load("next");
    Frames(1);
    EXPECT_EQ(&SoundDesk::Instance(), &made);

    // It has to be gone at once, or the next Instance could still return it instead of searching
    // the scene.
    GameObject::DestroyNow(made.gameObject);
    auto first = GameObject::Create("a")->AddComponent<SoundDesk>();
    GameObject::Create("b")->AddComponent<SoundDesk>();
    Log::Recorder log;
    EXPECT_EQ(&SoundDesk::Instance(), first.Get());
    // The second call finds the remembered desk and does not complain about the duplicate again,
    // so one error is logged.
    SoundDesk::Instance();
    EXPECT_EQ(log.Count(ELog::ERROR), 1) << log.Text();
}

TEST_F(SingleInstances, OfTheRegistryEndTogether) {
    auto* desk = &QorSingletonManager::Get<SoundDesk>();
    // Plain is no component, yet the registry makes and keeps it in the same way.
    auto* plain = &QorSingletonManager::Get<Plain>();
    EXPECT_EQ(desk, &QorSingletonManager::Get<SoundDesk>());
    EXPECT_EQ(plain, &QorSingletonManager::Get<Plain>());
    EXPECT_EQ(desk->gameObject->name, "[SINGLETON]SoundDesk");
    // The Ref turns empty when the desk ends, while the plain pointer does not change and may only
    // be compared afterwards.
    Ref<SoundDesk> reference = desk;
    QorSingletonManager::RemoveAll();
    EXPECT_FALSE(reference);
    EXPECT_FALSE(QorSingletonManager::Has<Plain>());
    EXPECT_NE(&QorSingletonManager::Get<SoundDesk>(), desk);

    GameObject::Destroy(QorSingletonManager::Get<SoundDesk>().gameObject);  // behind its back
    // The registry still has an entry for the destroyed desk and must replace it instead of
    // returning it.
    EXPECT_TRUE(QorSingletonManager::Get<SoundDesk>().IsAlive());
    // The registry outlives the test, so it is emptied for the next one.
    QorSingletonManager::RemoveAll();
}

TEST_F(SingleInstances, NamedObjectsAreFoundAgainAfterTheyWereRemade) {
    EXPECT_FALSE(GameObjectManager::it().GetObject("door"));
    auto door = GameObject::Create("door");
    EXPECT_EQ(GameObjectManager::it().GetObject("door"), door);
    GameObject::Destroy(door);
    auto other = GameObject::Create("door");
    // The name was already looked up once, and that earlier answer must not hide the new door.
    EXPECT_EQ(GameObjectManager::it().GetObject("door"), other);
}

}  // namespace
