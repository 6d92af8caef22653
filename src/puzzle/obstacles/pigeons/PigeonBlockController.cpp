#include "puzzle/obstacles/pigeons/PigeonBlockController.h"

#include <algorithm>
#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/pigeons/PigeonBlock.h"
#include "puzzle/stage/StageDataManager.h"

static constexpr int BOSSES[] = {EBlockType::PIGEON_BOSS_LV_1, EBlockType::PIGEON_BOSS_LV_2};

void PigeonBlockController::Init() {
    const MissionObjectData& boxes = StageDataManager::it().stageData.missionObjectData;
    _hasPackedBosses = std::ranges::any_of(BOSSES, [&](int boss) { return boxes.HasBlockByType(boss); });
}

// The block layer hands the same pigeons back, and some lie in the pool already: the pool takes each of them once.
void PigeonBlockController::Clear() {
    for (auto* pigeons : {&_bossPigeons, &_normalPigeons})
        for (const Ref<PigeonBlock>& pigeon : std::exchange(*pigeons, {}))
            if (pigeon) InGameObjectPoolManager::it().PushBlock(pigeon, 0);
}

bool PigeonBlockController::IsBoss(int type) { return std::ranges::count(BOSSES, type) > 0; }

// All pigeons share one pool, so one that comes back may have been of the other kind.
void PigeonBlockController::AddPigeonBlock(PigeonBlock& pigeon) {
    std::erase(_bossPigeons, &pigeon);
    std::erase(_normalPigeons, &pigeon);
    (IsBoss(pigeon.Type()) ? _bossPigeons : _normalPigeons).push_back(&pigeon);
    _hasBossCome |= IsBoss(pigeon.Type()) && pigeon.Index() >= 0;
}

// A box may be falling now, so where there are some with bosses, the others follow when the board is at rest.
void PigeonBlockController::RemoveBoss(PigeonBlock& boss) {
    std::erase_if(_bossPigeons,
                  [&boss](const Ref<PigeonBlock>& other) { return other == &boss || other->Index() < 0; });
    if (_bossPigeons.empty() && !_hasPackedBosses) RemoveAllNormalPigeons();
}

// The cell of one that is leaving may belong to another block by now.
void PigeonBlockController::RemoveAllNormalPigeons() {
    for (const Ref<PigeonBlock>& pigeon : std::vector(_normalPigeons))
        if (!pigeon->IsRemoving())
            BlockRemovalManager::it().RemoveAt(pigeon->Index(), EBlockRemovalType::REMOVED_BY_PIGEON_BOSS);
}

bool PigeonBlockController::IsHere(const Ref<PigeonBlock>& pigeon) {
    return pigeon->Index() >= 0 && !pigeon->IsRemoving();
}

bool PigeonBlockController::IsFree(const Ref<PigeonBlock>& pigeon) {
    const LayerManager& layers = LayerManager::it();
    return IsHere(pigeon) && layers.BlockLayer()->GetBlockAt(pigeon->Index()) == pigeon &&
           !layers.ObstacleLayer()->HasLockingBlockObstacleAt(pigeon->Index());
}

bool PigeonBlockController::IsBossPacked() {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (const Ref<Block> box = blocks.GetBlockAt(cell); box && std::ranges::any_of(box->Contents(), IsBoss))
            return true;
    return false;
}

// A boss may also have gone under without a hit, even in its box.
bool PigeonBlockController::MayFollow() const {
    return (_hasBossCome || _hasPackedBosses) && std::ranges::none_of(_bossPigeons, IsHere) && !IsBossPacked();
}

bool PigeonBlockController::HasRemainStableJobs() const {
    return MayFollow() && std::ranges::any_of(_normalPigeons, IsFree);
}

Routine PigeonBlockController::Co_DoRemainStableJobs() {
    for (const Ref<PigeonBlock>& pigeon : std::vector(_normalPigeons))
        if (IsFree(pigeon))
            BlockRemovalManager::it().RemoveAt(pigeon->Index(), EBlockRemovalType::REMOVED_BY_PIGEON_BOSS);
    co_return;
}
