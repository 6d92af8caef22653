/*
 * Measures whole engine frames over two scenes: 600 sprites that only circle, and 100 that also
 * have a routine, an animator, a skeleton, a collider and two tweens. Each benchmark builds its
 * scene and hands over to RunFrames(), which lets it settle, measures it and resets the engine.
 * The first scene is held to a time, the second to no allocations at all.
 */
#include <cmath>

#include "Figure.h"
#include "engine/Engine.h"
#include "engine/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Collider.h"
#include "engine/objects/GameObject.h"

// Circles around its place and turns.
class Circler : public Component {
public:
    // An angle in radians that also sets where the circle begins. MakeSprite() gives each sprite
    // its number, which spreads them around the circle.
    float phase = 0;

    // Never ends by itself: it wakes every 0.1 seconds just to wait again, which keeps the
    // resuming of routines in the measured frames.
    Routine Co_Beat() {
        while (true) co_await Seconds(0.1);
    }

private:
    void Update() override {
        // Grows by 1 a second, so a round takes 2π, about 6.3 seconds, while the rotation goes up
        // by 90 each second.
        phase += float(Time::delta);
        transform->SetLocalPosition({568 + 200 * std::cos(phase), 320 + 200 * std::sin(phase)});
        transform->SetLocalRotation(phase * 90);
    }
};

static Ref<GameObject> MakeSprite(Transform* layer, int number) {
    auto object = GameObject::Create("sprite", layer);
    object->AddComponent<SpriteRenderer>();
    object->AddComponent<Circler>()->phase = float(number);
    return object;
}

static void RunFrames(benchmark::State& state) {
    for (int i = 0; i < 300; ++i) Engine::Frame(Engine::FRAME, true);  // lists have grown to their size
    const long before = Figure::Allocations();
    for (auto _ : state) Engine::Frame(Engine::FRAME, true);
    // An average over the measured frames, so a single allocation in 1,000 frames shows as 0.001
    // and still breaks a bound of 0.
    state.counters["allocations a frame"] = double(Figure::Allocations() - before) / double(state.iterations());
    Engine::Reset();
}

static void MovingSprites(benchmark::State& state) {
    auto layer = GameObject::Create("layer");
    for (int i = 0; i < 600; ++i) MakeSprite(layer->transform, i);
    RunFrames(state);
}
BENCHMARK(MovingSprites);
static const Figure FRAME = Figure::AtMostMicroseconds("frame of 600 moving sprites", "MovingSprites", 35);

// Something of every kind that goes on by itself.
static void BusyStage(benchmark::State& state) {
    // Animators and skeletons get plain pointers to these two, so both have to live until
    // RunFrames() has reset the engine.
    auto states =
        AnimatorStates::FromText("pulse", "state pulse 0.5 loops\n    scale 0:1 0.5:2\n    at 0.1 Say hello\n");
    auto figure = SkeletonData::FromText(
        "figure", "bone root\nanimation idle 0.5\n    root rotation 0:0 0.5:9\n    at 0.2 step\n");
    auto layer = GameObject::Create("layer");
    for (int i = 0; i < 100; ++i) {
        auto object = MakeSprite(layer->transform, i);
        auto circler = object->GetComponent<Circler>();
        circler->StartRoutine(circler->Co_Beat());
        auto animator = object->AddComponent<Animator>();
        animator->states = states.get();
        // The listeners do nothing, but they have to be there for the frames to include calling
        // them.
        animator->onFinished = [](const std::string&) {};
        animator->Play("pulse");
        auto skeleton = object->AddComponent<Skeleton>();
        skeleton->SetData(figure.get());
        skeleton->OnComplete(*object, [](const std::string&) {});
        skeleton->Play("idle", true);
        // Every tenth object reports its contacts, 10 of the 100, so that both settings are in the
        // scene.
        object->AddComponent<Collider>()->reportsContacts = i % 10 == 0;
        Tween::Scale(*object->transform, {2, 2, 2}, 0.3).Loops(-1, true);
        Tween::ShakePosition(*object->transform, 0.3, {5, 5}).Loops(-1);
    }
    RunFrames(state);
}
BENCHMARK(BusyStage);
static const Figure ALLOCATIONS = Figure::AtMost("frame without new things", "BusyStage", "allocations a frame", 0);
