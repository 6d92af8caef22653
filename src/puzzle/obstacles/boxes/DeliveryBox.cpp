/*
 * Runs a box that loses a level with each hit and opens on the last one. A hit lowers the type at
 * once and lets a routine catch up with the looks, while the opening draws one block type from the
 * box's stage record and lets that block jump out before it takes the cell. Until then the block
 * belongs to _creatingBlock, so that Clear can give it back to the pool if the box goes first. A
 * box with nothing to release takes a shorter path that only breaks it and lets the cell fill.
 */
#include "puzzle/obstacles/boxes/DeliveryBox.h"

#include <utility>

#include "core/lists/RandomUtil.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/boxes/PackageBlock.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(DeliveryBox);
static const bool loadsDeliveryBoxes =
    StageSheets::Add("delivery_boxes", EBlockType::DELIVERY_BOX_LV_1, EBlockType::DELIVERY_BOX_LV_3);

void DeliveryBox::ReInit(int index, int type) { InitData(index, type); }

void DeliveryBox::InitData(int index, int type) {
    Block::InitData(index, type);
    Play(EBlockTypeUtil::GetLayerCount(type), "idle1");
}

void DeliveryBox::Clear() {
    Block::Clear();
    // Still set only if the box is cleared in the middle of its opening. The package is not on the
    // board yet, so nobody else would return it to the pool.
    if (const Ref<Block> package = std::exchange(_creatingBlock, nullptr))
        InGameObjectPoolManager::it().PushBlock(package, 0);
}

void DeliveryBox::Play(int level, std::string_view label) {
    _animator->SetRenderer(Type());
    // The label is built from level and name, so Play(0, "remove1") asks for
    // "FX1_DeliveryBoxBlock_lv0_remove1". Level 0 stands for the box that has no layer left.
    _animator->Animate(Text::Format("FX1_DeliveryBoxBlock_lv{0}_{1}", level, label));
}

// A level less

void DeliveryBox::GetAttacked(const RemovalRecord& /*source*/) {
    // A second hit during the wait replaces the first routine, which would otherwise end the
    // attack state and show the idle look in the middle of the new animation.
    _hitRoutine.Stop();
    _hitRoutine = StartRoutine(Co_GetAttacked());
}

Routine DeliveryBox::Co_GetAttacked() {
    SoundManager::Instance().PlaySFX("Object_Delivery_Hit");
    const int oldType = Type();
    // The type changes before the animation, so a further hit counts from the new level. The old
    // type is kept because the explosion is that of the level just lost.
    SetType(EBlockTypeUtil::GetNextTypeByAttack(oldType));
    SetGettingAttack(true);
    Play(EBlockTypeUtil::GetLayerCount(oldType), "explode1");
    co_await Seconds(oldType == EBlockType::DELIVERY_BOX_LV_2 ? 0.94 : 0.9);

    SetGettingAttack(false);
    Play(EBlockTypeUtil::GetLayerCount(Type()), "idle1");
    LayerManager::it().BlockLayer()->Effector()->DisplayWoodExplosion(Index(), oldType, Type());
}

// Opening

void DeliveryBox::Remove(const RemovalRecord& /*source*/) {
    // Stopping the hit routine also skips the line in it that ends the attack state, so that is
    // done here.
    SetGettingAttack(false);
    _hitRoutine.Stop();
    SoundManager::Instance().PlaySFX("Object_Delivery_Remove");
    const int packageType = GetPackageType();
    StartRoutine(packageType < 0 ? Co_OpenEmpty() : Co_OpenWithPackage(packageType));
    if (EveryoneTubeManager::it().IsPlaying()) EveryoneTubeManager::it().OnRemovedDeliveryBox(Index());
}

std::vector<int> DeliveryBox::Contents() const {
    const DeliveryBoxData* record = StageDataManager::it().stageData.missionObjectData.GetDeliveryBoxDataAt(Home());
    return record ? record->types : std::vector<int>();
}

int DeliveryBox::GetPackageType() const {
    const std::vector<int> types = Contents();
    return types.empty() ? -1 : RandomUtil::GetItemByRandom(types);
}

// The waits add up to 0.2 + 0.15 + 0.3 + 0.2 + 0.1 = 0.95 seconds, and the cell stays busy
// throughout. Each way out has to lift that mark again.
Routine DeliveryBox::Co_OpenWithPackage(int type) {
    BlockStableJudgeManager::it().SetAsBusy(Index(), true, EBlockBusyBy::EXPLODE_DELIVERY_BOX);
    Play(1, "explode1");
    co_await Seconds(0.2);

    _creatingBlock = CreatePackageBlock(*this, type);
    if (_creatingBlock) {
        LiftToEffectLayer(*_creatingBlock);
    } else {
        BlockStableJudgeManager::it().SetAsBusy(Index(), false, EBlockBusyBy::EXPLODE_DELIVERY_BOX);
        // Without a package the box still has to go, so it opens as an empty one, after the busy
        // mark is lifted.
        co_return co_await Co_OpenEmpty();
    }
    const Ref<Transform> package = _creatingBlock->transform;
    const Vector3 start = package->LocalPosition();
    package->SetLocalScale(0.5f);
    Tween::Jump(*package, start + Vector3(0, 15, 0), 5, 1, 0.2).Ease(EEase::OUT_SINE);
    Tween::Scale(*package, {1.4f, 1.4f, 1.4f}, 0.15);
    co_await Seconds(0.15);

    Tween::Scale(*package, {1.1f, 1.1f, 1.1f}, 0.15);
    co_await Seconds(0.3);

    Play(0, "remove1");
    co_await Seconds(0.2);

    Tween::MoveLocal(*package, start, 0.1).Ease(EEase::OUT_SINE);
    Tween::Scale(*package, {1, 1, 1}, 0.1).Ease(EEase::OUT_SINE);
    co_await Seconds(0.1);

    BlockStableJudgeManager::it().SetAsBusy(Index(), false, EBlockBusyBy::EXPLODE_DELIVERY_BOX);
    // The field is emptied before the package goes on the board. Otherwise the Clear of this box
    // would push a block that is in play into the pool.
    PlacePackageBlock(*std::exchange(_creatingBlock, nullptr), *this);
    InGameObjectPoolManager::it().PushBlock(this, 0.1f);
}

Routine DeliveryBox::Co_OpenEmpty() {
    LiftToEffectLayer(*this, CBlockLayerDepth::BOX);
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK + 0.4f, GameConfig::DELAY_SLIDING_BLOCK + 1.14f);
    Play(1, "explode2");
    co_await Seconds(0.37);
    Play(0, "remove1");
}
