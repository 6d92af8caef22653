/*
 * Counts hits on a popcorn machine and, when it is full, throws a batch onto the board. The path
 * runs from GetAttacked through Co_StopBoard and CreateNewPopcorn to one OnCreatePopcorn call per
 * piece, and the last of these starts Co_PlaceBatch. The board stands still and the machine takes
 * no hits until the batch is placed; then the stopped blocks slide again.
 */
#include "puzzle/obstacles/popcorn/PopcornMachineBlock.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/popcorn/PopcornController.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageLists.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"

COMPONENT(PopcornMachineBlock);

void PopcornMachineBlock::Describe(Fields& field) {
    Block::Describe(field);
    FIELDS(field, _motions, _renderer);
}

void PopcornMachineBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    Animate(EBlockAnimationType::IDLE);

    const PopcornMachineData* record =
        StageLists::FindAt(StageDataManager::it().stageData.missionObjectData.popcornMachineDatas, index);
    // A cell without a record, or with a count of zero or less, gets the default, so a batch has
    // at least one piece to report back if that default is positive.
    _makingCount = record && record->popcornCount > 0 ? record->popcornCount : DEFAULT_MAKING_COUNT;
}

void PopcornMachineBlock::Clear() {
    Block::Clear();
    _currentHitCount = _failToCreateCount = 0;
    _createdPopcorns.clear();
}

void PopcornMachineBlock::Animate(int animationType) {
    static const BlockStateNames names("FX1_PopcornMachine_0_");
    _motions->Play(names[animationType]);
}

// Hits

void PopcornMachineBlock::GetAttacked(const RemovalRecord& /*source*/) {
    if (IsGettingAttack() || InGameController::Instance().Flow()->IsLastpang()) return;
    const bool isFull = ++_currentHitCount == MAX_HIT_COUNT;
    SoundManager::Instance().PlaySFX("Block_PopcornMachine" + std::to_string(_currentHitCount));
    // The first hit plays REMOVE_1 itself, the second REMOVE_1 + 1, so the removal states must
    // follow one another in number.
    Animate(EBlockAnimationType::REMOVE_1 + _currentHitCount - 1);
    // An earlier rest would cut this hit short: after a second hit 0.3 seconds behind the first,
    // it would come due 0.2 seconds into the new animation.
    _rest.Stop();
    _rest = StartRoutine(Co_Rest(isFull ? 0.9f : 0.5f));
    if (!isFull) return;

    _currentHitCount = 0;
    SetGettingAttack(true);  // the turn goes on until the batch lies on the board
    StartRoutine(Co_StopBoard());
}

Routine PopcornMachineBlock::Co_Rest(float seconds) {
    static constexpr int BY_HITS[] = {EBlockAnimationType::IDLE, EBlockAnimationType::IDLE2,
                                      EBlockAnimationType::IDLE3};
    co_await Seconds(seconds);
    // The count is read after the wait. A full machine has been set back to 0 by then and returns
    // to IDLE, while one hit leaves it in IDLE2.
    Animate(BY_HITS[_currentHitCount]);
}

// The batch

Routine PopcornMachineBlock::Co_StopBoard() {
    co_await Seconds(CREATE_POPCORN_DELAY_TIME);
    BlockSlidingManager::it().StopAllBlock(BlockStopper::EStoppedBy::POPCORN_MACHINE,
                                           WhileThere(*this, [this] { CreateNewPopcorn(); }));
}

void PopcornMachineBlock::CreateNewPopcorn() {
    MissionBlockManager::it().PopcornController().CreatePopcorn(
        Index(), _makingCount, WhileThere(*this, [this](Ref<PopcornBlock> popcorn) { OnCreatePopcorn(popcorn); }));
}

void PopcornMachineBlock::OnCreatePopcorn(Ref<PopcornBlock> popcorn) {
    if (popcorn) {
        _createdPopcorns.push_back(popcorn);
        MissionBlockManager::it().PopcornController().RemoveFlyingPopcorn(popcorn);
    } else {
        ++_failToCreateCount;
    }
    // Pieces without a cell count as well: for a batch of 5, 3 landed and 2 failed make it
    // complete. If all fail, the list is empty, Co_PlaceBatch has nothing to wait for and just
    // lets the board go on.
    if (int(_createdPopcorns.size()) + _failToCreateCount == _makingCount) StartRoutine(Co_PlaceBatch());
}

// While the first pieces waited for the last, a match may have begun below them.
Routine PopcornMachineBlock::Co_PlaceBatch() {
    while (!std::ranges::all_of(_createdPopcorns, [](const Ref<PopcornBlock>& popcorn) {
        return BlockLanding::Ask(popcorn->Index()) != BlockLanding::EAnswer::MOVING;
    }))
        co_await NextFrame();

    SetGettingAttack(false);
    _failToCreateCount = 0;
    // The flag, the failures and the list are reset before the pieces go down, so a hit that
    // follows from this starts a fresh batch.
    for (const Ref<PopcornBlock>& popcorn : std::exchange(_createdPopcorns, {})) popcorn->UpdateBlock();
    // The stopped blocks may slide only after each piece has taken its cell, or they would move
    // while the batch still lies above them.
    BlockSlidingManager::it().SlideAllStoppedBlock(BlockStopper::EStoppedBy::POPCORN_MACHINE);
    BlockStableJudgeManager::it().Look();
}
