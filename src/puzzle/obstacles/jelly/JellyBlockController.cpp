/*
 * Counts the moves that miss every jelly and pays for them with spreads. Matches and cleaners
 * arrive as events and are compared with the cells that hold jelly; a miss raises _countToAttack,
 * and a hit reported by a JellyBlock lowers it. Co_DoRemainStableJobs spends one miss and waits
 * until that spread is over. Proliferate does the actual work: it picks a random jelly with a free
 * neighbour and calls its Attack.
 */
#include "puzzle/obstacles/jelly/JellyBlockController.h"

#include <algorithm>

#include "core/lists/RandomUtil.h"
#include "core/routines/WaitForSignal.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/jelly/JellyBlock.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"

void JellyBlockController::Init() {
    _countToAttack = 0;
    // No turn has this number, so the first miss counts.
    _lastTurnHit = -1;
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_BLOCK_MATCHED);
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_CLEANER_ARRIVED);
}

void JellyBlockController::Clear() {
    _countToAttack = 0;
    _lastTurnHit = -1;
    _spreadingBlocks.clear();
    ObserverManager::it().RemoveEventListener(*this);
}

std::vector<int> JellyBlockController::GetJellyIndice() {
    Cells cells;
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (EBlockTypeUtil::IsJellyBlock(LayerManager::it().BlockLayer()->GetBlockTypeAt(cell))) cells.push_back(cell);
    return cells;
}

// Hits and misses

void JellyBlockController::ReceiveEvent(EObserverEventKey key, const Parameters& parameters) {
    if (key == EObserverEventKey::INGAME_BLOCK_MATCHED)
        OnBlockMatched(parameters.Get<std::vector<RemovalRecord>>("info"));
    if (key == EObserverEventKey::INGAME_CLEANER_ARRIVED) OnCleanerArrived(parameters.Get<Cells>("info"));
}

void JellyBlockController::OnBlockMatched(const std::vector<RemovalRecord>& infos) {
    const Cells jellies = GetJellyIndice();
    const auto misses = [&jellies](const RemovalRecord& info) {
        Cells removed = info->indice;
        // The cell where a special block arises counts as part of the match. Should it be listed
        // already, the duplicate changes nothing.
        if (info->IsCreatingSpecialBlock()) removed.push_back(info->srcIndex);
        return IsCreatableJelly(info->type, removed, jellies);
    };
    // One record that reaches a jelly is enough to spare the whole move. Without any jelly on the
    // board nothing is counted.
    if (!jellies.empty() && std::ranges::all_of(infos, misses)) OnJellyMissed();
}

void JellyBlockController::OnCleanerArrived(const Cells& removed) {
    const Cells jellies = GetJellyIndice();
    if (!jellies.empty() && IsCreatableJelly(EBlockRemovalType::SPECIAL_CLEANER_BOMB, removed, jellies))
        OnJellyMissed();
}

// A match in a pretzel doesn't reach its neighbours.
bool JellyBlockController::IsCreatableJelly(EBlockRemovalType type, const Cells& removed, const Cells& jellies) {
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    const auto isJelly = [&jellies](int cell) { return std::ranges::find(jellies, cell) != jellies.end(); };
    // True means that no jelly is reached. Removals that don't affect their surroundings must hit
    // the jelly's own cell; the others reach it from the four cells beside it. On a board nine
    // columns wide, a match at cell 40 asks cells 31, 39, 41 and 49.
    if (!EBlockRemovalTypeUtil::IsRemovableAroundBlock(type)) return std::ranges::none_of(removed, isJelly);
    return std::ranges::all_of(removed, [&](int cell) {
        return obstacles.HasPretzelAt(cell) || obstacles.HasRemovingPretzelAt(cell) ||
               std::ranges::none_of(IndexUtil::GetCross4Indice(cell), isJelly);
    });
}

static int CurrentTurn() { return InGameController::Instance().TurnCounter()->UsedTurn(); }

// The records only tell what a move was about to hit. Something may have reached the jelly before they came: a special
// block that shares the match's cells, or a cleaner on its way. After a second miss it doesn't wait for the board.
void JellyBlockController::OnJellyMissed() {
    // In a turn with a hit the count isn't even raised. Otherwise the first miss makes it 1 and
    // waits for Co_DoRemainStableJobs; a second before then makes it 2 and spreads at once, which
    // leaves 1 for later.
    if (_lastTurnHit != CurrentTurn() && ++_countToAttack > 1) Proliferate({});
}

void JellyBlockController::OnJellyHit() {
    // A hit takes back one earlier miss, never going below zero, and keeps the rest of the turn
    // from adding another.
    _countToAttack = std::max(0, _countToAttack - 1);
    _lastTurnHit = CurrentTurn();
}

// Spreading

Routine JellyBlockController::Co_DoRemainStableJobs() {
    WaitForSignal spread;
    Proliferate(spread);
    // This always ends, because the signal comes after a spread, after one that is dropped or cut
    // short, and also when none begins.
    co_await spread.Wait();
}

void JellyBlockController::Proliferate(std::function<void()> onSpread) {
    const bool isDue = _countToAttack > 0;
    // The miss is spent even if no jelly finds a target below.
    if (isDue) --_countToAttack;

    int source = -1, target = -1;
    // If no spread is due, no target is looked for. The callback may be empty, as it is after a
    // second miss.
    if (!isDue || !GetTargetIndex(GetJellyIndice(), source, target)) return onSpread ? onSpread() : void();

    const auto jelly = Cast<JellyBlock>(LayerManager::it().BlockLayer()->GetBlockAt(source));
    // Old entries go before the new one is added: the chosen jelly isn't attacking yet and would
    // be erased along with them.
    std::erase_if(_spreadingBlocks, [](const Ref<JellyBlock>& other) { return !other || !other->IsAttacking(); });
    _spreadingBlocks.push_back(jelly);
    jelly->Attack(target, std::move(onSpread));
}

// Tries the jellies in random order, and the neighbours of each likewise, until a pair fits. Both
// lists shrink with each try, so it ends. After false, source and target hold the last pair tried
// and mean nothing.
bool JellyBlockController::GetTargetIndex(Cells jellies, int& source, int& target) const {
    while (!jellies.empty()) {
        source = RandomUtil::RemoveOneItemByRandom(jellies);
        const Ref<Block> jelly = LayerManager::it().BlockLayer()->GetBlockAt(source);
        if (jelly->IsRemoving() || jelly->IsAttacking()) continue;
        for (Cells neighbours = IndexUtil::GetCross4Indice(source); !neighbours.empty();) {
            target = RandomUtil::RemoveOneItemByRandom(neighbours);
            if (IsAttackableIndex(target)) return true;
        }
    }
    return false;
}

bool JellyBlockController::IsAttackableIndex(int cell) const {
    const LayerManager& layers = LayerManager::it();
    // Neighbours beyond the edge are turned away before any layer is asked about them.
    if (!IndexUtil::IsCell(cell) || !layers.BoardLayer()->IsBlockPlaceablePosition(cell)) return false;
    if (layers.ObstacleLayer()->HasLockingBlockObstacleAt(cell) || !BlockStableJudgeManager::it().IsStableAt(cell) ||
        BlockSwapManager::it().IsSwappingBlock(cell))
        return false;
    const int type = layers.BlockLayer()->GetBlockTypeAt(cell);
    // A negative type is an empty cell, which a jelly may take as well.
    return type < 0 || EBlockTypeUtil::IsJellyAttackableType(type);
}

bool JellyBlockController::IsJellyAttackingAt(int cell) const {
    return LayerManager::it().BlockLayer()->Effector()->HasActiveJellyEffectAt(cell) ||
           std::ranges::any_of(_spreadingBlocks, [cell](const Ref<JellyBlock>& jelly) {
               // Both the jelly's cell and its target count. AttackingIndex keeps its value after
               // a spread, so it means something only together with IsAttacking. Once that is off,
               // the effect asked about above covers the visible part of the spread.
               return jelly && jelly->IsAttacking() && (jelly->Index() == cell || jelly->AttackingIndex() == cell);
           });
}
