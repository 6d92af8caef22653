/*
 * Gives Tamsin a single turn in a stage: both questions about it answer no once Co_TakeTurn has
 * begun, and that routine ends only when the item manager has signalled through landed.
 */
#include "events/levelup/InGameTamsinController.h"

#include "core/routines/WaitForSignal.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/items/InGameItemManager.h"

bool InGameTamsinController::IsTurn() const { return !_hasActed && InGameItemManager::it().IsTurnToCreateTamsinItem(); }

bool InGameTamsinController::IsNextTurn() const {
    const int usedTurn = InGameController::Instance().TurnCounter()->UsedTurn();
    return !_hasActed && InGameItemManager::it().GetTamsinEventTurnCount() == usedTurn + 1;
}

Routine InGameTamsinController::Co_TakeTurn() {
    _hasActed = true;
    WaitForSignal landed;
    InGameItemManager::it().CreateTamsinItem(landed);
    co_await landed.Wait();
}
