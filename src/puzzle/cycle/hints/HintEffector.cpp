#include "puzzle/cycle/hints/HintEffector.h"

#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/tutorials/InGameTutoManager.h"

COMPONENT(HintEffector);

void HintEffector::StartEffect() {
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
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(hint.targetIndex);
    if (!block) {
        if (!hint.isSpecialBlock) Log::Info("Hint block is NULL");
        finder.ClearHint();
        return;
    }
    _lastHintBlockIndex = hint.targetIndex;
    block->SetHintBlock(hint.isSpecialBlock ? EDirection4::NOT_DEFINED
                                            : EDirection4Util::GetDirectionAToB(block->Index(), hint.indexToSwap));
}

void HintEffector::ClearHintEffect() {
    if (_lastHintBlockIndex < 0) return;
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(_lastHintBlockIndex);
    if (!block) return;
    block->UnsetHintBlock();
    _lastHintBlockIndex = -1;
}
