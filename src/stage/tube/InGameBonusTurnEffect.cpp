/*
 * Shows won turns as a label that appears, jumps to the turn counter and settles there. Display
 * sets the look for a tube run or an ordinary stage and starts the routine, which adds the turns
 * at the moment of landing, 1.4 + 0.5 = 1.9 seconds in. From then on HasGivenTurns is true, though
 * the effect stays for another 1.7 seconds.
 */
#include "stage/tube/InGameBonusTurnEffect.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/board/LayerManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(InGameBonusTurnEffect);

void InGameBonusTurnEffect::Describe(Fields& field) {
    FIELDS(field, _animator, _txtCount, _circleParticleBig, _circleParticleSmall);
}

void InGameBonusTurnEffect::Display(int turns, OnComplete onComplete) {
    const bool isTubeRun = EveryoneTubeManager::it().IsPlaying();
    transform->SetLocalScale(isTubeRun ? 0.75f : 1);
    _circleParticleBig->gameObject->SetActive(!isTubeRun);
    _circleParticleSmall->gameObject->SetActive(isTubeRun);
    _txtCount->SetText(Text::Format("+{0}", turns));
    _hasGivenTurns = false;
    StartRoutine(Co_Display(turns, std::move(onComplete)));
}

Routine InGameBonusTurnEffect::Co_Display(int turns, OnComplete onComplete) {
    static constexpr float CREATE_TIME = 1.4f, MOVE_TIME = 0.5f, SETTLE_TIME = 1.7f;
    _animator->Play("InGameBonusTurnEffect_create1");
    co_await Seconds(CREATE_TIME);
    _animator->Play("InGameBonusTurnEffect_move1");
    JumpToCounter(MOVE_TIME);
    co_await Seconds(MOVE_TIME);
    _animator->Play("InGameBonusTurnEffect_settle1");
    GiveTurns(turns);
    _hasGivenTurns = true;
    co_await Seconds(SETTLE_TIME);
    // With a callback the object is handed over and does not destroy itself, so the receiver
    // decides what becomes of it.
    if (onComplete) onComplete(this);
    else GameObject::Destroy(gameObject);
}

void InGameBonusTurnEffect::JumpToCounter(float seconds) {
    static constexpr float HEIGHT = -30;  // the way bends down
    Vector3 counter = LayerManager::it().InGameUI()->GetTurnCountPosition();
    // The effect keeps its own depth, so the jump only moves it across the screen.
    counter.z = transform->LocalPosition().z;
    Tween::Jump(*transform, counter, HEIGHT, 1, seconds);
}

void InGameBonusTurnEffect::GiveTurns(int turns) {
    const auto& counter = InGameController::Instance().TurnCounter();
    counter->UpdateTurnByItem(turns);
    // RemainTurn is read after the update, so the tube run hears the new total and not just the
    // turns won.
    if (EveryoneTubeManager::it().IsPlaying()) EveryoneTubeManager::it().UpdateTurn(counter->RemainTurn());
}
