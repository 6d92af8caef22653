#include "puzzle/cycle/BlockRemovalManager.h"

#include <algorithm>
#include <string>
#include <utility>

#include "core/listeners/ObserverManager.h"
#include "core/routines/DelayedCall.h"
#include "engine/Time.h"
#include "engine/values/Random.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/EmptyChildBlock.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/ComboMatchManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "puzzle/cycle/removal/AroundBlockRemover.h"
#include "puzzle/cycle/removal/BlockMerger.h"
#include "puzzle/cycle/removal/BlockRemovalAnimationHelper.h"
#include "puzzle/cycle/removal/BlockRemovalHelper.h"
#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"
#include "puzzle/cycle/removal/RainbowRemover.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/babies/BabyBlockManager.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/cleaner/CleanerRemovalInfo.h"
#include "puzzle/obstacles/paint/PaintTileController.h"
#include "puzzle/obstacles/remotecontrol/RCReceiverBlock.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/tutorials/InGameTutoManager.h"

static BlockLayer& Blocks() { return *LayerManager::it().BlockLayer(); }
static BoardLayer& Board() { return *LayerManager::it().BoardLayer(); }
static ObstacleLayer& Obstacles() { return *LayerManager::it().ObstacleLayer(); }

static bool Has(const std::vector<int>& cells, int cell) { return std::ranges::find(cells, cell) != cells.end(); }

// A move

// The cells that a rainbow leaves to the match beside it, and those where nothing is left, drop out of its links.
static void CheckRainbowMatchIndice(BlockRemovalInfo& rainbow, const std::vector<int>& matched) {
    for (const int cell : std::vector(rainbow.indice)) {
        const Ref<Block> block = Blocks().GetBlockAtOrMovingTo(cell);
        if (!block || block->IsRemoving() || Has(matched, cell)) rainbow.RemoveDataInRainbowMatch(cell);
    }
}

// The shared cells go with the blast, which hits nobody beside them. The obstacles there still feel the match.
static void RemoveDuplicateMatchedBlock(const BlockRemovalInfo& blast, BlockRemovalInfo& match) {
    std::vector<int> shared;
    std::ranges::copy_if(match.indice, std::back_inserter(shared), [&](int cell) { return Has(blast.indice, cell); });
    if (shared.empty()) return;
    std::erase_if(match.indice, [&](int cell) { return Has(shared, cell); });
    AroundBlockRemover::RemoveAroundBlocks(
        BlockRemovalInfoMaker::CreateRemovalInfo(EBlockRemovalType::NOT_DEFINED, shared));
}

// One move can set off a special block and make a match as well.
static void ShareCells(BlockRemovalInfo& blast, BlockRemovalInfo& match) {
    if (match.IsCreatingSpecialBlock()) std::erase(blast.indice, match.srcIndex);  // the new special block survives
    if (blast.IsRainbowBlock()) CheckRainbowMatchIndice(blast, match.indice);
    if (match.type == EBlockRemovalType::NORMAL_3) RemoveDuplicateMatchedBlock(blast, match);
}

void BlockRemovalManager::RemoveMatchedBlockInfos(const std::vector<RemovalRecord>& infos) {
    if (infos.size() == 2) {
        BlockRemovalInfo &first = *infos[0], &second = *infos[1];
        if (first.IsSpecialMatch() && second.IsNormalMatch()) ShareCells(first, second);
        else if (second.IsSpecialMatch() && first.IsNormalMatch()) ShareCells(second, first);
    }
    for (const RemovalRecord& info : infos) RemoveMatchedBlockInfo(info);
}

// Carrying out one removal

static void ShakeAroundBlocks(const BlockRemovalInfo& info) {
    static constexpr float SECONDS_PER_RING = 0.2f;
    std::vector<BlockTensionInfo> shaken = BlockRemovalAnimationHelper::GetTensionRange(info);
    if (shaken.empty()) return;
    const float delay = float(shaken.front().distance) * SECONDS_PER_RING;
    DelayedCall::Instance().Call(delay, [shaken = std::move(shaken)] {
        for (const BlockTensionInfo& tension : shaken)
            if (const Ref<Block> block = Blocks().GetBlockAtOrMovingTo(tension.index);
                block && EBlockTypeUtil::IsTensionable(block->Type()))
                block->Animate(tension.animationType);
    });
}

// A baby that is home leaves the board and says something.
static void RemoveTriggerBlock(const BlockRemovalInfo& info) {
    const Ref<Block> baby = Blocks().GetBlockAt(info.srcIndex);
    if (!baby || baby->IsRemoving()) return;
    const int type = baby->Type();
    Blocks().RemoveBlockAt(info.srcIndex, nullptr);
    BabyBlockManager::it().UpdateBabyBlockCount(type);

    static constexpr const char* PIBBO[] = {"Char_Pibbobaby_Amazing", "Char_Pibbobaby_Whoa", "Char_Pibbobaby_Yeah"};
    static constexpr const char* TOBBLE[] = {"Char_Tobblebaby_WeLoveIt", "Char_Tobblebaby_Wow2"};
    if (type == EBlockType::BABY_BLOCK_PIBBO)
        SoundManager::Instance().PlaySFX(PIBBO[Random::Int(0, int(std::size(PIBBO)))]);
    if (type == EBlockType::BABY_BLOCK_TOBBLE)
        SoundManager::Instance().PlaySFX(TOBBLE[Random::Int(0, int(std::size(TOBBLE)))]);
}

void BlockRemovalManager::RemoveMatchedBlockInfo(const RemovalRecord& info) {
    if (!info) return;
    // On a failed stage no block goes, so special blocks would set each other off for ever.
    if (info->IsSpecialMatch() && InGameController::Instance().Flow()->CurrentStatus() == EInGameFlowState::FAIL)
        return;
    GravityManager::it().Sort(info->indice);
    std::erase_if(info->indice, [](int cell) { return BlockSwapManager::it().IsSwappingBlock(cell); });
    if (!info->IsRainbowBlock()) Board().RemoveTiles(*info);
    AroundBlockRemover::RemoveAroundBlocks(info);
    ++_matchComboCount;

    if (info->IsSpecialMatch()) {
        ShakeAroundBlocks(*info);
        return info->IsRainbowBlock() ? RainbowRemover::RemoveBlocks(info) : RemoveSpecialMatchBlocks(info);
    }
    const bool isGoal = MissionManager::it().IsMissionBlockRemovalInfo(*info);
    if (isGoal && info->type == EBlockRemovalType::REMOVE_BABY_BLOCK) return RemoveTriggerBlock(*info);
    if (!info->IsCreatingSpecialBlock()) {
        RemoveBlocksAtOrMovingTo(info->indice, info);
    } else if (isGoal) {  // they fly to the goal panel, and don't merge
        RemoveBlocksAtOrMovingTo(info->indice, info);
        Blocks().CreateSpecialBlock(info);
    } else {
        BlockMerger::MergeBlocks(info);
    }
    PlayNormalBlockRemovalSound();
}

// Matches of one frame are a run up the scale; all together they would be a bang.
void BlockRemovalManager::PlayNormalBlockRemovalSound() {
    static constexpr int HIGHEST_SOUND = 10;
    static constexpr unsigned MILLISECONDS_A_NOTE = 33;
    _matchComboCount = std::min(_matchComboCount, HIGHEST_SOUND);
    const bool begins = std::exchange(_frameOfRun, Time::frame) != Time::frame || _matchComboCount < _firstOfRun;
    if (begins) _firstOfRun = _matchComboCount;
    SoundManager::Instance().PlaySFX("Block_Match" + std::to_string(_matchComboCount),
                                     unsigned(_matchComboCount - _firstOfRun) * MILLISECONDS_A_NOTE);
}

// Blasts

static void DisplayTileEdgeEffect(const BlockRemovalInfo& info) {
    using enum EBlockRemovalType;
    const Ref<BoardEffector> effector = Board().Effector();
    if (!effector) return;
    if (info.type == SPECIAL_QUILLON) effector->DisplayTileEdgeEffect(info.indice, 0);
    if (info.type == SPECIAL_TACO_V || info.type == SPECIAL_TACO_H) effector->DisplayTileEdgeEffect(info.indice, 1);
}

void BlockRemovalManager::RemoveSpecialMatchBlocks(const RemovalRecord& info) {
    DisplayTileEdgeEffect(*info);
    CleanerEnergyManager::it().CreateGaugeEnergy(*info);
    const int comboMatchId = ComboMatchManager::it().Process(*info);
    for (const int cell : info->indice)
        DelayedCall::Instance().Call(info->GetDelayTimeAt(cell), [this, cell, info, comboMatchId] {
            RemoveBlockDelayed(cell, info, comboMatchId);
        });
}

// True for a special block that can join a combo, and for other blocks on their way to the cell.
static bool IsRemovableBlockNow(int cell) {
    if (BlockSwapManager::it().IsSwappingBlock(cell)) return false;
    const Ref<Block> block = Blocks().GetBlockAt(cell);
    if (!block || !block->IsSpecialBlock()) return BlockSlidingManager::it().HasBlockMovingTo(cell);
    return block->Index() >= 0 && !block->IsRemoving() && !Obstacles().HasLockingBlockObstacleAt(cell);
}

// Other special blocks are set off. The one that blasts goes quietly.
void BlockRemovalManager::RemoveBlockDelayed(int index, const RemovalRecord& info, int comboMatchId) {
    if (const Ref<BoardEffector> effector = Board().Effector()) effector->DisplayTileExplosionEffect(index);
    const bool setsOff = index != info->srcIndex || info->type == EBlockRemovalType::CHAMS_TOBBLE ||
                         info->type == EBlockRemovalType::SPECIAL_CLEANER_BOMB;
    if (setsOff && IsRemovableBlockNow(index) && !InGameController::Instance().Flow()->IsLastpang())
        if (const Ref<Block> block = Blocks().GetBlockAtOrMovingTo(index); block && block->IsSpecialBlock())
            ComboMatchManager::it().AddBlock(comboMatchId, block);
    RemoveBlockAtOrMovingTo(index, info, setsOff);
}

// A cell

void BlockRemovalManager::RemoveBlocksAtOrMovingTo(const std::vector<int>& indice, const RemovalRecord& info) {
    for (const int cell : indice) RemoveBlockAtOrMovingTo(cell, info, true);
}

bool BlockRemovalManager::RemoveBlockAtOrMovingTo(int index, const RemovalRecord& info, bool setsOff) {
    if (BlockSwapManager::it().IsSwappingBlock(index)) return false;
    if (EBoardTileTypeUtil::IsTramIntersectionTile(Board().GetTypeAt(index))) return false;
    if (Obstacles().HasBubbleWrapAt(index)) {
        Obstacles().AttackBubbleWrapAt(index);
        return false;
    }
    if (Obstacles().HasZarUzuziDhieldAt(index)) {
        Obstacles().AttackZarUzuziDhieldAt(index);
        return false;
    }

    const Ref<Block> standing = Blocks().GetBlockAt(index);
    const Ref<Block> block = standing ? standing : BlockSlidingManager::it().GetBlockMovingTo(index);
    if (!block) {
        if (!Obstacles().CheckPretzel(index)) OnBlockRemoved(index);
        return false;
    }
    // The blocks of boosters only go off by themselves.
    if (info && info->srcIndex != index && EBlockTypeUtil::IsSpecialItemBlock(block->Type())) return false;
    if (standing) return RemoveBlock(block, info, setsOff);
    if (!EBlockTypeUtil::IsBabyBlock(block->Type()))
        block->StopSliding([this, block, info, setsOff](int) { RemoveBlock(block, info, setsOff); });
    return true;
}

bool BlockRemovalManager::RemoveBlock(Ref<Block> block, const RemovalRecord& info, bool setsOff) {
    if (EBlockTypeUtil::IsBabyBlock(block->Type())) {
        Obstacles().CheckPretzel(block);
        return false;
    }
    if (!block->IsRemovableNow(info)) return false;
    if (block->IsSpecialBlock() && setsOff) {
        if (block->Index() < 0 || block->IsRemoving() || Obstacles().CheckPretzel(block) ||
            block->Type() == EBlockType::SPECIAL_RAINBOW)
            return false;
        RemoveAt(block->Index(), EBlockRemovalType::REMOVED_BY_SPECIAL_BLOCK);
        return true;
    }
    if (Obstacles().CheckPretzel(block)) {
        block->Animate(EBlockAnimationType::IDLE);
        return false;
    }
    Blocks().RemoveBlockAt(block->Index(), info);
    return true;
}

void BlockRemovalManager::OnBlockRemoved(int index) {
    if (!BlockStableJudgeManager::it().IsStableAt(index) || BlockSlidingManager::it().IsAllStopped()) return;
    BlockSlidingManager::it().SlideBlockTo(index, 0);
    BlockStableJudgeManager::it().Look();
}

// Other causes

void BlockRemovalManager::RemoveAt(int index, EBlockRemovalType type, bool hasPaint) {
    if (!IndexUtil::IsCell(index)) return;
    const Ref<Block> block = Blocks().GetBlockAtOrMovingTo(index);
    if (block && block->IsSpecialBlock()) {
        if (block->Type() == EBlockType::SPECIAL_CLEANER) {
            if (type == EBlockRemovalType::REMOVED_BY_SPECIAL_BLOCK) return;
            if (type == EBlockRemovalType::TRAM_ATTACK)
                InGameController::Instance().Touch()->ClearDraggingCleaner(*block);
        }
        return RemoveMatchedBlockInfo(CreateSpecialRemovalInfo(index, -1));
    }
    const RemovalRecord info = BlockRemovalInfoMaker::CreateRemovalInfo(type, index);
    info->hasPaint = hasPaint;
    RemoveMatchedBlockInfo(info);
}

bool BlockRemovalManager::IsRemovableBlockByTouch(int index) const {
    const Ref<Block> block = Blocks().GetBlockAt(index);
    return block && block->Type() != EBlockType::SPECIAL_RAINBOW && block->Type() != EBlockType::SPECIAL_QUILLON &&
           !block->IsCreatingSpecial() && !BlockSwapManager::it().IsSwappingBlock(index) &&
           !Obstacles().HasLockingBlockObstacleAt(index);
}

void BlockRemovalManager::RemoveSpecialBlockByTouch(int index) {
    InGameTouchController& touch = *InGameController::Instance().Touch();
    if (!IsRemovableBlockByTouch(index)) return touch.ClearTouch();
    InGameTutoManager& tutorial = InGameTutoManager::it();
    const bool isAwaited =
        tutorial.IsWatingFor(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED) && tutorial.SceneTransionable();
    if (tutorial.IsPlaying() && !isAwaited) return;
    const RemovalRecord info = CreateSpecialRemovalInfo(index, -1);
    if (!info) return touch.ClearTouch();

    if (touch.TouchBlockRequiredNextTurn()) touch.SetIsTouchable(false);
    SetMatchComboCount(0);
    // First, as after a swap: some note the turn of a hit.
    InGameController::Instance().TurnCounter()->UpdateTurn(true);
    RemoveMatchedBlockInfo(info);
    InGameController::Instance().Flow()->OnBlockMatched({info});
    tutorial.SetStatus(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED);
    LayerManager::it().EffectLayer()->StopHint();
}

// The robot cleaner

static bool CheckPaintDrawableByMovingCleaner(int cell) {
    if (!Board().HasPaintAt(cell) || Obstacles().HasLockingBlockObstacleAt(cell)) return false;
    const int type = Blocks().GetBlockTypeAtOrMovingTo(cell);
    return type <= 0 || EBlockTypeUtil::SpreadsPaint(type);
}

static bool IsRemovableByRobotCleaner(const Ref<Block>& block) {
    if (!block || block->Type() != EBlockType::EMPTY_BLOCK)
        return block && EBlockTypeUtil::IsRemovableByRobotCleaner(block->Type());
    const Ref<EmptyChildBlock> child = Cast<EmptyChildBlock>(block);
    return child && IsRemovableByRobotCleaner(Blocks().GetBlockAt(child->ParentIndex()));
}

void BlockRemovalManager::RemoveByCleaner(int index, Ref<Block> cleaner,
                                          const std::shared_ptr<CleanerRemovalInfo>& way) {
    if (!way->hasPaint) way->hasPaint = CheckPaintDrawableByMovingCleaner(index);
    const Ref<Block> block = Blocks().GetBlockAtOrMovingTo(index);
    if (!block || block->IsRemoving()) {
        if (!block) Obstacles().CheckPretzel(index);
        if (PaintTileController* paint = Board().PaintController(); paint && way->hasPaint) paint->Attack(index);
        return;
    }

    const bool isLocked = Obstacles().HasLockingBlockObstacleAt(index);
    if (IsRemovableByRobotCleaner(block)) {
        const RemovalRecord info =
            block->IsSpecialBlock() && !isLocked
                ? CreateSpecialRemovalInfo(index, -1)
                : BlockRemovalInfoMaker::CreateRemovalInfo(EBlockRemovalType::REMOVE_BY_CLEANER, index);
        if (!info) return;  // a special block that can't go off now stays
        info->removingCleaner = cleaner;
        info->cleanerRemovalInfo = way;
        if (way->hasPaint) info->hasPaint = true;
        RemoveMatchedBlockInfo(info);
    } else if (isLocked) {
        Obstacles().AttackLockingBlockObstacleAt(index);
    } else if (EBlockTypeUtil::HasTensionBySpecialBlock(block->Type())) {
        block->AnimateTension(EDirection::NONE);
    }
}

void BlockRemovalManager::RemoveArrivedRobotCleaner(Ref<Block> cleaner, int index, std::vector<int> removedOnTheWay,
                                                    const std::shared_ptr<CleanerRemovalInfo>& way) {
    Blocks().AnimateSpecialBlockRemoval(cleaner);
    Blocks().SetNullAt(index, cleaner, false);
    const RemovalRecord info =
        BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(index, EBlockType::SPECIAL_CLEANER_BOMB, -1);
    if (!info) return;
    removedOnTheWay.insert(removedOnTheWay.end(), info->indice.begin(), info->indice.end());
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_CLEANER_ARRIVED, {{"info", std::move(removedOnTheWay)}});
    info->removingCleaner = cleaner;
    info->cleanerRemovalInfo = way;
    if (way && way->hasPaint) info->hasPaint = true;
    RemoveMatchedBlockInfo(info);
}

// Other attacks

void BlockRemovalManager::RemoveByRCReceiver(const RCReceiverBlock& receiver) {
    RemoveMatchedBlockInfo(
        BlockRemovalInfoMaker::CreateRCReceiverRemovalInfoAt(receiver.Index(), receiver.AttackDirection()));
}

void BlockRemovalManager::RemoveBySmashHand(int index, const std::vector<int>& indice) {
    RemoveMatchedBlockInfo(BlockRemovalInfoMaker::GetSmashInfoRemovalInfo(index, indice));
}

void BlockRemovalManager::RemoveByChamsTobble(int index, const std::vector<int>& indice) {
    RemoveMatchedBlockInfo(BlockRemovalInfoMaker::GetChamsTobbleRemovalInfo(index, indice));
}

void BlockRemovalManager::RemoveBlocksByAroundMatch(const std::vector<int>& indice, const RemovalRecord& cause) {
    if (indice.empty()) return;
    const RemovalRecord info = BlockRemovalInfoMaker::CreateRemovalInfo(EBlockRemovalType::AROUND_ATTACK, indice);
    info->aroundAttackRemovalInfo = cause;
    RemoveMatchedBlockInfo(info);
}

// One cheese ball takes its neighbours along.
bool BlockRemovalManager::RemoveCheeseBallByShuffle() {
    const auto groups = BlockRemovalHelper::FindAdjacentSameTypeGroup(EBlockType::CHEESE_BALL);
    if (groups.empty()) return false;
    RemoveAt(std::ranges::max_element(groups, {}, &std::vector<int>::size)->front(), EBlockRemovalType::NOT_DEFINED);
    BlockStableJudgeManager::it().Look();  // a lock may have taken the hit, so that nothing falls
    return true;
}

// Answers for other managers

RemovalRecord BlockRemovalManager::CreateRemovalInfo(EBlockRemovalType matchType, int srcIndex,
                                                     std::vector<int> matchedIndice) const {
    return BlockRemovalInfoMaker::CreateRemovalInfo(matchType, srcIndex, std::move(matchedIndice));
}

RemovalRecord BlockRemovalManager::CreateSpecialRemovalInfo(int srcIndex, int partner) const {
    return BlockRemovalInfoMaker::CreateSpecialRemovalInfo(srcIndex, partner);
}

RemovalRecord BlockRemovalManager::GetSpecialBlockRemovalInfo(const Ref<Block>& block) const {
    return BlockRemovalInfoMaker::CreateSpecialRemovalInfo(block);
}

int BlockRemovalManager::GetRemovalAnimationType(const RemovalRecord& info, int index) const {
    const int animation = info ? BlockRemovalAnimationHelper::GetAnimationType(info->type, info->srcIndex, index) : -1;
    return animation < 0 ? int(EBlockAnimationType::EXPLOSION_DEFAULT) : animation;
}

std::vector<int> BlockRemovalManager::GetAttackableIndiceBy(const std::vector<RemovalRecord>& infos) const {
    std::vector<int> attackable;
    const auto add = [&attackable](int cell) {
        if (!Has(attackable, cell)) attackable.push_back(cell);
    };
    for (const RemovalRecord& info : infos) {
        std::vector<int> removed = info->indice;
        if (info->IsCreatingSpecialBlock() && !Has(removed, info->srcIndex)) removed.push_back(info->srcIndex);
        for (const int cell : removed) add(cell);
        if (!EBlockRemovalTypeUtil::IsRemovableAroundBlock(info->type)) continue;
        for (const int cell : removed)
            for (const int neighbour : IndexUtil::GetCross4Indice(cell)) add(neighbour);
    }
    return attackable;
}
