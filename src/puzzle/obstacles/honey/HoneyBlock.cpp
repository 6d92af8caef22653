/*
 * A hit that leaves honey behind goes through GetAttacked, which lowers the level and lets the
 * animation follow. The last one goes through Remove, which bursts the block and starts
 * Co_CreateHoneyBee. That routine sorts the cells around the honey by what a bee can do there,
 * picks up to two of them and sends a bee to each. All its bees hold the same target list, in
 * which the cells already taken are marked.
 */
#include "puzzle/obstacles/honey/HoneyBlock.h"

#include <algorithm>

#include "core/lists/RandomUtil.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/drones/DroneController.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"

COMPONENT(HoneyBlock);
static const bool loadsHoney = StageSheets::Add("honey", EBlockType::HONEY_LV_1, EBlockType::HONEY_BEE);

void HoneyBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _motions, _renderer);
}

void HoneyBlock::ReInit(int index, int type) { InitData(index, type); }

void HoneyBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    // A reused block starts centred and at full size, whatever its last use left behind.
    _renderer->transform->SetLocalPosition({});
    _renderer->transform->SetLocalScale(1);
    Play(type, "idle1");
}

// The picture follows the block's current type, the clip the type passed in. During a hit they
// differ: honey going from level 3 to 2 already shows the level 2 picture while the lv3 explode1
// clip plays.
void HoneyBlock::Play(int type, std::string_view label) {
    BlockPainter::Draw(_renderer, Type());
    _motions->Play(Text::Format("FX1_HoneyBlock_lv{0}_{1}", EBlockTypeUtil::GetLayerCount(type), label));
}

// Hits

void HoneyBlock::GetAttacked(const RemovalRecord& /*source*/) {
    // A new hit cuts off the wait of the one before. The level drops ahead of that wait, so only
    // the older hit's idle clip and wood splinters are lost.
    _hitRoutine.Stop();
    _hitRoutine = StartRoutine(Co_GetAttacked());
}

Routine HoneyBlock::Co_GetAttacked() {
    const int oldType = Type();
    const bool wasFull = oldType == EBlockType::HONEY_LV_3;
    SetType(EBlockTypeUtil::GetNextTypeByAttack(oldType));
    Play(oldType, "explode1");
    SoundManager::Instance().PlaySFX(wasFull ? "HoneyBee_1" : "HoneyBee_1_2");
    co_await Seconds(wasFull ? 0.74 : 0.7);

    Play(Type(), "idle1");
    LayerManager::it().BlockLayer()->Effector()->DisplayWoodExplosion(Index(), oldType, Type());
}

void HoneyBlock::Remove(const RemovalRecord& /*source*/) {
    _hitRoutine.Stop();
    LiftToEffectLayer(*this, CBlockLayerDepth::BOX);
    Play(Type(), "explode1");
    SoundManager::Instance().PlaySFX("HoneyBee_2");
    StartRoutine(Co_CreateHoneyBee());
    // The block goes back a full second after the blocks above may slide. Co_CreateHoneyBee runs
    // on this block and needs about 0.2 seconds of that, 0.1 after each of two bees.
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, GameConfig::DELAY_SLIDING_BLOCK + 1);
}

// The bees

Routine HoneyBlock::Co_CreateHoneyBee() {
    if (InGameController::Instance().Flow()->IsLastpang()) co_return;

    const auto targets = std::make_shared<HoneyBeeBlock::Targets>();
    const std::vector<int> cells = GetAttackTargetIndice(*targets);
    for (const int cell : cells) {
        const auto bee = Cast<HoneyBeeBlock>(InGameObjectPoolManager::it().GetBlockAt(Index(), EBlockType::HONEY_BEE));
        LiftToEffectLayer(*bee, CBlockLayerDepth::BOX);
        // The search can't fail, since each chosen cell was also put in the list. The mark is set
        // before the bee starts, so whoever reads the list from then on sees the cell as taken.
        std::ranges::find(*targets, cell, &HoneyBeeBlock::Target::index)->isBeingTargeted = true;
        bee->Attack(Index(), cell, targets, [bee] { InGameObjectPoolManager::it().PushBlock(bee, 0.2f); });
        co_await Seconds(SECONDS_BETWEEN_BEES);
    }
}

// Cells with an IMMUNE block enter the shared list but are never chosen here. With one BLOCK cell
// and three EMPTY ones, the first bee gets the block and the second a random empty cell; with
// neither kind, no bee comes out.
std::vector<int> HoneyBlock::GetAttackTargetIndice(HoneyBeeBlock::Targets& targets) const {
    std::vector<int> blocks, empties;
    for (const int cell : IndexUtil::GetAdjacentIndice(Index())) {
        const EPriority priority = GetTargetPriority(cell);
        if (priority == EPriority::BLOCK) blocks.push_back(cell);
        if (priority == EPriority::EMPTY) empties.push_back(cell);
        if (priority != EPriority::NEVER) targets.push_back({cell, false});
    }

    std::vector<int> chosen;
    while (chosen.size() < HONEY_BEE_BLOCK_COUNT && !(blocks.empty() && empties.empty()))
        chosen.push_back(RandomUtil::RemoveOneItemByRandom(blocks.empty() ? empties : blocks));
    return chosen;
}

HoneyBlock::EPriority HoneyBlock::GetTargetPriority(int cell) {
    const LayerManager& layers = LayerManager::it();
    const DroneController* drones = InGameController::Instance().Facility()->Drone();
    if (!layers.BoardLayer()->IsBlockPlaceablePosition(cell) || layers.ObstacleLayer()->HasTramTunnelAt(cell) ||
        (drones && drones->IsFlyingDroneTarget(cell)))
        return EPriority::NEVER;

    // A block still on its way to the cell counts as being there. Immunity is asked first, so an
    // immune block stays IMMUNE even while it is removed, whereas another block in removal makes
    // the cell EMPTY.
    const Ref<Block> block = layers.BlockLayer()->GetBlockAtOrMovingTo(cell);
    if (block && !EBlockTypeUtil::IsAttackableByHoneyBeeBlock(block->Type())) return EPriority::IMMUNE;
    return block && !block->IsRemoving() ? EPriority::BLOCK : EPriority::EMPTY;
}
