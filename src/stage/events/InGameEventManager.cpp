#include "stage/events/InGameEventManager.h"

#include "core/WaitForSignal.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/items/InGameItemManager.h"

Routine InGameEventManager::DoEventInMiddleTurn(Ref<Component> /*runner*/) {
    if (!_hasTamsinHelped && InGameItemManager::it().IsTurnToCreateTamsinItem()) co_await Co_DoTamsinEvent();
}

Routine InGameEventManager::Co_DoTamsinEvent() {
    _hasTamsinHelped = true;
    WaitForSignal landed;
    InGameItemManager::it().CreateTamsinItem([landed]() mutable { landed.Signal(); });
    co_await landed.Wait();
}

bool InGameEventManager::TouchBlockRequired() const {
    const int nextTurn = InGameController::Instance().TurnCounter()->UsedTurn() + 1;
    return !_hasTamsinHelped && InGameItemManager::it().GetTamsinEventTurnCount() == nextTurn;
}
