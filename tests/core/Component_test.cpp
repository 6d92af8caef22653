/*
 * Tests the small services that other code builds on: single instances, events to listeners,
 * delayed calls, signals, step runners and pools. Headless supplies a scene without a screen, and
 * time passes only when a test asks for it with Frames or Wait, so what happens in which frame can
 * be stated exactly. Several of the services are shared by the whole program, so tests clear away
 * what they leave in them. Many cases destroy or change something in the midst of its use.
 */
#include <string>
#include <vector>

#include "Headless.h"
#include "core/CoroutineRunner.h"
#include "core/DelayedCall.h"
#include "core/GameObjectManager.h"
#include "core/ObserverManager.h"
#include "core/QorSingletonManager.h"
#include "core/SimplePool.h"
#include "core/Singleton.h"
#include "core/WaitForSignal.h"
#include "engine/Log.h"
#include "engine/objects/Scene.h"

namespace {

// A component, while Plain below is an ordinary class; the registry has to keep both kinds.
class SoundDesk : public Singleton<SoundDesk> {};
class Plain {};

class SingleInstances : public Headless {};

TEST_F(SingleInstances, AreFoundInTheSceneOrMadeAndSurviveIt) {
    AllowMissing("scenes/next");
    SoundDesk& made = SoundDesk::Instance();
    // rfind with the position 0 looks only at the start, so this asks whether the name begins with
    // the words.
    EXPECT_EQ(made.gameObject->name.rfind("(singleton) ", 0), 0u);
    Scene::Load("next");
    Frames(1);
    EXPECT_EQ(&SoundDesk::Instance(), &made);

    // With the made one gone, Instance has to look in the scene, where there are now two.
    GameObject::DestroyNow(made.gameObject);
    auto first = GameObject::Create("a")->AddComponent<SoundDesk>();
    GameObject::Create("b")->AddComponent<SoundDesk>();
    Log::Recorder log;
    EXPECT_EQ(&SoundDesk::Instance(), first.Get());
    SoundDesk::Instance();
    // Two calls, one error: the second finds its answer kept and doesn't complain about the double
    // again.
    EXPECT_EQ(log.Count(ELog::ERROR), 1) << log.Text();
}

TEST_F(SingleInstances, OfTheRegistryEndTogether) {
    auto* desk = &QorSingletonManager::Get<SoundDesk>();
    auto* plain = &QorSingletonManager::Get<Plain>();
    EXPECT_EQ(desk, &QorSingletonManager::Get<SoundDesk>());
    EXPECT_EQ(plain, &QorSingletonManager::Get<Plain>());
    EXPECT_EQ(desk->gameObject->name, "[SINGLETON]SoundDesk");
    // A Ref turns false when its object is destroyed, which a bare pointer can't tell.
    Ref<SoundDesk> reference = desk;
    QorSingletonManager::RemoveAll();
    EXPECT_FALSE(reference);
    EXPECT_FALSE(QorSingletonManager::Has<Plain>());
    EXPECT_NE(&QorSingletonManager::Get<SoundDesk>(), desk);

    // The registry isn't told, so Get has to notice that its entry is dead and make another.
    GameObject::Destroy(QorSingletonManager::Get<SoundDesk>().gameObject);  // behind its back
    EXPECT_TRUE(QorSingletonManager::Get<SoundDesk>().IsAlive());
    QorSingletonManager::RemoveAll();
}

TEST_F(SingleInstances, NamedObjectsAreFoundAgainAfterTheyWereRemade) {
    EXPECT_FALSE(GameObjectManager::it().GetObject("door"));
    auto door = GameObject::Create("door");
    EXPECT_EQ(GameObjectManager::it().GetObject("door"), door);
    // The lookup above may have remembered this door; the next one must not return it.
    GameObject::Destroy(door);
    auto other = GameObject::Create("door");
    EXPECT_EQ(GameObjectManager::it().GetObject("door"), other);
}

// Counts what it hears and can run code in the midst of a dispatch, which lets a test change the
// list of listeners while it is being walked.
class Receiver : public Object, public IHashReceiver {
public:
    std::vector<int> heard;
    std::function<void()> onEvent;
    void ReceiveEvent(EObserverEventKey key, const Parameters&) override {
        // Noted before onEvent runs, so an event counts even if the receiver takes itself off the
        // list.
        heard.push_back(int(key));
        if (onEvent) onEvent();
    }
};

class Events : public Headless {
protected:
    // The manager outlives the test, and its listeners would otherwise be there in the next one.
    ~Events() override { ObserverManager::it().RemoveAllEventListeners(); }
    static constexpr auto KEY = EObserverEventKey::INGAME_TURN_UPDATE;
    ObserverManager& events = ObserverManager::it();
};

TEST_F(Events, ReachReceiversInOrderAndNewOnesNextTime) {
    Receiver a, b, late;
    // Adding it twice must still bring each event once, hence the 1 below.
    for (int i = 0; i < 2; ++i) events.AddEventListener(a, KEY);
    events.AddEventListener(b, KEY);
    a.onEvent = [&] { events.AddEventListener(late, KEY); };
    events.Dispatch(KEY);
    EXPECT_EQ(a.heard.size(), 1u);
    EXPECT_EQ(late.heard.size(), 0u);
    events.Dispatch(KEY);
    EXPECT_EQ(late.heard.size(), 1u);

    // b has heard two events so far. It hears the third, leaves during it and misses the fourth,
    // so 3 remain.
    b.onEvent = [&] { events.RemoveEventListener(b); };
    events.Dispatch(KEY);
    events.Dispatch(KEY);
    EXPECT_EQ(b.heard.size(), 3u);
}

TEST_F(Events, ADestroyedReceiverIsSkippedAndForgotten) {
    Receiver last;
    Receiver first;
    auto second = MakeOwned<Receiver>();
    events.AddEventListener(first, KEY);
    events.AddEventListener(*second, KEY);
    events.AddEventListener(last, KEY);
    // The second is destroyed after the dispatch has begun but before its turn; the last must
    // still be reached.
    first.onEvent = [&] { second.reset(); };
    events.Dispatch(KEY);
    EXPECT_EQ(last.heard.size(), 1u);
}

class Timing : public Headless {
protected:
    Ref<SoundDesk> host = GameObject::Create("host")->AddComponent<SoundDesk>();
    std::string seen;
};

TEST_F(Timing, DelayedCallsFireInTheFrameAfterTheirTimeIsUp) {
    auto& calls = DelayedCall::Instance();
    // Without a delay the call runs at once, and there is nothing left to hold on to, so the
    // handle is false.
    EXPECT_FALSE(calls.Call(0, [&] { seen += "now"; }));
    EXPECT_EQ(seen, "now");
    seen.clear();

    // With frames of 0.25 the call for one frame comes in the second, and the one for 0.5 only in
    // the fourth, though two frames already add up to 0.5.
    calls.Call(0.5f, [&] { seen += "c"; });
    auto one = calls.CallOneFrame([&] { seen += "1"; });
    Frames(1, 0.25);
    EXPECT_TRUE(one);
    Frames(1, 0.25);
    EXPECT_EQ(seen, "1");
    EXPECT_FALSE(one);
    Frames(1, 0.25);
    EXPECT_EQ(seen, "1");
    Frames(1, 0.25);
    EXPECT_EQ(seen, "1c");
}

TEST_F(Timing, DelayedCallsCancelEachOtherAndEndWithTheStage) {
    auto& calls = DelayedCall::Instance();
    DelayedCallObject second;
    // Both calls have the same delay, yet the first can still stop the second before its turn.
    calls.Call(0.01f, [&] { seen += "a", second.Stop(); });
    second = calls.Call(0.01f, [&] { seen += "b"; });
    Frames(5);
    EXPECT_EQ(seen, "a");
    calls.Call(1, [&] { seen += "x"; });
    calls.Call(
        1, [&] { seen += "r"; }, true);
    calls.Call(1, [&] { seen += "y"; });
    // Drops the calls of x and y; the one made with true outlives it, which leaves "ar".
    calls.Dispose();
    Wait(2);
    EXPECT_EQ(seen, "ar");
}

// The signal reads as not set once a wait is over, whether it was taken or the time ran out, so
// each "!" stands for one wait that has ended.
Routine Co_Hear(WaitForSignal signal, float timeout, std::string* seen) {
    co_await signal.Wait(timeout);
    *seen += signal.GetSignal() ? "set" : "!";
}

TEST_F(Timing, TheFirstWaiterTakesTheSignal) {
    WaitForSignal signal;
    signal.Signal();
    host->StartRoutine(Co_Hear(signal, 0, &seen));
    EXPECT_EQ(seen, "!");
    host->StartRoutine(Co_Hear(signal, 0, &seen));
    // Two wait for the one signal below. Only one "!" may follow it; the other comes when the
    // second of waiting is up.
    host->StartRoutine(Co_Hear(signal, 1, &seen));
    Frames(1);
    signal.Signal();
    Frames(1);
    EXPECT_EQ(seen, "!!");
    Wait(1.1);
    EXPECT_EQ(seen, "!!!");
}

Routine Co_Two(std::string* seen) {
    *seen += "(";
    co_await NextFrame();
    *seen += ")";
}

TEST_F(Timing, ARunnerTakesItsStepsInOrder) {
    int objects = int(Scene::Active().Roots().size());
    // The runner is a temporary, so its steps have to live on without it over the frames that
    // follow.
    CoroutineRunner().Add([&] { seen += "a"; }, 0.1f).Add(Co_Two(&seen)).Add([&] { seen += "b"; }).Run();
    EXPECT_EQ(seen, "");
    Frames(6);
    EXPECT_EQ(seen, "a(");
    // The routine ends in this frame, and "b", which has no delay, follows in the same one.
    Frames(1);
    EXPECT_EQ(seen, "a()b");
    // Whatever the runner may have put into the scene has to be gone when it is done.
    EXPECT_EQ(int(Scene::Active().Roots().size()), objects);
}

TEST_F(Timing, PoolsSkipWhatWasDestroyed) {
    int made = 0;
    // Counts how often the pool has to make an object instead of handing out a kept one.
    SimplePool<GameObject> pool(nullptr, [&](Ref<GameObject>) { return ++made, GameObject::Create(); });
    EXPECT_TRUE(pool.PreLoad(3));
    auto top = pool.Pop(), next = pool.Pop();
    pool.Push(next);
    pool.Push(top);
    GameObject::Destroy(top);
    GameObject::Destroy(next);
    // Three were made and the two pushed back are dead, so this has to be the third and nothing
    // new is made. The next Pop finds the pool empty and makes the fourth.
    EXPECT_TRUE(pool.Pop());
    EXPECT_EQ(made, 3);
    EXPECT_TRUE(pool.Pop());
    EXPECT_EQ(made, 4);
    EXPECT_TRUE(pool.Pop(0).empty());
}

}  // namespace
