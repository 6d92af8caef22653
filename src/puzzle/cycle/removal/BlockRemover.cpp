/*
 * Takes single blocks off the board, either as a proper removal or quietly. RemoveBlock first
 * decides whether the hit counts, then passes on blocks that need more hits, and finally hands the
 * block to the goal panel, to a drone or to its own removal, in that order. The other ways skip
 * the hits: one clears a cell for a new block, the other drops a block that has lost its cell but
 * still credits its goals. The removing flag on the block is what keeps RemoveBlock and
 * ForceRemoveBlockByException from handling it twice.
 */
#include "puzzle/cycle/removal/BlockRemover.h"

#include "core/lists/RandomUtil.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"
#include "puzzle/obstacles/cheese/CheeseBallController.h"
#include "puzzle/obstacles/drones/DroneController.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTouchController.h"
#include "stage/records/InGameDataManager.h"

namespace BlockRemover {

namespace {

bool IsRemovableByOneShot(const Block& block, const BlockRemovalInfo* info) {
    // Some types go at once only under certain blasts. Without a record there is no blast to ask
    // about, so these then take a single hit.
    return EBlockTypeUtil::IsRemovalbleByOneShot(block.Type()) ||
           (EBlockTypeUtil::IsRemovedAtOnceByBlast(block.Type()) && info &&
            EBlockRemovalTypeUtil::IsRemovableCheeseBallMachineByOneShot(info->type));
}

// True when the block goes to the goal panel by itself.
bool CollectGoal(Block& block) {
    const int type = block.Type();
    if (!MissionManager::it().IsMissionItem(type)) return false;
    const Ref<InGameMissionUI> panel = LayerManager::it().InGameMissionUI();
    // Read before UpdateMission, which may change the count, so that the last item wanted can
    // still fly.
    const bool flies =
        EBlockTypeUtil::IsBlockFlyingToMissionUI(type) && panel && panel->GetMissionUIItemCount(type) > 0;
    // The mission is credited even if the block doesn't fly. The result false then only means that
    // the usual removal still has to follow.
    MissionManager::it().UpdateMission(type, 0);
    if (!flies) return false;
    block.FlyToMissionUI();
    block.SlideOnThis(BlockLayer::SLIDING_DELAY_TIME_TO_MISSION_BLOCK);
    return true;
}

// A hit may have been aimed at what locked the cell, and come too late.
bool TakesHit(int type, const BlockRemovalInfo& hit) {
    // The order matters: blocks that leave by themselves refuse every hit, then a special blast is
    // judged by its own rule before the narrower types are looked at. Any other hit is accepted
    // unless it is REMOVE_ONLY_AT.
    if (EBlockTypeUtil::LeavesByItself(type)) return false;
    if (hit.IsSpecialMatch()) return EBlockTypeUtil::IsRemovableBySpecialBlock(type);
    if (hit.type == EBlockRemovalType::CROSS_BLOCK_ATTACK) return EBlockTypeUtil::IsAttackableByCrossBlock(type);
    return hit.type != EBlockRemovalType::REMOVE_ONLY_AT || EBlockTypeUtil::IsRemovableByAxItem(type);
}

bool IsTakenByDrone(Block& block) {
    DroneController* drones = InGameController::Instance().Facility()->Drone();
    return drones && drones->Update(block);
}

void DisplayRemoval(int index, int type, const RemovalRecord& info) {
    BlockEffector& effector = *LayerManager::it().BlockLayer()->Effector();
    const int animation = BlockRemovalManager::it().GetRemovalAnimationType(info, index);
    effector.DisplayBlockRemovalEffect(index, type, EBlockAnimationTypeUtil::GetExplosionDirection(animation));
    if (EBlockTypeUtil::IsSpecialBlock(type)) effector.DisplaySpecialBlockRemovalEffect(index, type);
}

}  // namespace

void RemoveBlock(Ref<Block> block, const RemovalRecord& info) {
    const InGameFlowController& flow = *InGameController::Instance().Flow();
    if (!block || block->IsRemoving() || flow.CurrentStatus() == EInGameFlowState::FAIL) return;
    // Special blocks skip this test, and a removal without a record counts as a hit on anything.
    if (info && !block->IsSpecialBlock() && !TakesHit(block->Type(), *info)) return;
    // Blocks with more than one level lose their hit here and aren't marked as removing, so the
    // next hit can reach them.
    if (!IsRemovableByOneShot(*block, info.get())) return block->GetAttacked(info);
    // Kept aside because the effects are shown after Remove, when the block may no longer tell
    // them.
    const int index = block->Index(), type = block->Type();
    if (EBlockTypeUtil::IsCandyBlock(type) && block->IsGettingAttack()) return;
    if (block->IsSpecialBlock() && flow.IsLastpang())
        LayerManager::it().EffectLayer()->DisplayLastPangGetCoinAnimation(index);

    // Set before goals and drones are told, so that a call coming back to this block from there
    // stops at the first check.
    block->SetRemoving(true);
    InGameDataManager::it().AddRemovedBlockType(type, info ? int(info->type) : -1);
    // A drone is asked only when the block doesn't fly to the panel. Whoever takes the block also
    // ends its removal, so neither Remove nor the effects follow.
    if (CollectGoal(*block) || IsTakenByDrone(*block)) return;
    block->Remove(info);
    DisplayRemoval(index, type, info);
}

void RemoveBlockAtWithoutAnimation(int index, std::function<void()> onRemoved) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const Ref<Block> block = blocks.GetBlockAtOrMovingTo(index);
    // Holds its own reference to the block, as it may run from StopSliding. It uses the cell it is
    // given, which for a sliding block need not be the index asked for.
    const auto remove = [block, onRemoved](int cell) {
        if (block) {
            LayerManager::it().BlockLayer()->SetNullAt(cell, block, false);
            InGameObjectPoolManager::it().PushBlock(block, 0);
        }
        if (onRemoved) onRemoved();
    };
    // An empty cell still reports back, so callers can rely on onRemoved to go on. It is also
    // called for a tram, although that one stays.
    if (!block) return remove(index);
    if (block->Type() == EBlockType::TRAM) return onRemoved ? onRemoved() : void();  // its train needs it
    if (block->Type() == EBlockType::SPECIAL_CLEANER) InGameController::Instance().Touch()->ClearCleanerData();
    block->OnOverwrittenByOtherBlockCreation();
    if (block->IsSliding()) block->StopSliding(remove);
    else remove(index);
}

// A bush counts for itself. Its bunny is caught only if there is one.
static int GoalWithoutHits(int type) {
    // Levels are numbered upwards without gaps: type 12 with three layers gives 12 - 3 + 1 = 10,
    // the level that would be hit last.
    const int lastLevel = type - EBlockTypeUtil::GetLayerCount(type) + 1;
    const bool hasOtherGoal = EBlockTypeUtil::IsBlockHavingLayer(type) && !EBlockTypeUtil::IsBushBlock(type);
    return MissionManager::it().IsMissionItem(lastLevel) || !hasOtherGoal ? lastLevel
                                                                          : EBlockTypeUtil::ConvertMissionId(type);
}

static void CollectTypeWithoutHits(int type) {
    const int goal = GoalWithoutHits(type);
    if (!MissionManager::it().IsMissionItem(goal)) return;
    const bool isTub = type == EBlockType::CHEESE_BALL_MACHINE_LV_1 || type == EBlockType::CHEESE_BALL_MACHINE_LV_2;
    // A tub counts once for each ball that DrawCount yields, other types once.
    for (int count = isTub ? CheeseBallController::DrawCount() : 1; count > 0; --count)
        MissionManager::it().UpdateMissionWithoutFlight(goal);
    if (EBlockTypeUtil::IsLazyMissionType(goal)) MissionManager::it().UpdateLazyMissionData(goal);
}

void CollectWithoutHits(const Block& block) {
    BushBunnyController* bunnies = MissionBlockManager::it().BushBunnyController();
    if (bunnies && EBlockTypeUtil::IsBushBlock(block.Type())) bunnies->CatchBunny(block.Index());
    CollectTypeWithoutHits(block.Type());
    const std::vector<int> contents = block.Contents();
    if (contents.empty()) return;
    // One of the possible contents is drawn and counted as if it had come out.
    const int type = RandomUtil::GetItemByRandom(contents);
    if (!EBlockTypeUtil::IsNormalBlock(type)) CollectTypeWithoutHits(type);  // colours fall anew
}

void ForceRemoveBlockByException(Ref<Block> block) {
    if (!block || block->IsRemoving()) return;
    // Set before the goals are counted, so that a second call can't count them again.
    block->SetRemoving(true);
    CollectWithoutHits(*block);
    // A block that a drone has taken must not go back to the pool.
    if (!IsTakenByDrone(*block)) InGameObjectPoolManager::it().PushBlock(block, 0);
}

}  // namespace BlockRemover
