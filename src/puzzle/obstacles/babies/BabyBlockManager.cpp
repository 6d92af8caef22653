/*
 * Keeps baby blocks coming while the goal still needs them. A block that leaves the board lowers
 * the count, and if more are needed a turn is added to the planned ones. Once that turn is
 * reached, a plant can take the entry, which raises the count again and picks a look. Init has to
 * run first: without baby blocks in the stage, or without a cell for them to go to, the count
 * stays empty and nothing is planned later.
 */
#include "puzzle/obstacles/babies/BabyBlockManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/values/Random.h"
#include "puzzle/cycle/BlockPlantManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/foreobjects/EForeObjType.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTurnCounter.h"

static const InGameTurnCounter& Turns() { return *InGameController::Instance().TurnCounter(); }
// An entry that was not used on its turn stays due: with 5 turns used, entries 4 and 5 are due and
// 6 is not.
static bool IsDue(int turn) { return turn <= Turns().UsedTurn(); }

void BabyBlockManager::Init() {
    Clear();
    _babyBlockDatas = StageDataManager::it().stageData.foreObjectData.foreObjectTypes;
    InitBabyBlockCount();
}

void BabyBlockManager::InitBabyBlockCount() {
    const int count = int(std::ranges::count_if(StageDataManager::it().stageData.BlockDatas(),
                                                [](int type) { return EBlockTypeUtil::IsBabyBlock(type); }));
    if (count == 0) return;
    if (std::ranges::count(_babyBlockDatas, int(EForeObjType::BABY_BLOCK_DST), &CellType::type) == 0)
        return Log::Warning("The stage has baby blocks, but no cell to which they could go");
    _babyBlockCount = count;
    ScheduleIfRequired();
}

bool BabyBlockManager::HasBabyBlockDstAt(int cell, int blockType) const {
    const CellType* place = StageLists::FindAt(_babyBlockDatas, cell);
    return place && EForeObjTypeUtil::IsCorrectBabyBlockType(place->type, blockType);
}

// Planning

void BabyBlockManager::UpdateBabyBlockCount(int blockType) {
    if (!EBlockTypeUtil::IsBabyBlock(blockType) || !_babyBlockCount) return;
    --*_babyBlockCount;
    // The count has to be lowered first, since the check compares it with the limit: at a limit of
    // 3, a full board of 3 has to drop to 2 before one can be planned.
    ScheduleIfRequired();
}

// Plans one at most, even if the goal lacks several. Each departure thus adds no more than one
// entry, and the blocks on the board plus the planned ones do not grow past the limit, although
// the check compares only the former with it.
void BabyBlockManager::ScheduleIfRequired() {
    if (CheckNewBabyBlockRequired()) _creatingTurns.push_back(GetBabyBlockCreationTurn());
}

bool BabyBlockManager::CheckNewBabyBlockRequired() const {
    const MissionManager& goals = MissionManager::it();
    if (goals.CheckItemAllCollected(GOAL) || InGameController::Instance().Flow()->IsLastpang()) return false;
    const int limit = StageDataManager::it().stageData.missionData.GetMaxBlockCount(GOAL);
    if (limit < 1 || *_babyBlockCount >= limit) return false;
    const int remaining = goals.GetRemainItemCount(GOAL), planned = int(_creatingTurns.size());
    // With 3 still to collect, 1 on the board and 1 planned, 2 < 3 allows another. With 2 to
    // collect it does not.
    return planned < remaining && *_babyBlockCount + planned < remaining;
}

int BabyBlockManager::GetBabyBlockCreationTurn() const {
    // With 4 turns used and entries for 5 and 6, the result is 7. The search stops at the initial
    // number of turns, so that turn can be given more than once.
    int turn = Turns().UsedTurn() + 1;
    while (turn < Turns().InitialTurnCount() && HasBabyBlockCreatingAt(turn)) ++turn;
    return turn;
}

bool BabyBlockManager::HasBabyBlockCreatingAt(int turn) const { return std::ranges::count(_creatingTurns, turn) > 0; }

// Coming in

bool BabyBlockManager::HasNewBabyBlock() const {
    return std::ranges::any_of(_creatingTurns, IsDue) && !InGameController::Instance().Flow()->IsLastpang();
}

int BabyBlockManager::GetNewBabyBlockType(int plantIndex) {
    const bool mayComeIn =
        BlockPlantManager::IsExternalPlantIndex(plantIndex) || BlockPlantManager::it().HasOnlyInternalPlants();
    // Asking for a type uses up the entry and raises the count, so ask only when the block is
    // really made.
    return mayComeIn ? GetNextBabyBlockType() : 0;
}

int BabyBlockManager::GetNextBabyBlockType() {
    const auto due = std::ranges::find_if(_creatingTurns, IsDue);
    if (due == _creatingTurns.end()) return 0;
    _creatingTurns.erase(due);
    ++*_babyBlockCount;
    return GetBabyBlockType();
}

// Looks

int BabyBlockManager::GetBabyBlockType() {
    const bool isFirst = !_babyBlockTypeData;
    if (isFirst) _babyBlockTypeData = std::array<int, LOOKS>{};
    auto& counts = *_babyBlockTypeData;
    auto look = std::ranges::find_if(counts, [](int count) { return count <= 0; });
    // The first look is random, the next ones fill the unused looks from the lowest up, and once
    // all are in use it is random again. A count can fall below zero, as removals are not matched
    // with earlier picks; the max below makes -1 become 1 and not 0.
    if (isFirst || look == counts.end()) look = counts.begin() + Random::Int(0, LOOKS);
    *look = std::max(0, *look) + 1;
    return EBlockType::BABY_BLOCK_START + int(look - counts.begin());
}

void BabyBlockManager::RemoveBabyBlockType(int look) {
    if (_babyBlockTypeData && EBlockTypeUtil::IsBabyBlock(look))
        --(*_babyBlockTypeData)[size_t(look - EBlockType::BABY_BLOCK_START)];
}
