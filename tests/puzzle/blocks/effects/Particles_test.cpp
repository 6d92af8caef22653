/*
 * Plays the small visual helpers around blocks: single particles, groups of them, animated objects
 * and flying trails. The objects are built from template text, so their durations stand beside the
 * waits that are checked against them. A shared counter records how often an end callback ran,
 * which also shows that Clear() and a second Play() drop the earlier callback.
 */
#include "Headless.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/objects/GameObject.h"
#include "engine/templates/Template.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/blocks/effects/BlockParticleAdvanced.h"
#include "puzzle/blocks/effects/BlockTrailFactory.h"

namespace {

struct ParticlesTest : Headless {
    template <class T> static Ref<T> Make(std::string_view text) {
        return Template::FromText("test", text)->Instantiate()->GetComponent<T>();
    }
    int ended = 0;
    // Captures this, so it counts in the fixture of the running test and can be passed to several
    // plays.
    std::function<void()> onEnd = [this] { ++ended; };
};

TEST_F(ParticlesTest, PlayingAgainStartsTheTimeAnew) {
    const auto particle = Make<BlockParticle>("Dust:\n"
                                              "  BlockParticle  particle=Cloud\n"
                                              "  Cloud:  off=true\n"
                                              "    ParticleSystem  duration=0.5\n");
    const Ref<GameObject> cloud = particle->transform->Child(0)->gameObject;
    particle->Play(onEnd);
    Wait(0.3);
    // Starts again at 0.3 seconds, which moves the end from 0.5 to 0.8. The check at 0.7 still
    // finds it playing, and the one at 0.9 finds a single call, so the first callback is dropped
    // and not run late.
    particle->Play(onEnd);
    Wait(0.4);
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(cloud->IsActive());
    Wait(0.2);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(cloud->IsActive());

    particle->Play(onEnd);
    // Clearing before the end cancels the callback: the count stays at 1 after a whole second.
    particle->Clear();
    Wait(1);
    EXPECT_EQ(ended, 1);
}

TEST_F(ParticlesTest, AGroupEndsWithItsLastMember) {
    const auto group = Make<BlockParticleAdvanced>("Burst:\n"
                                                   "  BlockParticleAdvanced  particles=[Short Long]\n"
                                                   "  Short:\n"
                                                   "    ParticleSystem  duration=3  lifetime=0.2,0.2\n"
                                                   "  Long:\n"
                                                   "    ParticleSystem  duration=1  lifetime=0,0\n");
    group->Play(onEnd);
    // The end falls between 0.95 and 1.2 seconds, which fits the one second of Long. The duration
    // of 3 in Short, whose lifetime is 0.2, doesn't hold the group up.
    Wait(0.95);
    EXPECT_EQ(ended, 0);
    Wait(0.25);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(group->transform->Child(1)->gameObject->IsActive());
    // A loop has no end of its own, so the particles are still active after five times the
    // duration of Long.
    group->PlayLoop();
    Wait(5);
    EXPECT_TRUE(group->transform->Child(1)->gameObject->IsActive());
}

TEST_F(ParticlesTest, AnimatedObjectsReportTheirEndAndAreMadeReadyAgain) {
    const auto object = Make<AnimationObject>("Banner:  scale=-2,1\n"
                                              "  AnimationObject\n"
                                              "  Animator  states=animations/block\n");
    int triggered = 0;
    // Play() has to switch the object on itself, since it may have been left inactive.
    object->gameObject->SetActive(false);
    object->Play("jump1", onEnd, [&] { ++triggered; });
    EXPECT_TRUE(object->gameObject->IsActive());
    // Sent by hand in place of an event in the animation; it reaches the third argument of Play(),
    // apart from the end callback.
    object->OnAnimationCall("OnTriggered", "");
    Wait(0.5);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(triggered, 1);

    object->Play("jump1", onEnd);
    object->transform->SetLocalRotation(30);
    // Clear() stops the second run without reporting an end. It also sets the rotation back and
    // removes the mirroring but keeps the size, so a scale of -2 in x becomes 2.
    object->Clear();
    Wait(0.5);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(object->transform->LocalScale(), Vector3(2, 1, 0));
    EXPECT_EQ(object->transform->LocalRotation(), 0);
}

TEST_F(ParticlesTest, TrailsAreMadeWhenMoreBlocksFly) {
    const Ref<Transform> container = GameObject::Create("Pool")->transform;
    BlockTrailFactory factory;
    factory.Init(container);
    EXPECT_EQ(container->ChildCount(), 15);
    std::vector<Ref<BlockAnimator>> flying;
    // Init() has prepared 15 trails, so the sixteenth request has to make one more in the same
    // container.
    for (int i = 0; i < 16; ++i) flying.push_back(factory.GetDefaultEffect());
    EXPECT_EQ(container->ChildCount(), 16);
    EXPECT_EQ(flying.back()->Type(), EBlockAnimatorType::BLOCK_TRAIL_DEFAULT);
    for (const auto& trail : flying) factory.Push(trail);
    // The trail pushed last is handed out first.
    EXPECT_EQ(factory.GetDefaultEffect(), flying.back());
    // Goes back before the release, so that all sixteen lie in the factory when it empties the
    // container.
    factory.Push(flying.back());
    factory.ReleasePool();
    EXPECT_EQ(container->ChildCount(), 0);
}

}  // namespace
