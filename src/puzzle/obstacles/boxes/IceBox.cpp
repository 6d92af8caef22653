/*
 * Runs a box that can move about the board, so its stage record is found by cell only once and by
 * the box's id from then on. InitData claims the record and draws the frozen block, CloneData
 * hands both over to a copy, and Clear gives the record up. Hits lower the type at once and play
 * the break of the old level. The last hit puts the frozen block into the cell, or lets the cell
 * fill if there is none, and a fresh block keeps its cell busy for a moment.
 */
#include "puzzle/obstacles/boxes/IceBox.h"

#include <utility>

#include "core/lists/RandomUtil.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/boxes/PackageBlock.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

COMPONENT(IceBox);
static const bool loadsIceBoxes = StageSheets::Add("ice_boxes", EBlockType::ICE_BOX_LV_1, EBlockType::ICE_BOX_LV_3);

void IceBox::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _motions, _renderer, _blockRenderer);
}

// Its life and its record

void IceBox::ReInit(int index, int type) { InitData(index, type); }

void IceBox::InitData(int index, int type) {
    Block::InitData(index, type);
    _renderer->transform->SetLocalPosition({});
    _renderer->transform->SetLocalScale(1);
    // Has to come before ShowPackage, which takes the sprite and its visibility from
    // _childBlockType.
    _childBlockType = GetPackageType();
    ShowIdle();
    ShowPackage();
}

// The record of a box that has fallen out of this cell stays with that box.
int IceBox::GetPackageType() {
    StageData& stage = StageDataManager::it().stageData;
    IceBoxData* record = stage.missionObjectData.GetIceBoxDataAt(Index());
    // A record that already has an id belongs to another box, so a box that is made later in the
    // same cell comes out empty.
    if (!record || record->id != IceBoxData::NO_BOX) return -1;

    // The claim comes before the check for an empty list, so the record of an empty box is linked
    // to it as well.
    record->id = Id();
    if (record->types.empty()) return -1;
    // Only a list of exactly one RANDOM widens the draw to the stage's possible types. A list such
    // as {RANDOM, x} is drawn from as it stands.
    const bool isAnyColour = record->types == std::vector<int>{EBlockType::RANDOM};
    return RandomUtil::GetItemByRandom(isAnyColour ? stage.GetPossibleBlockTypes() : record->types);
}

void IceBox::MoveRecord(int fromId, int toId) {
    for (IceBoxData& record : StageDataManager::it().stageData.missionObjectData.iceBoxDatas)
        if (record.id == fromId) record.id = toId;
}

void IceBox::CloneData(Block& original) {
    const auto* box = dynamic_cast<IceBox*>(&original);
    if (!box) return;
    SetType(box->Type());
    // The frozen block is copied and not drawn again, so the copy holds what the original held.
    _childBlockType = box->_childBlockType;
    Block::CloneData(original);
    // This box's own record is let go first. In the other order the record just taken over would
    // carry this id too, and would be let go with it.
    MoveRecord(Id(), IceBoxData::NO_BOX);
    MoveRecord(box->Id(), Id());
    ShowIdle();
    ShowPackage();
}

void IceBox::Clear() {
    const bool wasInUse = Index() >= 0;  // ids begin anew with each try, so one in the pool may have another's
    Block::Clear();
    ReleaseChildBusy();
    if (wasInUse) MoveRecord(Id(), IceBoxData::NO_BOX);
}

// A level less

void IceBox::GetAttacked(const RemovalRecord& /*source*/) {
    const int oldType = Type();
    SoundManager::Instance().PlaySFX(oldType == EBlockType::ICE_BOX_LV_3 ? "Obj_Icebox3" : "Obj_Icebox2");
    SetType(EBlockTypeUtil::GetNextTypeByAttack(oldType));
    // The earlier routine would otherwise bring back the idle look while the new break still
    // plays.
    _hitRoutine.Stop();
    _hitRoutine = StartRoutine(Co_DisplayChangeLayerMotion(oldType));
    BlockSlidingManager::it().SlideBlock(this, -1, 0);
}

Routine IceBox::Co_DisplayChangeLayerMotion(int oldType) {
    ShowBreaking(oldType);
    co_await Seconds(oldType == EBlockType::ICE_BOX_LV_3 ? 1.5 : 1);
    ShowIdle();
}

// Breaking

void IceBox::Remove(const RemovalRecord& /*source*/) {
    SetGettingAttack(false);
    _hitRoutine.Stop();
    SoundManager::Instance().PlaySFX("Obj_Icebox1");
    _blockRenderer->SetVisible(false);
    ShowBreaking(Type());

    const Ref<Block> package = _childBlockType < 0 ? nullptr : CreatePackageBlock(*this, _childBlockType);
    // An empty box and a package that could not be made both go on below, where the box itself is
    // lifted away and its cell fills.
    if (package) return ReleasePackage(*package);
    LiftToEffectLayer(*this, CBlockLayerDepth::BOX);
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, 0.85f);
}

void IceBox::ReleasePackage(Block& package) {
    package.ShowPunchScaleAnimation(PACKAGE_SCALE, 1);
    PlacePackageBlock(package, *this);
    InGameObjectPoolManager::it().PushBlock(this, 1);
    // The mark lasts 0.2 seconds. If the box is cleared sooner, Clear lifts it instead.
    StartRoutine(Co_KeepChildBusy());
}

Routine IceBox::Co_KeepChildBusy() {
    // The cell is remembered because Clear lifts the mark after Block::Clear, when the box's own
    // index need no longer be this cell.
    _childBusyIndex = Index();
    BlockStableJudgeManager::it().SetAsBusy(_childBusyIndex, true, EBlockBusyBy::CREATE_ICE_BLOCK_CHILD);
    co_await Seconds(CHILD_BUSY_TIME);
    ReleaseChildBusy();
}

void IceBox::ReleaseChildBusy() {
    // Resetting the field makes the release happen once. The later call from Clear then finds -1
    // and leaves alone a mark that something else may have set on the cell.
    const int cell = std::exchange(_childBusyIndex, -1);
    if (cell >= 0) BlockStableJudgeManager::it().SetAsBusy(cell, false, EBlockBusyBy::UNDEFINED);
}

// Looks

void IceBox::ShowIdle() { Play(Type(), "idle1"); }

void IceBox::ShowPackage() {
    _blockRenderer->sprite = BlockPainter::GetSprite(_childBlockType);
    _blockRenderer->transform->SetLocalScale(PACKAGE_SCALE);
    // With -1 there is no block to show, so the renderer is hidden whatever sprite it was given.
    _blockRenderer->SetVisible(_childBlockType >= 0);
}

void IceBox::ShowBreaking(int type) {
    Play(type, "explode1");
    EffectPool::it().Play(EInGameEffect::ICE_BOX_BLOCK_EXPLOSION, *LayerManager::it().EffectLayer()->transform,
                          Coordinate::ToBlockPosition(Index()),
                          Text::Format("FX1_IceBoxBlock_particle_lv{0}_explode1", EBlockTypeUtil::GetLayerCount(type)));
}

void IceBox::Play(int type, std::string_view label) {
    // The sprite follows the present type and the motion the one passed in. After a hit on level 3
    // the box is drawn as its new level while "FX1_IceBoxBlock_lv3_explode1" plays.
    BlockPainter::Draw(_renderer, Type());
    _motions->Play(Text::Format("FX1_IceBoxBlock_lv{0}_{1}", EBlockTypeUtil::GetLayerCount(type), label));
}
