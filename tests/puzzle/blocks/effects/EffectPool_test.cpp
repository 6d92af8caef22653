/*
 * Checks how effects are taken from the shared pool, played under a stage and given back. The
 * fixture starts the two managers and makes an empty stage, and Play() puts an effect there with
 * an optional end callback. An effect goes back when its clip ends, through ReturnPool() or
 * through Clear(), and later plays may get the same object, so the tests compare references to
 * tell reuse from creation. Time moves on through Wait() and Frames(), which is why the callbacks
 * can be counted at known moments.
 */
#include "puzzle/blocks/effects/EffectPool.h"

#include <gmock/gmock.h>

#include "Headless.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/EInGameEffect.h"

namespace {

constexpr auto SETTLE = EInGameEffect::BLOCK_SETTLE;

class EffectPoolTest : public Headless {
protected:
    EffectPoolTest() {
        InGameManagerHandler::it().Init();
        InGameObjectPoolManager::it().Init();
        stage = GameObject::Create("Stage")->transform;
    }

    Ref<EffectAnimation> Play(PlayableEffect effect = SETTLE, EffectPool::Callback onEnd = {}) {
        return pool.Play(effect, *stage, {100, 50}, "FX1_blocksettle1", 0, std::move(onEnd));
    }
    // The argument true takes in inactive objects, so effects lying in the pool are counted along
    // with those playing.
    static int CountEffects() { return int(GameObject::FindComponents<EffectAnimation>(true).size()); }

    EffectPool& pool = EffectPool::it();
    Ref<Transform> stage;
};

TEST_F(EffectPoolTest, AnEffectEndsByItselfAndServesAgain) {
    int ended = 0;
    const Ref<EffectAnimation> effect = Play(SETTLE, [&] { ++ended; }), other = Play();
    EXPECT_NE(effect, other);
    EXPECT_EQ(effect->transform->Parent(), stage.Get());
    EXPECT_EQ(effect->transform->LocalPosition(), Vector3(100, 50));
    EXPECT_TRUE(effect->gameObject->IsActive());

    Wait(1);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(effect->gameObject->IsActive());
    EXPECT_EQ(effect->transform->Parent(), InGameObjectPoolManager::it().Pool()->Effects().Get());

    // Giving back an effect that already lies in the pool must change nothing. If it were stored
    // twice, the next two plays would get the same object, and if it ended twice, the callback
    // would run again.
    effect->EndFrame();  // it lies in the pool
    pool.ReturnPool(effect);
    EXPECT_EQ(ended, 1);
    const Ref<EffectAnimation> next = Play(), afterNext = Play();
    EXPECT_EQ(CountEffects(), 2);
    EXPECT_NE(next, afterNext);
}

TEST_F(EffectPoolTest, AnEffectWithoutANameIsPlayedByItsTemplate) {
    constexpr auto* OWN = "Prefabs/Effects/InGame/MissionObjects/PaintBucket/PaintBucket_explode";
    // Two are prepared and both are then played, so a count of 2 proves that nothing was created
    // on demand.
    pool.Preload(OWN, 2, false);
    const Ref<EffectAnimation> effect = Play(OWN);
    EXPECT_NE(Play(OWN), effect);
    EXPECT_EQ(CountEffects(), 2) << "those that were prepared";
    EXPECT_EQ(effect->prefabPath, OWN);
    // What has been returned is kept by its template: playing SETTLE must not get it, while
    // playing OWN gets exactly this one.
    pool.ReturnPool(effect);
    EXPECT_NE(Play(), effect);
    EXPECT_EQ(Play(OWN), effect);
}

TEST_F(EffectPoolTest, PassesAreCountedAnewForEachUse) {
    int ended = 0;
    const auto passes = [&](int count) {
        ended = 0;
        return pool.Play(SETTLE, count, *stage, {}, "FX1_blocksettle1", 0, [&] { ++ended; });
    };
    Ref<EffectAnimation> effect;
    // A long use comes before a short one, so passes left over from the earlier use would show.
    // With 3 passes the checks fall at 0, 0.47 and 0.94 seconds, before the end at 1.35, and the
    // last wait reaches 1.41.
    for (int count : {3, 1, 2}) {
        effect = passes(count);
        for (int pass = 1; pass <= count; ++pass) {
            EXPECT_EQ(ended, 0);
            Wait(0.47);  // the clip lasts 0.45 seconds
        }
        EXPECT_EQ(ended, 1) << count;
    }
    // An endless effect doesn't come back by itself; Clear() has to fetch it. The following use
    // with one pass then shows that the endless setting doesn't stick.
    EXPECT_EQ(passes(EffectAnimation::ENDLESS), effect);
    Wait(3);
    EXPECT_TRUE(effect->gameObject->IsActive());
    pool.Clear();
    EXPECT_FALSE(effect->gameObject->IsActive());
    EXPECT_EQ(passes(1), effect);
    Wait(1);
    EXPECT_EQ(ended, 1);
}

TEST_F(EffectPoolTest, TheEndMayPlayTheSameEffect) {
    Ref<EffectAnimation> next;
    // The callback plays the same effect while the first one is just ending. The new one must stay
    // active and not be put away along with the old one.
    const Ref<EffectAnimation> first = Play(SETTLE, [&] { next = Play(); });
    Wait(0.5);
    ASSERT_TRUE(next);
    EXPECT_TRUE(next->gameObject->IsActive());
    pool.ReturnPool(first);
    // The callback may name third although it is passed to its initializer, because it runs during
    // the Wait() below, when third is already set. It returns the effect from inside its own end
    // and plays again at once, so the ending must not switch off the object that is in use again.
    const Ref<EffectAnimation> third = Play(SETTLE, [&] {
        pool.ReturnPool(third);
        next = Play();  // gets the one that has just ended
    });
    Wait(0.5);
    EXPECT_TRUE(next->gameObject->IsActive());
}

TEST_F(EffectPoolTest, RotationsAndMirrorsDontStay) {
    Ref<EffectAnimation> effect = pool.Play(SETTLE, *stage, {}, "FX1_blocksettle1", -90);
    // Angles are brought into the range of a full turn: -90 + 360 = 270.
    EXPECT_FLOAT_EQ(effect->transform->LocalRotation(), 270);
    EXPECT_FLOAT_EQ(effect->zRotation, 270);
    EXPECT_TRUE(effect->isRotate);
    effect->transform->SetLocalScale({-1, 2, 1});
    effect->isMain = true;
    pool.ReturnPool(effect);

    // The object was returned mirrored, turned and marked as main. The next use must find the mark
    // and the turn gone and the mirroring undone, so x goes from -1 to 1, while the size of 2 in y
    // stays.
    effect = pool.Play(SETTLE, *stage, {}, "FX1_blocksettle1", EffectPool::UPRIGHT);
    EXPECT_EQ(effect->transform->LocalRotation(), 0);
    EXPECT_EQ(effect->transform->LocalScale(), Vector3(1, 2, 0));
    EXPECT_FALSE(effect->isRotate || effect->isMain);
}

TEST_F(EffectPoolTest, OneOfThoseMadeInAdvanceIsShownOffScreenFirst) {
    // Counts effects in the pool's container that are switched off themselves. IsActiveSelf()
    // leaves the state of their parents out of it.
    const auto countWaiting = [] {
        const Ref<Transform>& container = InGameObjectPoolManager::it().Pool()->Effects();
        int waiting = 0;
        for (const Ref<EffectAnimation>& effect : container->gameObject->GetComponentsInChildren<EffectAnimation>(true))
            waiting += !effect->gameObject->IsActiveSelf();
        return waiting;
    };
    // One of the ten is active for its first showing, which leaves nine waiting. After 2.1 seconds
    // it has joined them.
    pool.Preload(SETTLE, 10);
    EXPECT_EQ(countWaiting(), 9);
    Wait(2.1);
    EXPECT_EQ(countWaiting(), 10);
    // Preload() takes a total, not a number to add: asking for 10 again makes none, and asking for
    // 12 makes two more. With false as the last argument none is shown first, so all twelve wait
    // at once.
    pool.Preload(SETTLE, 10);
    EXPECT_EQ(CountEffects(), 10);
    pool.Preload(SETTLE, 12, false);
    EXPECT_EQ(countWaiting(), 12);
}

TEST_F(EffectPoolTest, TheParticlesOfOneFrameStartOneAfterAnother) {
    OpenWindow();
    Frames(1);
    // Plays three effects in the same frame and measures how long the particles of each take to
    // start, in steps of 0.002 seconds. The time runs on between the measurements, so each value
    // is the gap after the previous start, not the time since Play().
    const auto delays = [&] {
        std::vector<double> found;
        const std::vector<Ref<EffectAnimation>> effects = {Play(), Play(), Play()};
        for (const auto& effect : effects) {
            const auto particles = effect->gameObject->GetComponentInChildren<ParticleSystem>(true);
            double waited = 0;
            for (; !particles->gameObject->IsActive(); waited += 0.002) Frames(1, 0.002);
            found.push_back(waited);
        }
        for (const auto& effect : effects) pool.ReturnPool(effect);
        Frames(1);
        return found;
    };
    // Gaps of 0, 0.01 and 0.01 mean starts at about 0, 0.01 and 0.02 seconds. The tolerance of
    // 0.0045 covers two of the measuring steps.
    EXPECT_THAT(delays(), testing::Pointwise(testing::DoubleNear(0.0045), {0.0, 0.01, 0.01}));
    EXPECT_THAT(delays(), testing::Pointwise(testing::DoubleNear(0.0045), {0.0, 0.02, 0.02}));  // used before
}

TEST_F(EffectPoolTest, StagesEndWithOrWithoutTheirObjects) {
    const Ref<EffectAnimation> playing = Play();
    pool.ReturnPool(Play());
    pool.Clear();
    EXPECT_FALSE(playing->gameObject->IsActive());
    EXPECT_EQ(CountEffects(), 2);

    // This takes one of the two pooled effects out to the stage, so it is destroyed with the stage
    // while the other still lies in the pool. Clear() must then cope with references to objects
    // that are gone.
    const Ref<EffectAnimation> lost = Play();
    GameObject::Destroy(stage->gameObject);  // with its scene
    EXPECT_FALSE(lost);
    InGameManagerHandler::it().Clear(InGameManagerHandler::EClearType::REMOVE_ALL);
    pool.Clear();
    EXPECT_EQ(CountEffects(), 0);
}

TEST_F(EffectPoolTest, WhatNobodyHasDrawnYetEndsToo) {
    int ended = 0;
    EXPECT_TRUE(Play(EInGameEffect::PIZZA_BLOCK_EXPLOSION, [&] { ++ended; }));
    Wait(0.4);
    EXPECT_EQ(ended, 0);
    Wait(0.2);
    EXPECT_EQ(ended, 1);

    // An empty template stands in for the prefab, so the instance has no EffectAnimation. Play()
    // then reports the path and returns an empty reference.
    Template::Register(InGameEffectPath::GetPath(EInGameEffect::DRONE_CHARGING), [](GameObject&) {});
    EXPECT_FALSE(Play(EInGameEffect::DRONE_CHARGING));
    ExpectLog(ELog::ERROR, "Effect doesn't have EffectAnimation - prefab path : "
                           "Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_Drone_charging");
    EXPECT_FALSE(Play(EInGameEffect(46)));
}

}  // namespace
