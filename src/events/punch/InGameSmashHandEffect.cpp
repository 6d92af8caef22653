/*
 * Lets one hand drop onto its cells and reports the blow and the end. Display stores both
 * callbacks, places the effect and starts Co_Fall, which runs on fixed times. Callers plan with
 * ATTACK_DELAY, so the steps before the blow have to add up to it.
 */
#include "events/punch/InGameSmashHandEffect.h"

#include <utility>

#include "engine/drawing/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"

COMPONENT(InGameSmashHandEffect);

void InGameSmashHandEffect::Describe(Fields& field) {
    FIELDS(field, _animator, _hand, _explosionParticleLarge, _explosionParticleSmall);
}

Vector3 InGameSmashHandEffect::LandingPoint(const InGameSplashAttackInfo& area) {
    const Vector2 topLeft = Coordinate::ToBlockPosition(area.index);
    // Moves from the top left cell to the middle of the area: a 3x3 area shifts by one whole block
    // right and down, a 2x2 area by half a block.
    return {topLeft.x + float(area.size.columns - 1) * GameConfig::BLOCK_WIDTH / 2,
            topLeft.y - float(area.size.rows - 1) * GameConfig::BLOCK_HEIGHT / 2 + LANDING_HEIGHT, 0};
}

void InGameSmashHandEffect::Display(const InGameSplashAttackInfo& area, float delay, std::function<void()> onTriggered,
                                    std::function<void()> onComplete) {
    _onTriggered = std::move(onTriggered);
    _onComplete = std::move(onComplete);
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    transform->SetLocalScale(IsLarge(area) ? 1 : SMALL_SCALE);
    transform->SetLocalPosition(LandingPoint(area));
    StartRoutine(Co_Fall(IsLarge(area), delay));
}

Routine InGameSmashHandEffect::Co_Fall(bool isLarge, float delay) {
    // Dividing by the scale keeps the drop equally high for both sizes: at 0.7 the local height is
    // about 1143, which is 800 again in the parent's units. Display must have set the scale
    // before.
    _hand->SetLocalPosition({0, INITIAL_POS_DELTA_Y / transform->LocalScale().y, 0});
    co_await Seconds(delay);
    _animator->Rebind();
    _animator->Play("FX1_smash_hand_hit1");
    co_await Seconds(WIND_UP_TIME);
    Tween::MoveLocal(*_hand, {}, MOVE_Y_TIME).Ease(EEase::IN_CIRC);
    co_await Seconds(MOVE_Y_TIME);
    SoundManager::Instance().PlaySFX("Smash_Punch_Down");
    // The rest of ATTACK_DELAY, 0.9 - 0.4 - 0.4 = 0.1 seconds between landing and blow. Longer
    // wind-up or fall times have to fit within it.
    co_await Seconds(ATTACK_DELAY - WIND_UP_TIME - MOVE_Y_TIME);
    _onTriggered();
    (isLarge ? _explosionParticleLarge : _explosionParticleSmall)->gameObject->SetActive(true);
    if (isLarge) LayerManager::it().EnvironmentLayer()->Shake(EBlockType::SPECIAL_CLEANER);
    co_await Seconds(SECONDS_TO_VANISH);
    // Has to stay last, because the controller's callback destroys this object.
    _onComplete();
}
