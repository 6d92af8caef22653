/*
 * Shows the current hint by marking its target block and the blocks it would match, after a pause
 * unless the hint is unique. StartEffect begins the wait and StopEffect cancels it and takes the
 * marks back. _hintedCells links the two, as it records which cells were marked.
 */
#include "puzzle/cycle/hints/HintEffector.h"

#include <utility>

#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/tutorials/InGameTutoManager.h"

COMPONENT(HintEffector);

static int DirectionTowards(int cell, int place) {
    // In one row the lower index lies to the left. A place in another row counts as above or
    // below, whatever its column.
    if (IndexUtil::IsSameRow(cell, place)) return cell < place ? EDirection4::RIGHT : EDirection4::LEFT;
    return cell < place ? EDirection4::BOTTOM : EDirection4::TOP;
}

void HintEffector::StartEffect() {
    // The flag stays set after the hint has appeared, so further calls change nothing until
    // StopEffect. During a tutorial it isn't set, and each call shows the hint anew without a
    // wait.
    if (_isStarted) return;
    if (InGameTutoManager::it().IsPlaying()) {
        ClearHintEffect();
        DisplayHintEffect();
        return;
    }
    _isStarted = true;
    _displaying = StartRoutine(Co_DisplayHint());
}

void HintEffector::StopEffect() {
    _displaying.Stop();
    _isStarted = false;
    ClearHintEffect();
}

Routine HintEffector::Co_DisplayHint() {
    if (!BlockBoardManager::it().HintFinder().IsUniqueHint()) co_await Seconds(SECONDS_TO_WAIT);
    DisplayHintEffect();
}

void HintEffector::DisplayHintEffect() {
    HintFinder& finder = BlockBoardManager::it().HintFinder();
    const HintInfo& hint = finder.HintInfo();
    if (InGameController::Instance().Flow()->IsLastpang() || hint.targetIndex < 0) return;
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const Ref<Block> block = blocks.GetBlockAt(hint.targetIndex);
    if (!block) {
        if (!hint.isSpecialBlock) Log::Info("Hint block is NULL");
        // The hint names a cell that has no block now, so it is dropped.
        finder.ClearHint();
        return;
    }
    // This replaces the list without unmarking the cells in it, so earlier marks have to be
    // cleared beforehand.
    _hintedCells = {hint.targetIndex};
    block->SetHintBlock(hint.isSpecialBlock ? EDirection4::NOT_DEFINED
                                            : EDirection4Util::GetDirectionAToB(block->Index(), hint.indexToSwap));
    for (const int cell : hint.matchIndice) {
        const Ref<Block> partner = blocks.GetBlockAt(cell);
        // The target may be among the matched cells; it is skipped so that it keeps the direction
        // set above and isn't listed twice.
        if (!partner || cell == hint.targetIndex) continue;
        partner->SetHintBlock(DirectionTowards(cell, hint.indexToSwap));
        _hintedCells.push_back(cell);
    }
}

void HintEffector::ClearHintEffect() {
    // The list is emptied as it is read, so a second call does nothing; cells without a block are
    // passed over.
    for (const int cell : std::exchange(_hintedCells, {}))
        if (const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell)) block->UnsetHintBlock();
}
