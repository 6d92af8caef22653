/*
 * Searches a board's type map for swaps that would match and keeps one as the hint. LookAt drops
 * the last hint and takes the layers and a copy of the map, so it comes first in both searches.
 * Each trial then swaps two entries of that copy, asks the match search about both ends and swaps
 * them back; a stronger match replaces the kept one. When no swap matches, the first usable
 * special block becomes the hint, and without one the search fails.
 */
#include "puzzle/cycle/hints/HintFinder.h"

#include <utility>

#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "stage/InGameController.h"
#include "stage/tutorials/InGameTutoManager.h"

static constexpr int SIDES[] = {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT};

void HintFinder::LookAt(const std::vector<int>& blockTypes) {
    ClearHint();
    _board = LayerManager::it().BoardLayer().Get();
    _obstacles = LayerManager::it().ObstacleLayer().Get();
    _blockTypes = blockTypes;
}

bool HintFinder::FindHintBlocks(const std::vector<int>& blockTypes) {
    LookAt(blockTypes);
    int moveCount = 0;
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        const int type = _blockTypes[size_t(cell)];
        if (!EBlockTypeUtil::IsMatchableType(type) || !IsSwappableAt(cell)) continue;
        for (const int side : SIDES) {
            const int neighbour = IndexUtil::GetIndexByDirection(cell, side);
            if (neighbour < 0) continue;
            const int other = _blockTypes[size_t(neighbour)];
            // A pair of matchable blocks comes up twice, once from each end: cells 4 and 5 are
            // tried from 4 and skipped from 5, so that moveCount counts them once. A smaller
            // neighbour that can't match was passed over by the outer loop, so its pair is tried
            // now.
            const bool wasTried = neighbour < cell && EBlockTypeUtil::IsMatchableType(other);
            if (wasTried || other == type || !IsSwappableAt(neighbour) || !_obstacles->CanMoveBetween(cell, neighbour))
                continue;
            if (TrySwap(cell, neighbour)) ++moveCount;
        }
    }
    if (moveCount == 0) return SetSpecialBlockAsLastResort();
    _isUniqueHint = moveCount == 1;
    return true;
}

// This replaces the kept hint too: LookAt clears it, and TrySwap stores a swap that matches.
bool HintFinder::IsMove(const std::vector<int>& blockTypes, int cell, int neighbour) {
    LookAt(blockTypes);
    if (!IndexUtil::IsCell(cell) || !IndexUtil::IsCell(neighbour)) return false;
    if (!IsSwappableAt(cell) || !IsSwappableAt(neighbour) || !_obstacles->CanMoveBetween(cell, neighbour)) return false;
    const int type = _blockTypes[size_t(cell)], other = _blockTypes[size_t(neighbour)];
    if (type == EBlockType::SPECIAL_RAINBOW) return EBlockTypeUtil::IsMatchableWithRainbow(other);
    return EBlockTypeUtil::IsSpecialBlock(type) || TrySwap(cell, neighbour);
}

bool HintFinder::IsSwappableAt(int cell) const {
    return _blockTypes[size_t(cell)] >= 0 && EBlockTypeUtil::IsSwappableType(_blockTypes[size_t(cell)]) &&
           _board->IsBlockPlaceablePosition(cell);
}

// The first of the largest matches becomes the hint.
bool HintFinder::TrySwap(int cell, int neighbour) {
    int &here = _blockTypes[size_t(cell)], &there = _blockTypes[size_t(neighbour)];
    std::swap(here, there);
    int target = cell, destination = neighbour;
    // The block from cell is tested first in its new place. Only if it matches nothing does the
    // block that came the other way get its turn, with target and destination reversed.
    const MatchInfo* match = _matchFindAlgorithm.Find(destination, &_blockTypes, nullptr, false);
    if (!match) {
        std::swap(target, destination);
        match = _matchFindAlgorithm.Find(destination, &_blockTypes, nullptr, false);
    }
    // The map is restored before either return, or later trials would see a changed board. The
    // match stays readable, since it lives in the algorithm until its next search.
    std::swap(here, there);
    if (!match) return false;

    const EBlockRemovalType type = match->RemovalType();
    // Clear leaves the removal type of an earlier hint behind, so without the index test an old
    // strong type could keep a new weaker match out.
    if (_hintInfo.targetIndex < 0 || type > _hintInfo.blockRemovalType) {
        _hintInfo.SetInfo(target, destination, match->matchedIndice);
        _hintInfo.blockRemovalType = type;
    }
    return true;
}

bool HintFinder::SetSpecialBlockAsLastResort() {
    const auto isUsable = [this](int cell) {
        const int type = _blockTypes[size_t(cell)];
        if (!EBlockTypeUtil::IsSpecialBlock(type) || type == EBlockType::SPECIAL_QUILLON ||
            _obstacles->HasLockingBlockObstacleAt(cell))
            return false;
        // A rainbow needs a block beside it to be swapped with; the other special blocks are used
        // where they stand.
        if (type != EBlockType::SPECIAL_RAINBOW) return true;
        for (const int side : SIDES) {
            const int neighbour = IndexUtil::GetIndexByDirection(cell, side);
            if (neighbour >= 0 && EBlockTypeUtil::IsMatchableWithRainbow(_blockTypes[size_t(neighbour)]) &&
                _obstacles->CanMoveBetween(cell, neighbour))
                return true;
        }
        return false;
    };
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        if (!isUsable(cell)) continue;
        _hintInfo.SetSpecialBlockInfo(cell, true);
        return true;
    }
    return false;
}

bool HintFinder::HintRequired() const {
    return !LayerManager::it().EffectLayer()->IsInitialMotionDisplaying() &&
           !InGameController::Instance().MissionChecker()->IsClearOrFail() && !InGameTutoManager::it().IsPlaying();
}

void HintFinder::SetHintInfo(const ::HintInfo& info, bool isUnique) {
    _hintInfo = info;
    _isUniqueHint = isUnique;
}
