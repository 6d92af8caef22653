/*
 * Lets a test play a board without knowing it. Move takes the current hint, carries it out as a
 * touch on a special block or as a swap, and runs frames until nothing moves. OnSwapped is the
 * callback of that swap: it finds the matches at both cells, removes them and reports them to the
 * flow.
 */
#pragma once

#include "Board.h"
#include "engine/Engine.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "stage/InGameFlowController.h"

// Plays a board by its hints, one move after another.
namespace AutomaticPlayer {

inline void OnSwapped(int source, int destination, EBlockSwapResult result) {
    if (result != EBlockSwapResult::SWAPPED) return;
    const auto matches = BlockBoardManager::it().GetMatchedBlockInfos(source, destination);
    BlockRemovalManager::it().SetMatchComboCount(0);
    BlockSlidingManager::it().KeepMovingAfterSwap(matches, source, destination, result);
    BlockRemovalManager::it().RemoveMatchedBlockInfos(matches);
    InGameController::Instance().Flow()->OnBlockMatched(matches);
}

// False when there is none. The board is at rest again afterwards, or a minute has passed.
inline bool Move(int* frames = nullptr) {
    if (!BlockBoardManager::it().CheckMatchingBlockExist()) return false;
    const HintInfo hint = BlockBoardManager::it().HintFinder().HintInfo();
    if (hint.isSpecialBlock) BlockRemovalManager::it().RemoveSpecialBlockByTouch(hint.targetIndex);
    else BlockSwapManager::it().SwapBlocks(hint.targetIndex, hint.indexToSwap, false, OnSwapped);

    const auto isAtRest = [] {
        return !BlockSwapManager::it().HasSwappingBlock() && !BlockStableJudgeManager::it().StableJudgeRequired();
    };
    int count = 0;
    // One frame runs before the first check. The limit of 3600 frames ends the loop for a board
    // that never rests, and Move returns true then too. The count is added to frames, so it can be
    // summed over several moves.
    do Engine::Frame(Engine::FRAME, true);
    while (++count < 3600 && !isAtRest());
    if (frames) *frames += count;
    return true;
}

}
