/*
 * Replaces the block at a match's source with a special one, or puts a special block straight on a
 * given cell. CreateSpecialBlock first settles what the old block still owes, its pretzel check
 * and its goal, then frees the cell and hands over to CreateSpecialBlockAt, which takes a block
 * from the pool, places it and animates it. There the new block either goes straight into removal,
 * during the bonus phase, or is shown with a record and, for some types, a sound and an event
 * effect. Init decides for the stage which types get that effect.
 */
#include "puzzle/cycle/special/SpecialBlockCreator.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "events/EventHelper.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/goals/MissionItem.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/events/InGameEventManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"

void SpecialBlockCreator::Init() {
    using namespace EBlockType;
    // Emptied before the early return, so that a tester or a tube run has no such types and
    // nothing is left over from an earlier stage.
    _collectEffectRequiredList.clear();
    if (GameConfig::IsTester() || EveryoneTubeManager::it().IsPlaying()) return;
    if (!EventHelper::RoundsOf(PermanentEventExtension::TACO_RACING, true).empty())
        _collectEffectRequiredList = {SPECIAL_MATCH_4_V, SPECIAL_MATCH_4_H, SPECIAL_TACO_V, SPECIAL_TACO_H};
    // Halloween is asked first, so only its type joins if both events run. It comes on top of the
    // four types above, if those were set.
    if (InGameEventManager::it().IsHalloweenEventRunning())
        _collectEffectRequiredList.push_back(SPECIAL_DOUBLE_BOMB_LV_2);
    else if (InGameEventManager::it().IsChristmasEventRunning())
        _collectEffectRequiredList.push_back(SPECIAL_POINT_ATTACKER);
}

// This one doesn't fly to its goal. It counts just before the first of its match lands there.
static float SecondsUntilCounted(int type) {
    return Block::JUMP_ANIMATION_TIME + EBlockTypeUtil::GetDelayMissionUpdateTime(type, 0) - MissionItem::LANDING_GAP;
}

// The match's source block turns into the new one, when it has come to a stop.
void SpecialBlockCreator::CreateSpecialBlock(const RemovalRecord& info) {
    // The source may still be sliding, so a block on its way to the cell counts as well as one
    // that stands there. With neither, no special block is made.
    const Ref<Block> oldBlock = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(info->srcIndex);
    if (!oldBlock) return;
    LayerManager::it().ObstacleLayer()->CheckPretzel(oldBlock);
    const int oldType = oldBlock->Type();
    if (MissionManager::it().IsMissionItemType(oldType))
        MissionManager::it().UpdateMission(oldType, SecondsUntilCounted(oldType));

    const int newType = EBlockRemovalTypeUtil::GetSpecialBlockType(*info);
    // The cell to empty is handed in, while the new block goes to the source index. The block,
    // type and index are captured by value, so the callback doesn't depend on the locals of this
    // call or on the record.
    const auto replace = [this, oldBlock, newType, index = info->srcIndex](int cell) {
        // The old block leaves its cell before the new one is set. The other way round, the new
        // block would be wiped out whenever both use the same cell.
        LayerManager::it().BlockLayer()->SetNullAt(cell, oldBlock, false);
        InGameObjectPoolManager::it().PushBlock(oldBlock, 0);
        CreateSpecialBlockAt(index, newType,
                             [index](Ref<Block> made) { InGameTutoManager::it().OnSpecialBlockMade(index, made); });
    };
    if (oldBlock->IsSliding()) oldBlock->StopSliding(replace);
    else replace(oldBlock->Index());

    InGameDataManager::it().AddRemovedBlockType(oldType);
    // The effect covers the source as well as the listed cells: source 12 with 13 and 14 gives 12,
    // 13, 14.
    std::vector<int> cells{info->srcIndex};
    cells.insert(cells.end(), info->indice.begin(), info->indice.end());
    if (const auto effector = LayerManager::it().BoardLayer()->Effector()) effector->DisplayTileEdgeEffect(cells, 0);
}

// The bonus phase fires special blocks; new ones then go off at once.
static bool IsFiringSpecialBlocks() {
    // The sub-states count only while the flow is in its last phase.
    const InGameFlowController& flow = *InGameController::Instance().Flow();
    return flow.IsLastpang() && (flow.CurrentSubStatus() == EInGameFlowState::SUB_LASTPANG_REMOVE_SPECIAL_BLOCK ||
                                 flow.CurrentSubStatus() == EInGameFlowState::SUB_LASTPANG_SLIDING_STEP);
}

void SpecialBlockCreator::CreateSpecialBlockAt(int index, int type, std::function<void(Ref<Block>)> onCreated) {
    // A wrong index or type is logged and dropped. The callback isn't called then, nor when the
    // pool gives no block.
    if (!IndexUtil::IsCell(index) || type < 0) {
        Log::Warning("BlockLayer::CreateSpecialBlockAt() - inIndex or inType is wrong");
        return;
    }
    const Ref<Block> block = InGameObjectPoolManager::it().GetBlockAt(index, type);
    if (!block) return;
    const Vector2 position = block->transform->LocalPosition();
    // Only the depth changes; x and y stay as they came from the pool. A cleaner gets -130 and the
    // others 0.
    block->transform->SetLocalPosition({position, type == EBlockType::SPECIAL_CLEANER ? float(CLEANER_POS_Z) : 0});
    LayerManager::it().BlockLayer()->SetBlockAt(index, block);
    block->Animate(EBlockAnimationType::CREATE);
    block->SetCreatingSpecial(false);

    // A block that is already being removed at this point is neither fired nor shown, but the
    // callback below still hears of it.
    if (!block->IsRemoving()) {
        if (IsFiringSpecialBlocks())
            BlockRemovalManager::it().RemoveMatchedBlockInfo(
                BlockRemovalManager::it().GetSpecialBlockRemovalInfo(block));
        else ShowCreatedBlock(*block);
    }
    if (onCreated) onCreated(block);
}

// A type without a creation sound gives null, and ShowCreatedBlock then plays nothing.
static const char* GetCreationSound(int type) {
    switch (type) {
        case EBlockType::SPECIAL_MATCH_4_V:
        case EBlockType::SPECIAL_MATCH_4_H:
        case EBlockType::SPECIAL_TACO_V:
        case EBlockType::SPECIAL_TACO_H: return "SpecialBlock4_Create";
        case EBlockType::SPECIAL_MATCH_LT: return "SpecialBlock5_Create";
        case EBlockType::SPECIAL_RAINBOW: return "SpecialBlock6_Create";
        case EBlockType::SPECIAL_CROSS: return "SpecialBlock2by2_Create";
        default: return nullptr;
    }
}

void SpecialBlockCreator::ShowCreatedBlock(Block& block) {
    // Read before the slide starts, so that the effect below belongs to the cell where the block
    // was made, even if it moves on.
    const int index = block.Index(), type = block.Type();
    BlockSlidingManager::it().SlideBlock(&block, -1, 0);
    if (const char* sound = GetCreationSound(type)) SoundManager::Instance().PlaySFX(sound);
    InGameDataManager::it().AddCreatedSpecialBlockType(type, 1);
    if (std::ranges::find(_collectEffectRequiredList, type) != _collectEffectRequiredList.end())
        LayerManager::it().EffectLayer()->DisplayEventCollectFX(index);
}
