/*
 * Picks target cells for popcorn, throws a pooled piece at each and keeps the cells reserved. A
 * piece leaves the flying list when it lands, but its cell stays reserved until OnArrived, so
 * another machine can't aim there in between.
 */
#include "puzzle/obstacles/popcorn/PopcornController.h"

#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "stage/InGameController.h"

void PopcornController::Clear() {
    _reservedIndice.clear();
    for (const Ref<PopcornBlock>& popcorn : std::exchange(_flyingPopcorns, {})) {
        if (!popcorn) continue;
        popcorn->StopToMove();
        InGameObjectPoolManager::it().PushBlock(popcorn, 0);
    }
}

void PopcornController::CreatePopcorn(int machineCell, int count, const PopcornBlock::OnPopcornCreated& onCreated) {
    const std::vector<int> targets = InGameController::Instance().PoppingBlockController()->GetTargetIndice(
        EBlockType::POPCORN, count, _reservedIndice);
    for (const int target : targets) {
        const auto popcorn =
            Cast<PopcornBlock>(InGameObjectPoolManager::it().GetBlockAt(machineCell, EBlockType::POPCORN));
        LiftToEffectLayer(*popcorn);
        popcorn->MovePopcorn(target, onCreated);
        _reservedIndice.push_back(target);
        _flyingPopcorns.push_back(popcorn);
    }
    // Failed pieces are reported too, since the machine waits for the full count: with 5 wanted
    // and 3 cells found, the callback gets null twice.
    for (int missing = int(targets.size()); missing < count; ++missing) onCreated(nullptr);
}
