/*
 * Shows how a bush loses its levels and goes. A hit changes the type at once, while a routine
 * brings the pictures after it: _mainRenderer carries the level that falls off and _subRenderer
 * the one beneath. Removal stops these routines, plays a last burst and has the bunny in the bush
 * caught. Clear undoes all this for the next use of the block.
 */
#include "puzzle/obstacles/bushes/BushBlock.h"

#include "engine/Single.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockParticle.h"
#include "puzzle/blocks/effects/ParticleStagger.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(BushBlock);
static const bool loadsBushes = StageSheets::Add("bushes", EBlockType::BUSH_LV_1, EBlockType::BUSH_LV_5);

void BushBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _mainRenderer, _subRenderer, _particle, _particleBush);
}

void BushBlock::ReInit(int index, int type) { InitData(index, type); }

void BushBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _animator->SetRenderer(type);
    _subRenderer->SetVisible(false);
    Animate(EBlockAnimationType::IDLE);
}

void BushBlock::Clear() {
    Block::Clear();
    _animator->transform->SetLocalPosition({});
    _animator->Clear();
    // While this is set Animate refuses the idle motion, so a block used again would stay still.
    _isAnimatingExplosion = false;
    for (const auto& particle : {_particle, _particleBush})
        if (particle) particle->Clear();
}

void BushBlock::GetAttacked(const RemovalRecord& /*source*/) {
    SoundManager::Instance().PlaySFX(SOUND);
    // Drawn before the type changes, so that the level being lost is the one seen to fall. An
    // earlier hit may not have drawn it yet.
    BlockPainter::Draw(_mainRenderer, Type());
    _subRenderer->SetVisible(false);

    SetGettingAttack(true);
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    // Keeps the bunny here from fleeing in the very turn in which its bush is hit.
    if (BushBunnyController* bunnies = MissionBlockManager::it().BushBunnyController()) bunnies->SetAppearTurn(Index());
    StartRoutine(Co_GetAttacked());
}

// Several may run at once, and each shows the level of its moment.
Routine BushBlock::Co_GetAttacked() {
    // A hit that leaves the bush standing uses the removal motion too. The new level shows beneath
    // after 0.2 seconds, takes over the main picture at 0.5, and the lower picture goes at 0.6, so
    // there is no gap between them.
    Animate(EBlockAnimationType::REMOVE);
    co_await Seconds(0.2);

    if (!IsRemoving()) BlockPainter::Draw(_subRenderer, Type());
    if (Type() == EBlockType::BUSH_LV_1) MissionBlockManager::it().AttackBush(Index());
    co_await Seconds(0.3);

    SetGettingAttack(false);
    BlockPainter::Draw(_mainRenderer, Type());
    Animate(EBlockAnimationType::IDLE);
    co_await Seconds(0.1);

    _subRenderer->SetVisible(false);
}

void BushBlock::Remove(const RemovalRecord& /*source*/) {
    if (_isAnimatingExplosion) return;

    // A hit still running would draw over the burst and set the bush back to idle. As it can't
    // finish now, its attack flag is cleared here.
    StopAllRoutines();
    _subRenderer->sprite = nullptr;
    _subRenderer->SetVisible(false);
    SetGettingAttack(false);
    // Set before the motion starts. From here on Animate lets only REMOVE through, so a shake or
    // an idle can't break off the burst.
    _isAnimatingExplosion = true;
    _animator->transform->SetLocalPosition({0, 0, REMOVAL_DEPTH});
    BlockPainter::Draw(_mainRenderer, EBlockType::BUSH_LV_1);

    BushBunnyController* bunnies = MissionBlockManager::it().BushBunnyController();
    if (bunnies && bunnies->HasBunnyAt(Index())) bunnies->CatchBunny(Index());

    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, SECONDS_TO_POOL);
    Animate(EBlockAnimationType::REMOVE);
    SoundManager::Instance().PlaySFX(SOUND);
}

void BushBlock::Animate(int animationType) {
    static const BlockStateNames names("FX1_Bush_0_");
    if (!_animator || (_isAnimatingExplosion && animationType != EBlockAnimationType::REMOVE)) return;

    DisplayParticleEffect(animationType);
    _animator->Animate(names[animationType]);
}

void BushBlock::DisplayParticleEffect(int animationType) {
    // The empty type gives the bushes a stagger of their own, shared among them all.
    struct BushParticles : ParticleStagger {};
    ParticleStagger& allBushes = Single<BushParticles>();
    if (animationType == EBlockAnimationType::REMOVE) allBushes.Play(_particleBush);
    if (animationType == EBlockAnimationType::APPEAR || animationType == EBlockAnimationType::SHAKE)
        allBushes.Play(_particle);
}
