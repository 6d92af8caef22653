/*
 * Runs a candy jar from its bagged level to its blast. A hit lowers the type at once and plays the
 * tearing animation, while two timers run side by side: one ends the time in which further hits
 * are ignored, the other brings back the resting picture. Breaking is a separate path, which stops
 * the resting timer, starts the blast and frees the cell.
 */
#include "puzzle/obstacles/candy/CandyBlock.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(CandyBlock);
static const bool loadsCandy = StageSheets::Add("candy", EBlockType::CANDY_LV_1, EBlockType::CANDY_LV_2);

void CandyBlock::ReInit(int index, int type) { InitData(index, type); }

void CandyBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    SetImage();
}

void CandyBlock::Clear() {
    Block::Clear();
    _isAnimatingExplosion = false;
}

void CandyBlock::GetAttacked(const RemovalRecord& /*source*/) {
    const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer();
    if (blocks && blocks->Effector() && !IsGettingAttack()) StartRoutine(Co_GetAttacked());
}

Routine CandyBlock::Co_GetAttacked() {
    SoundManager::Instance().PlaySFX("Block_Wasabi_PlasticBag");
    SetGettingAttack(true);
    // The new type counts from here on, though the picture rests at the new level only when
    // Co_Idle ends after 0.9 s.
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    _animator->SetRenderer(Type());
    _animator->Animate("FX1_Candy_0_explode1");
    _idleRoutine = StartRoutine(Co_Idle());
    co_await Seconds(DELAY_FOR_GETTING_ATTACK);
    SetGettingAttack(false);
}

Routine CandyBlock::Co_Idle() {
    co_await Seconds(DELAY_FOR_EXPLOSION_1);
    SetImage();
}

void CandyBlock::Remove(const RemovalRecord& /*source*/) {
    if (IsGettingAttack() || _isAnimatingExplosion) return;

    _isAnimatingExplosion = true;
    _animator->Animate("FX1_Candy_0_explode2");
    // A jar may break after 0.24 s, but Co_Idle waits 0.9 s. Broken at 0.5 s, it would return to
    // its idle picture 0.4 s into the explosion if this routine ran on.
    _idleRoutine.Stop();
    StartRoutine(Co_Blast());
    // The jar goes to the pool after 1.167 s, well after Co_Blast has used it at 0.1 s.
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, DELAY_FOR_EXPLOSION_2);
    if (const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer())
        blocks->Effector()->DisplayCandyExplosion(Index());
    SoundManager::Instance().PlaySFX("Block_Wasabi_Remove_Glass");
}

Routine CandyBlock::Co_Blast() {
    co_await Seconds(DELAY_FOR_BLAST);
    BlockRemovalManager& removal = BlockRemovalManager::it();
    removal.RemoveMatchedBlockInfo(removal.GetSpecialBlockRemovalInfo(this));
}

void CandyBlock::SetImage() {
    _animator->SetRenderer(Type());
    _animator->Animate(Type() == EBlockType::CANDY_LV_2 ? "FX1_Candy_0_idle1" : "FX1_Candy_0_idle2");
}

void CandyBlock::Animate(int animationType) {
    static const BlockStateNames names("FX1_Candy_0_");
    _animator->Animate(names[animationType]);
}

void CandyBlock::AnimateTension(int /*direction*/) {
    if (!IsRemoving() && !IsGettingAttack()) Animate(EBlockAnimationType::TENSION_NORMAL);
}
