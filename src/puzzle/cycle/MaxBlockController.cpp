/*
 * Decides which limited block, if any, a plant brings in next. GetBlockType takes the first type
 * in the map that is both wanted on the board and allowed by the pace. While enough turns remain,
 * the pace is a count per type and turn; in the last turns it is a memory of what each plant made,
 * which only stops long runs of one type.
 */
#include "puzzle/cycle/MaxBlockController.h"

#include <algorithm>

#include "engine/values/Random.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"

static int TurnsLeft() { return InGameController::Instance().TurnCounter()->RemainTurn(); }

// All levels of honey or ice count together, and so do those of what comes in for another type.
static int CountOnBoard(int type) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const int comesIn = EBlockTypeUtil::GetMaxBlockTarget(type);
    return comesIn != type || EBlockTypeUtil::IsSliadableBlockHavingLayer(type)
               ? blocks.GetCurrentBlockCount(EBlockTypeUtil::GetLevels(comesIn))
               : blocks.GetCurrentBlockCount(type);
}

void MaxBlockController::Init() {
    Clear();
    _maxBlockCount = StageDataManager::it().stageData.missionData.MaxBlockCount();
}

void MaxBlockController::Clear() {
    _maxBlockCount.Clear();
    _createCountOnTurn.clear();
    _lastBlocks.clear();
}

int MaxBlockController::GetBlockType(int plantIndex) {
    if (_maxBlockCount.IsEmpty()) return 0;
    int chosen = 0;
    for (const auto& [type, cap] : _maxBlockCount) {
        // IsWanted has to be asked first: CheckCreatable already books the block for this turn, so
        // asking it about an unwanted type would use up the allowance.
        if (!IsWanted(type, cap) || !CheckCreatable(plantIndex, type, cap)) continue;
        chosen = EBlockTypeUtil::GetMaxBlockTarget(type);
        break;
    }
    // A 0 is remembered as well, so that a block without a limit breaks a run.
    SetLastCreatedBlocks(plantIndex, chosen);
    return chosen;
}

// There is room for it, and of a goal no more come than are still to be collected.
bool MaxBlockController::IsWanted(int type, int cap) {
    if (EBlockTypeUtil::IsBabyBlock(type)) return false;
    const int count = CountOnBoard(type);
    const MissionManager& goals = MissionManager::it();
    // Blocks on the board count towards the goal: with 3 left to collect and 3 on the board no
    // more come, even under a cap of 5.
    if (!EBlockTypeUtil::IsNormalBlock(type) && goals.IsMissionItem(type) &&
        (goals.CheckItemAllCollected(type) || count >= goals.GetRemainItemCount(type)))
        return false;
    return count < cap;
}

bool MaxBlockController::CheckCreatable(int plantIndex, int type, int cap) {
    const int turn = TurnsLeft();
    if (turn < RELEASE_MAX_BLOCK_LIMIT_TURN_COUNT)
        return CheckLastCreatedBlocks(plantIndex, EBlockTypeUtil::GetMaxBlockTarget(type));

    const auto created = std::ranges::find_if(
        _createCountOnTurn, [&](const Created& entry) { return entry.turn == turn && entry.type == type; });
    // The first block of a type in a turn comes without a draw; the later ones need luck and room
    // under the limit for the turn.
    if (created == _createCountOnTurn.end()) {
        _createCountOnTurn.push_back({turn, type, 1});
        return true;
    }
    // A cap of 8 allows 4 in one turn. A failed draw leaves the count alone, so the next call in
    // the same turn may succeed.
    if (created->count >= GetMaxBlockCountOnOneTurn(cap) || Random::Int(0, 2) == 0) return false;
    ++created->count;
    return true;
}

int MaxBlockController::GetMaxBlockCountOnOneTurn(int cap) { return cap < 6 ? 3 : cap <= 10 ? 4 : 5; }

void MaxBlockController::SetLastCreatedBlocks(int plantIndex, int type) {
    if (TurnsLeft() >= RELEASE_MAX_BLOCK_LIMIT_TURN_COUNT) return;
    auto last = std::ranges::find(_lastBlocks, plantIndex, &LastBlocks::plantIndex);
    if (last == _lastBlocks.end()) last = _lastBlocks.insert(last, {plantIndex, {}});
    // The oldest entry moves to the back and is overwritten there: {0, 7, 7} becomes {7, 7, 7}
    // after another 7, and then this plant is refused a 7 until something else was recorded.
    std::ranges::rotate(last->types, last->types.begin() + 1);
    last->types.back() = type;
}

bool MaxBlockController::CheckLastCreatedBlocks(int plantIndex, int type) const {
    const auto last = std::ranges::find(_lastBlocks, plantIndex, &LastBlocks::plantIndex);
    return last == _lastBlocks.end() ||
           !std::ranges::all_of(last->types, [type](int created) { return created == type; });
}
