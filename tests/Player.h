#pragma once

#include <iostream>

#include "Board.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/shuffle/InGameBlockShuffler.h"
#include "puzzle/obstacles/InGameFacilityController.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTurnCounter.h"

// Plays a stage by its hints, with every frame of it.
namespace Player {

constexpr int LONGEST_MOVE = 60 * 60;  // frames

inline void OnSwapped(int source, int destination, EBlockSwapResult result) {
    const auto matches = BlockBoardManager::it().GetMatchedBlockInfos(source, destination);
    BlockRemovalManager::it().SetMatchComboCount(0);
    InGameController::Instance().TurnCounter()->UpdateTurn(true);
    BlockSlidingManager::it().KeepMovingAfterSwap(matches, source, destination, result);
    BlockRemovalManager::it().RemoveMatchedBlockInfos(matches);
    InGameController::Instance().Flow()->OnBlockMatched(matches);
}

inline void Swap(int source, int destination) {
    BlockSwapManager::it().SwapBlocks(source, destination, false, OnSwapped);
}

// Shoots the first free cleaner towards the middle of the board. False when there is none.
inline bool ShootCleaner() {
    RobotCleanerManager& cleaners = RobotCleanerManager::it();
    const int middle = BoardSize::cells / 2;
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        if (Board::TypeAt(cell) != EBlockType::SPECIAL_CLEANER ||
            !BlockRemovalManager::it().IsRemovableBlockByTouch(cell))
            continue;
        const Vector2 aim = Coordinate::ToBlockPosition(cell == middle ? middle + 1 : middle);
        cleaners.DisplayTargetEffect(cell, aim);
        if (!cleaners.ShootCleaner(cell, aim)) return false;
        InGameController::Instance().TurnCounter()->UpdateTurn(true);
        BlockStableJudgeManager::it().Look();
        return true;
    }
    return false;
}

// Taps the first special block, or swaps it when a tap does nothing. False when there is none.
inline bool UseSpecialBlock() {
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        if (!EBlockTypeUtil::IsSpecialBlock(Board::TypeAt(cell))) continue;
        if (BlockRemovalManager::it().IsRemovableBlockByTouch(cell)) {
            BlockRemovalManager::it().RemoveSpecialBlockByTouch(cell);
            return true;
        }
        for (int neighbour : IndexUtil::GetCross4Indice(cell))
            if (EBlockTypeUtil::IsNormalBlock(Board::TypeAt(neighbour)) &&
                LayerManager::it().ObstacleLayer()->CanMoveBetween(cell, neighbour))
                return Swap(cell, neighbour), true;
    }
    return false;
}

inline bool FollowHint() {
    if (!BlockBoardManager::it().CheckMatchingBlockExist()) return false;
    const HintInfo hint = BlockBoardManager::it().HintFinder().HintInfo();
    if (hint.isSpecialBlock) return UseSpecialBlock();
    Swap(hint.targetIndex, hint.indexToSwap);
    return true;
}

// Until the board is at rest: how many frames it took, or -1 when it never is; the test's output then says why.
inline int Rest() {
    for (int frame = 1; frame < LONGEST_MOVE; ++frame) {
        Engine::Frame(Engine::FRAME, true);
        if (!BlockSwapManager::it().HasSwappingBlock() && !BlockStableJudgeManager::it().StableJudgeRequired() &&
            InGameController::Instance().Facility()->CheckStable() && LayerManager::it().BlockLayer()->IsStable() &&
            !InGameController::Instance().BlockShuffler()->IsShuffling())
            return frame;
    }
    std::cout << "The board isn't at rest: " << NameOf(BlockStableJudgeManager::it().CheckStable(true)) << "\n";
    return -1;
}

// One move, and the rest after it. 0 when there is no move.
inline int Move(bool prefersSpecialBlock = false) {
    if (!ShootCleaner() && !(prefersSpecialBlock && UseSpecialBlock()) && !FollowHint()) return 0;
    return Rest();
}

}  // namespace Player
