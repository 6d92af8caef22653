/*
 * Flies one pooled spark in two hops and hands it back to its factory. DisplayEffect places and
 * shows it, chains the two tweens, and on arrival starts the fade and calls the callback. The fade
 * routine ends in PushBackToFactory, which Clear also uses to cut a flight short.
 */
#include "puzzle/obstacles/cleaner/GaugeEnergyObject.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"

COMPONENT(GaugeEnergyObject);

void GaugeEnergyObject::Describe(Fields& field) { FIELDS(field, _animator); }

void GaugeEnergyObject::DisplayEffect(Vector3 pos, Vector3 target, std::string_view animationLabel,
                                      std::function<void()> onArrived) {
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalPosition({pos.x, pos.y, DEPTH});
    gameObject->SetActive(true);
    _isActive = true;

    // The callback runs as the fade starts, 0.4 + 0.6 = 1 second after the launch; the spark goes
    // back to the factory 0.8 seconds later.
    const auto arrive = [this, onArrived = std::move(onArrived)] {
        StartRoutine(Co_FadeOut());
        if (onArrived) onArrived();
    };
    Tween::MoveLocal(*transform, Vector2(pos) + FIRST_HOP, FIRST_HOP_TIME).Ease(EEase::LINEAR).OnComplete([=, this] {
        Tween::Jump(*transform, {target.x, target.y, DEPTH}, SECOND_HOP_HEIGHT, 1, SECOND_HOP_TIME).OnComplete(arrive);
    });
    AnimateTrail(animationLabel);
}

void GaugeEnergyObject::AnimateTrail(std::string_view animationLabel) {
    if (!_animator) return;
    _animator->gameObject->SetActive(true);
    _animator->Animator()->Rebind();
    _animator->Animator()->Play(animationLabel);
}

Routine GaugeEnergyObject::Co_FadeOut() {
    co_await Seconds(FADE_OUT_TIME);
    PushBackToFactory();
}

// The tween dies first, so that no arrival can start a new fade. _isActive keeps a spark that is
// already back from being pushed twice, and stopping the routines ends a fade that would push it
// again.
void GaugeEnergyObject::Clear() {
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(gameObject);
    Tween::Kill(*transform);
    if (_isActive) PushBackToFactory();
    StopAllRoutines();
}

void GaugeEnergyObject::PushBackToFactory() {
    _isActive = false;
    if (_animator) {
        _animator->Animator()->Rebind();
        _animator->gameObject->SetActive(false);
    }
    gameObject->SetActive(false);
    InGameObjectPoolManager::it().GaugeEnergyFactory().PushGaugeEnergy(this);
}
