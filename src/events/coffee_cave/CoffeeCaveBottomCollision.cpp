#include "events/coffee_cave/CoffeeCaveBottomCollision.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"

COMPONENT(CoffeeCaveBottomCollision);

void CoffeeCaveBottomCollision::Init(int order, std::string_view layer) {
    const auto plan = BundleAsset<Template>("coffee", "UI_COFFECAVE_GAME_DROP");
    for (int i = 0; plan && i < MAX_PARTICLE_CNT; ++i) {
        const auto particle = plan->Instantiate(transform)->GetComponent<ParticleSystem>();
        particle->SetSortingLayer(layer);
        particle->sortingOrder = order;
        StackPush(particle);
    }
}

void CoffeeCaveBottomCollision::Spill(float x) {
    if (_stack.empty() || Time::scene - _lastSplash < COOL_TIME) return;
    _lastSplash = Time::scene;
    const auto particle = _stack.back();
    _stack.pop_back();
    StartRoutine(Co_ParticleDone(particle, x));
}

Routine CoffeeCaveBottomCollision::Co_ParticleDone(Ref<ParticleSystem> particle, float x) {
    co_await Seconds(FALL_TIME);
    particle->transform->SetPosition({x, transform->Position().y});
    particle->gameObject->SetActive(true);
    co_await Until([particle] { return !particle || !particle->IsAlive(); });
    if (particle) StackPush(particle);
}

void CoffeeCaveBottomCollision::StackPush(const Ref<ParticleSystem>& particle) {
    particle->gameObject->SetActive(false);
    _stack.push_back(particle);
}
