#include "stage/InGameLastpangController.h"

#include <algorithm>
#include <limits>

#include "core/lists/RandomUtil.h"
#include "data/statics/Setting.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/records/InGameDataManager.h"

static InGameTurnCounter& Turns() { return *InGameController::Instance().TurnCounter(); }
static BlockLayer& Blocks() { return *LayerManager::it().BlockLayer(); }
static bool IsTimeStage() { return StageDataManager::it().stageData.stageMode == EStageMode::TIME; }
static void EnterStep(EInGameFlowState step) { InGameController::Instance().Flow()->SetCurrentSubStatus(step); }

static constexpr Setting HARD_CLEAR_BONUS_CASH{"hard_clear_bonus_cash", 0};  // coins that a hard stage adds

int InGameLastpangController::SureCoins() {
    return DEFAULT_BONUS_COIN_COUNT + (InGameStarter::IsHard() ? HARD_CLEAR_BONUS_CASH() : 0);
}

void InGameLastpangController::Init() {
    _isSkip = false;
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_SKIP_LASTPANG);
}

void InGameLastpangController::Clear() {
    ObserverManager::it().RemoveEventListener(*this, EObserverEventKey::INGAME_SKIP_LASTPANG);
    StopAllRoutines();
}

void InGameLastpangController::ReceiveEvent(EObserverEventKey key, const Parameters&) {
    if (key == EObserverEventKey::INGAME_SKIP_LASTPANG) _isSkip = true;
}

void InGameLastpangController::Process(std::function<void()> onEnded) {
    if (!MissionManager::it().IsFirstInGameStage()) StartRoutine(Co_Process(std::move(onEnded)));
}

Routine InGameLastpangController::Co_Process(std::function<void()> onEnded) {
    if (!_isSkip) co_await Co_AddBonusBlocks();
    if (!_isSkip) {
        co_await Seconds(1);
        co_await Co_RemoveSpecialBlocks();
    }
    if (_isSkip) {
        co_await Co_DoSkipProcess(std::move(onEnded));
        co_return;
    }
    EnterStep(EInGameFlowState::SUB_LASTPANG_SLIDING_STEP);
    BlockStableJudgeManager::it().RunStableCheck(this, 0.2f, std::move(onEnded), true);
}

Routine InGameLastpangController::Co_AddBonusBlocks() {
    EnterStep(EInGameFlowState::SUB_LASTPANG_REMOVE_REMAIN_TURN);
    std::vector<int> targets = GetSpecialBlockTarget();
    while (!_isSkip && Turns().HasRemainTurnOrTime()) {
        const int secondsLeft = int(Turns().RemainTime());
        TakeTurnOrSecond();
        if (!IsTimeStage() || (secondsLeft > 0 && secondsLeft % CREATE_ENERGY_TIME == 0)) AddBonusBlock(targets);
        co_await Seconds(LASTPANG_STEP_2_DELAY);
    }
}

void InGameLastpangController::TakeTurnOrSecond() {
    if (IsTimeStage()) Turns().SetRemainTime(Turns().RemainTime() - 1);
    else Turns().UpdateTurn(false);
}

// Cells with an ordinary block that is free, one for each turn.
std::vector<int> InGameLastpangController::GetSpecialBlockTarget() {
    const int count = IsTimeStage() ? int(Turns().RemainTime()) / CREATE_ENERGY_TIME : Turns().RemainTurn();
    const auto isInvalid = [](int cell) {
        return !LayerManager::it().BoardLayer()->IsBlockPlaceablePosition(cell) ||
               !EBlockTypeUtil::IsNormalBlock(Blocks().GetBlockTypeAt(cell)) ||
               LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell);  // what is made there can't go off
    };
    std::vector<int> cells = RandomUtil::GetIntList(0, BoardSize::cells);
    std::erase_if(cells, isInvalid);
    cells.resize(std::min(cells.size(), size_t(count)));
    return cells;
}

void InGameLastpangController::AddBonusBlock(std::vector<int>& targets) {
    LayerManager::it().EffectLayer()->DisplayLastPangTurnCountFX();
    if (targets.empty()) return GetCoinByRemainTurn();
    const bool isVertical = Random::Int(0, 2) == 0;
    Blocks().ChangeBlock(targets.front(), isVertical ? EBlockType::SPECIAL_MATCH_4_V : EBlockType::SPECIAL_MATCH_4_H);
    targets.erase(targets.begin());
}

void InGameLastpangController::GetCoinByRemainTurn() {
    LayerManager::it().EffectLayer()->DisplayLastPangGetCoinAnimation(-1);
}

Routine InGameLastpangController::Co_RemoveSpecialBlocks() {
    StartRoutine(Co_WaitAndAddExtraBlockTypes());
    EnterStep(EInGameFlowState::SUB_LASTPANG_REMOVE_SPECIAL_BLOCK);
    while (!_isSkip && Blocks().HasSpecialBlock(true)) {
        RemoveOneSpecialBlock();
        co_await Seconds(LASTPANG_STEP_1_DELAY);
    }
}

Routine InGameLastpangController::Co_WaitAndAddExtraBlockTypes() {
    co_await Seconds(TIME_TO_FEEL_LAZY);
    LetAllColoursFall();
}

void InGameLastpangController::LetAllColoursFall() {
    for (int colour = EBlockType::NORMAL_1; colour <= EBlockType::NORMAL_7; ++colour)
        StageDataManager::it().stageData.AddPossibleBlockType(colour);
}

bool InGameLastpangController::RemoveOneSpecialBlock() {
    const Ref<Block> block = GetSpecialBlockToRemove();
    if (!block) return false;
    BlockRemovalManager& removals = BlockRemovalManager::it();
    removals.RemoveMatchedBlockInfo(removals.GetSpecialBlockRemovalInfo(block));
    return true;
}

// The one that sets off the fewest others, so that the fireworks last.
Ref<Block> InGameLastpangController::GetSpecialBlockToRemove() {
    Ref<Block> chosen;
    int fewest = std::numeric_limits<int>::max();
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        const Ref<Block> block = Blocks().GetBlockAtOrMovingTo(cell);
        if (!block || !block->IsSpecialBlock() || block->Type() == EBlockType::SPECIAL_DOUBLE_BOMB_LV_1) continue;
        if (block->IsRemoving() || block->IsCreatingSpecial() || block->IsAttacking()) continue;
        if (LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(cell)) continue;
        const int count = GetSpecialBlockCountAround(block->Index(), block->Type());
        if (count >= fewest) continue;
        fewest = count;
        chosen = block;
    }
    return chosen;
}

int InGameLastpangController::GetSpecialBlockCountAround(int cell, int type) {
    if (type == EBlockType::SPECIAL_RAINBOW) return 0;
    const auto range = BlockRemovalInfoMaker::GetSpecialBlockRange(type, cell, -1);
    const auto isSpecial = [](int hit) {
        return EBlockTypeUtil::IsSpecialBlock(Blocks().GetBlockTypeAtOrMovingTo(hit));
    };
    return int(std::ranges::count_if(range, isSpecial));
}

// A coin for each special block, then one for each turn or second.
Routine InGameLastpangController::Co_DoSkipProcess(std::function<void()> onEnded) {
    InGameDataManager::it().SetRemainTurnOnSkip();
    for (int blocks = Blocks().GetRemovableSpecialBlockCount(); blocks > 0 || Turns().HasRemainTurnOrTime();) {
        if (blocks > 0) --blocks;
        else TakeTurnOrSecond();
        GetCoinByRemainTurn();
        co_await NextFrame();
    }
    onEnded();
}
