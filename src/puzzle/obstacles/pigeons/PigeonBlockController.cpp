#include "puzzle/obstacles/pigeons/PigeonBlockController.h"

#include <algorithm>
#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/pigeons/PigeonBlock.h"

// The block layer hands the same pigeons back, and some lie in the pool already: the pool takes each of them once.
void PigeonBlockController::Clear() {
    for (auto* pigeons : {&_bossPigeons, &_normalPigeons})
        for (const Ref<PigeonBlock>& pigeon : std::exchange(*pigeons, {}))
            if (pigeon) InGameObjectPoolManager::it().PushBlock(pigeon, 0);
}

bool PigeonBlockController::IsBoss(int type) {
    return type == EBlockType::PIGEON_BOSS_LV_1 || type == EBlockType::PIGEON_BOSS_LV_2;
}

// All pigeons share one pool, so one that comes back may have been of the other kind.
void PigeonBlockController::AddPigeonBlock(PigeonBlock& pigeon) {
    std::erase(_bossPigeons, &pigeon);
    std::erase(_normalPigeons, &pigeon);
    (IsBoss(pigeon.Type()) ? _bossPigeons : _normalPigeons).push_back(&pigeon);
}

void PigeonBlockController::RemoveBoss(PigeonBlock& boss) {
    std::erase_if(_bossPigeons,
                  [&boss](const Ref<PigeonBlock>& other) { return other == &boss || other->Index() < 0; });
    if (_bossPigeons.empty()) RemoveAllNormalPigeons();
}

// The cell of one that is leaving may belong to another block by now.
void PigeonBlockController::RemoveAllNormalPigeons() {
    for (const Ref<PigeonBlock>& pigeon : std::vector(_normalPigeons))
        if (!pigeon->IsRemoving())
            BlockRemovalManager::it().RemoveAt(pigeon->Index(), EBlockRemovalType::REMOVED_BY_PIGEON_BOSS);
}

std::vector<Ref<PigeonBlock>> PigeonBlockController::GetStragglers() const {
    const auto isHere = [](const Ref<PigeonBlock>& pigeon) { return pigeon->Index() >= 0 && !pigeon->IsRemoving(); };
    if (std::ranges::any_of(_bossPigeons, isHere)) return {};
    const LayerManager& layers = LayerManager::it();
    std::vector<Ref<PigeonBlock>> free = _normalPigeons;
    std::erase_if(free, [&](const Ref<PigeonBlock>& pigeon) {
        return !isHere(pigeon) || layers.BlockLayer()->GetBlockAt(pigeon->Index()) != pigeon ||
               layers.ObstacleLayer()->HasLockingBlockObstacleAt(pigeon->Index());
    });
    return free;
}

void PigeonBlockController::RemoveStragglers() {
    for (const Ref<PigeonBlock>& pigeon : GetStragglers())
        BlockRemovalManager::it().RemoveAt(pigeon->Index(), EBlockRemovalType::REMOVED_BY_PIGEON_BOSS);
}
