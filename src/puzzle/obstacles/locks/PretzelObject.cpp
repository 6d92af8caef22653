/*
 * Holds the state of one pretzel and plays its animations, sounds and particles. Init sets the
 * cell and level and Draw shows them, so Init has to come first. A hit on a whole pretzel lowers
 * its level, and a hit on a damaged one starts a routine that ends by pushing the object to its
 * pool.
 */
#include "puzzle/obstacles/locks/PretzelObject.h"

#include "engine/Single.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/blocks/effects/ParticleStagger.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "sound/SoundManager.h"

COMPONENT(PretzelObject);

void PretzelObject::Describe(Fields& field) { FIELDS(field, _animator, _particle1, _particle2); }

void PretzelObject::Init(int cell, int type) {
    _index = cell;
    _type = type;
    _idle2Routine = {};
}

void PretzelObject::Draw() {
    _animator->StopAnimation();
    for (const auto& particle : {_particle1, _particle2})
        if (particle) particle->Clear();

    gameObject->SetActive(true);
    _animator->Animate(_type == EObstacleType::PRETZEL_LV_2 ? LABEL_IDLE_1 : LABEL_IDLE_2);
}

// It may be half sunk.
void PretzelObject::Clear() {
    // The tween has to go before the scale is reset, or it would carry on shrinking the pretzel.
    Tween::Kill(*transform);
    transform->SetLocalScale(1);
}

bool PretzelObject::GetAttacked() {
    SoundManager::Instance().PlaySFX("Block_Prezel_Remove");
    // A second hit within EXPLODE_SECONDS of the first would otherwise have its breaking animation
    // replaced by the damaged idle.
    _idle2Routine.Stop();
    if (_type == EObstacleType::PRETZEL_LV_1) {
        Remove();
        return true;
    }

    _animator->Animate(LABEL_EXPLODE_1);
    _idle2Routine = StartRoutine(Co_Idle2());
    // Has to come before the level drops, since the particle is chosen by _type: the first hit
    // shows _particle1, the last one _particle2.
    DisplayParticleEffect();
    _type = EObstacleType::PRETZEL_LV_1;
    return false;
}

Routine PretzelObject::Co_Idle2() {
    co_await Seconds(EXPLODE_SECONDS);
    _animator->Animate(LABEL_IDLE_2);
}

void PretzelObject::Remove() { StartRoutine(Co_Remove()); }

Routine PretzelObject::Co_Remove() {
    _animator->Animate(LABEL_EXPLODE_2);
    DisplayParticleEffect();
    co_await Seconds(EXPLODE_SECONDS);
    InGameObjectPoolManager::it().ObstacleFactory().PushPretzel(this);
}

void PretzelObject::DisplayParticleEffect() {
    struct PretzelParticles : ParticleStagger {};
    // The local type gives pretzels a stagger of their own, which they all share.
    ParticleStagger& allPretzels = Single<PretzelParticles>();
    allPretzels.Play(_type == EObstacleType::PRETZEL_LV_2 ? _particle1 : _particle2);
}
