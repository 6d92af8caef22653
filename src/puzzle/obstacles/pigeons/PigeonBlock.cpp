/*
 * Shows a pigeon and plays its answer to hits, removal and tension. Each pigeon reports to the
 * controller when it gets its data, which lets the controller tell when the bosses are gone.
 * GetAttacked costs a boss one level, and Remove sends a pigeon off the board. The getting-attack
 * flag links them: while a hit plays, further hits, removals and tension are ignored.
 */
#include "puzzle/obstacles/pigeons/PigeonBlock.h"

#include "core/lists/RandomUtil.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/pigeons/PigeonBlockController.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(PigeonBlock);
static const bool loadsPigeons = StageSheets::Add("pigeons", EBlockType::PIGEON_NORMAL, EBlockType::PIGEON_BOSS_LV_2);

void PigeonBlock::ReInit(int index, int type) { InitData(index, type); }

void PigeonBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    _animator->transform->SetLocalPosition({0, -5, 0});
    SetImage(type);
    // The controller sorts by type and reads the index, so this has to come after Block::InitData
    // has set both.
    if (PigeonBlockController* flock = MissionBlockManager::it().PigeonBlockController()) flock->AddPigeonBlock(*this);
}

void PigeonBlock::SetImage(int type) {
    _animator->SetRenderer(type);
    _animator->Animate(type == EBlockType::PIGEON_NORMAL      ? ANI_NORMAL_IDLE
                       : type == EBlockType::PIGEON_BOSS_LV_1 ? ANI_BOSS_LV1_IDLE
                                                              : ANI_BOSS_LV2_IDLE);
}

void PigeonBlock::GetAttacked(const RemovalRecord& /*source*/) {
    const Ref<BlockLayer>& blocks = LayerManager::it().BlockLayer();
    if (blocks && blocks->Effector() && !IsGettingAttack()) StartRoutine(Co_GetAttacked());
}

Routine PigeonBlock::Co_GetAttacked() {
    PlayEither("Block_Pigeon_Hit1", "Block_Pigeon_Hit2");
    SetGettingAttack(true);
    _animator->SetRenderer(EBlockType::PIGEON_BOSS_LV_1);  // its helmet flies off
    _animator->Animate(ANI_BOSS_LV2_EXPLODE);
    co_await Seconds(DELAY_GETTING_ATTACK);

    // The type changes after the 0.7 seconds, so until then the pigeon still counts as its old
    // level. Both boss levels share one list in the controller, so it need not be added again.
    SetType(EBlockTypeUtil::GetNextTypeByAttack(Type()));
    SetImage(Type());
    SetGettingAttack(false);
}

void PigeonBlock::Remove(const RemovalRecord& /*source*/) {
    if (IsGettingAttack()) return;

    LiftToEffectLayer(*this);
    // The blocks above slide after 1 second, but the pigeon goes back to the pool after 1.5, so it
    // needs the effect layer to finish its flight over them.
    SlideOnThisAndPushBack(DELAY_ABOVE_BLOCK_SLIDING, DELAY_PIGEON_BLOCK_REMOVE);
    if (Type() == EBlockType::PIGEON_NORMAL) {
        _animator->Animate(ANI_NORMAL_EXPLODE);
        SoundManager::Instance().PlaySFX("Block_Pigeon_Flap");
        return;
    }
    MissionBlockManager::it().OnBossPigeonRemoved(*this);
    _animator->Animate(ANI_BOSS_LV1_EXPLODE);
    PlayEither("Block_Pigeon_Die1", "Block_Pigeon_Die2");
}

void PigeonBlock::AnimateTension(int direction) {
    if (IsRemoving() || IsGettingAttack()) return;
    // On this diagonal the name carries the direction, as in FX1_Pigeon_0_normal_tension1_3 for a
    // direction of 3.
    _animator->Animate(EDirectionUtil::IsTopRightBottomLeft(direction)
                           ? Text::Format("{0}_{1}", ANI_NORMAL_TENSION, direction)
                           : ANI_NORMAL_TENSION);
    PlayEither("Block_Pigeon_Hit1", "Block_Pigeon_Hit2");
}

void PigeonBlock::PlayEither(const char* sound, const char* other) {
    SoundManager::Instance().PlaySFX(RandomUtil::GetRandomTrueFalse() ? sound : other);
}
