#include "puzzle/InGameObjectPoolManager.h"

#include <utility>

#include "engine/templates/Template.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/obstacles/bunnies/BushBunnyObject.h"
#include "puzzle/stage/StageDataManager.h"

InGameObjectPoolManager& InGameObjectPoolManager::it() {
    static InGameObjectPoolManager manager;
    return manager;
}

void InGameObjectPoolManager::Init() {
    if (!_poolContainer) {
        _poolContainer = Template::Load(POOL_CONTAINER_PATH)->Instantiate<InGameObjectPool>();
        _poolContainer->gameObject->KeepAcrossScenes();
    }
    _blockFactory.Init(_poolContainer->BlockContainer());
    _blockTrailFactory.Init(_poolContainer->Effects());
    _obstacleFactory.Init(_poolContainer->Obstacles());
    _crossBlockDelivererFactory.Init(_poolContainer->FairyContainer());
    _gaugeEnergyFactory.Init(_poolContainer->Effects());

    const StageData& stage = StageDataManager::it().stageData;
    if (stage.facilityData.HasWarpData()) _warpFactory.Init(*_poolContainer->ForeObjects());
    if (stage.weatherData.HasRainyTurn()) _weatherEffectFactory.Init(*_poolContainer->Effects());
    if (stage.HasIceTile()) _iceEffectFactory.Init(*_poolContainer->Effects());
    if (stage.HasWoodBlock()) _woodEffectFactory.Init(*_poolContainer->Effects());
    _reservePushBlocks.clear();
    _takesReservations = true;
}

void InGameObjectPoolManager::Clear() {
    _takesReservations = false;
    for (const Reserved& reserved : std::exchange(_reservePushBlocks, {})) _blockFactory.PushBlock(reserved.block);
    if (_poolContainer) _poolContainer->StopAllRoutines();
}

void InGameObjectPoolManager::ReleaseBlockPool() {
    _blockFactory.ReleasePool();
    _blockTrailFactory.ReleasePool();
    _boardTileFactory.ReleasePool();
    _obstacleFactory.ReleasePool();
    _crossBlockDelivererFactory.ReleasePool();
    _gaugeEnergyFactory.ReleasePool();
    _hiddenObjFactory.ReleasePool();
    _foreObjectFactory.ReleasePool();
    _floatingObjectFactory.ReleasePool();
    _warpFactory.ReleasePool();
    _weatherEffectFactory.ReleasePool();
    _iceEffectFactory.ReleasePool();
    _woodEffectFactory.ReleasePool();
    _bunnyFactory.ReleasePool();
}

Ref<Block> InGameObjectPoolManager::GetBlockAt(int index, int type) { return _blockFactory.GetBlockAt(index, type); }

void InGameObjectPoolManager::PushBlock(Ref<Block> block, float seconds) {
    if (seconds <= 0) {
        ForgetReservations(block);
        return _blockFactory.PushBlock(block);
    }
    if (!block) return;
    if (!_poolContainer) return GameObject::Destroy(block->gameObject, seconds);
    if (!_takesReservations) return GameObject::Destroy(block->gameObject);
    _reservePushBlocks.push_back({block, _poolContainer->StartRoutine(Co_PushBlock(block, seconds))});
}

// Once it lies in its pool it can be used anew, and must not be taken off the board then.
void InGameObjectPoolManager::ForgetReservations(const Ref<Block>& block) {
    std::erase_if(_reservePushBlocks, [&](Reserved& reserved) {
        if (reserved.block != block) return false;
        reserved.push.Stop();
        return true;
    });
}

Routine InGameObjectPoolManager::Co_PushBlock(Ref<Block> block, float seconds) {
    co_await Seconds(seconds);
    PushBlock(block, 0);
}

void InGameObjectPoolManager::PushBunnyObject(Ref<BushBunnyObject> bunny) {
    if (!bunny) return;
    bunny->Clear();
    bunny->gameObject->SetActive(false);
    bunny->transform->SetParent(_poolContainer->Bunnies().Get(), Transform::EKeep::LOCAL);
    _bunnyFactory.PushBlock(bunny);
}

void InGameObjectPoolManager::SetContainer(GameObject& object, int poolingId) {
    if (!_poolContainer) return;
    const Ref<Transform> container = poolingId == BLOCKS    ? _poolContainer->BlockContainer()
                                     : poolingId == FAIRIES ? _poolContainer->FairyContainer()
                                     : poolingId == EFFECTS ? _poolContainer->Effects()
                                                            : nullptr;
    if (container) object.transform->SetParent(container.Get(), Transform::EKeep::LOCAL);
}
