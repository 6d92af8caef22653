/*
 * Owns one factory for each kind of pooled object and passes requests on to them. Init makes the
 * shared container once and gives its transforms to the factories; layers initialise some of the
 * factories themselves, after Init. A block can be returned at once or after a delay, and a
 * delayed one is noted in _reservePushBlocks until its routine ends. Clear closes this list and
 * returns the noted blocks early, and ReleaseBlockPool may follow it.
 */
#include "puzzle/InGameObjectPoolManager.h"

#include <utility>

#include "engine/Single.h"
#include "engine/templates/Template.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/effects/BlockTrailFactory.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/bunnies/BushBunnyFactory.h"
#include "puzzle/obstacles/bunnies/BushBunnyObject.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"
#include "puzzle/obstacles/cross/CrossBlockDelivererFactory.h"
#include "puzzle/obstacles/foreobjects/ForeObjectFactory.h"
#include "puzzle/obstacles/hidden/HiddenObjectFactory.h"
#include "puzzle/obstacles/ice/IceEffectFactory.h"
#include "puzzle/obstacles/warps/WarpFactory.h"
#include "puzzle/obstacles/water/FloatingObjectFactory.h"
#include "puzzle/obstacles/weather/WeatherEffectFactory.h"
#include "puzzle/obstacles/wood/WoodEffectFactory.h"
#include "puzzle/stage/StageDataManager.h"

// Kept out of the header so that users of the manager don't need the headers of the factories. The
// leading :: is needed, because the manager has methods with the same names as these types, and
// they would hide the types in here.
struct InGameObjectPoolManager::Factories {
    ::BlockFactory block;
    ::BlockTrailFactory blockTrail;
    ::BoardTileFactory boardTile;
    ::ObstacleFactory obstacle;
    ::GaugeEnergyFactory gaugeEnergy;
    ::CrossBlockDelivererFactory crossBlockDeliverer;
    ::HiddenObjectFactory hiddenObj;
    ::ForeObjectFactory foreObject;
    ::FloatingObjectFactory floatingObject;
    ::WarpFactory warp;
    ::WeatherEffectFactory weatherEffect;
    ::IceEffectFactory iceEffect;
    ::WoodEffectFactory woodEffect;
    ::BushBunnyFactory bunny;
};

// The constructor and the destructor stand here because unique_ptr needs the complete Factories to
// destroy it, and the header only declares it.
InGameObjectPoolManager::InGameObjectPoolManager() : _factories(std::make_unique<Factories>()) {}
InGameObjectPoolManager::~InGameObjectPoolManager() = default;

InGameObjectPoolManager& InGameObjectPoolManager::it() { return Single<InGameObjectPoolManager>(); }

void InGameObjectPoolManager::Init() {
    // Made for the first stage and reused by later ones. It has to outlive scene changes, since
    // the waiting objects hang below it.
    if (!_poolContainer) {
        _poolContainer = Template::Load(POOL_CONTAINER_PATH)->Instantiate<InGameObjectPool>();
        _poolContainer->gameObject->KeepAcrossScenes();
    }
    _factories->block.Init(_poolContainer->BlockContainer());
    _factories->blockTrail.Init(_poolContainer->Effects());
    _factories->obstacle.Init(_poolContainer->Obstacles());
    _factories->crossBlockDeliverer.Init(_poolContainer->FairyContainer());
    _factories->bunny.Init(*_poolContainer->Bunnies());
    _factories->gaugeEnergy.Init(_poolContainer->Effects());

    const StageData& stage = StageDataManager::it().stageData;
    // Warps, weather and ice are prepared only for a stage that has them. Otherwise the factory
    // stays as an earlier stage left it, or without a container if there was none.
    if (stage.facilityData.HasWarpData()) _factories->warp.Init(*_poolContainer->ForeObjects());
    if (stage.weatherData.HasRainyTurn()) _factories->weatherEffect.Init(*_poolContainer->Effects());
    if (stage.HasIceTile()) _factories->iceEffect.Init(*_poolContainer->Effects());
    _reservePushBlocks.clear();
    _takesReservations = true;
}

void InGameObjectPoolManager::Clear() {
    // Closed first, so that a delayed push asked for while the blocks below go back destroys its
    // block instead of adding a reservation that this loop would miss.
    _takesReservations = false;
    // The list is emptied before the loop and the factory is called directly, so nothing changes
    // the list while it is walked.
    for (const Reserved& reserved : std::exchange(_reservePushBlocks, {})) _factories->block.PushBlock(reserved.block);
    // The routines of the returned blocks are still waiting; left running, they would push the
    // same blocks a second time.
    if (_poolContainer) _poolContainer->StopAllRoutines();
}

// Asks each factory, also those that this stage didn't initialise. A factory added to Factories
// needs its line here too, or its pool stays when a stage end should destroy it.
void InGameObjectPoolManager::ReleaseBlockPool() {
    _factories->block.ReleasePool();
    _factories->blockTrail.ReleasePool();
    _factories->boardTile.ReleasePool();
    _factories->obstacle.ReleasePool();
    _factories->crossBlockDeliverer.ReleasePool();
    _factories->gaugeEnergy.ReleasePool();
    _factories->hiddenObj.ReleasePool();
    _factories->foreObject.ReleasePool();
    _factories->floatingObject.ReleasePool();
    _factories->warp.ReleasePool();
    _factories->weatherEffect.ReleasePool();
    _factories->iceEffect.ReleasePool();
    _factories->woodEffect.ReleasePool();
    _factories->bunny.ReleasePool();
}

Ref<Block> InGameObjectPoolManager::GetBlockAt(int index, int type) {
    return _factories->block.GetBlockAt(index, type);
}

void InGameObjectPoolManager::PushBlock(Ref<Block> block, float seconds) {
    // A delay of zero or less returns the block now and cancels a delayed return that is still
    // pending for it.
    if (seconds <= 0) {
        ForgetReservations(block);
        return _factories->block.PushBlock(block);
    }
    if (!block) return;
    // Without a container there is no object to run the routine on, so the block is destroyed
    // after the same delay instead.
    if (!_poolContainer) return GameObject::Destroy(block->gameObject, seconds);
    // Between Clear and the next Init the block isn't pooled but destroyed, without waiting for
    // the delay.
    if (!_takesReservations) return GameObject::Destroy(block->gameObject);
    // The handle is stored with the block so that ForgetReservations can stop the wait.
    _reservePushBlocks.push_back({block, _poolContainer->StartRoutine(Co_PushBlock(block, seconds))});
}

// Once it lies in its pool it can be used anew, and must not be taken off the board then.
void InGameObjectPoolManager::ForgetReservations(const Ref<Block>& block) {
    // Removes each entry of the block, not just the first. If it was pushed with 0.2 and again
    // with 0.5 seconds, the push after 0.2 seconds also cancels the later one, which could
    // otherwise take the block away from its next use.
    std::erase_if(_reservePushBlocks, [&](Reserved& reserved) {
        if (reserved.block != block) return false;
        reserved.push.Stop();
        return true;
    });
}

// The block is taken by value, so the routine holds its own reference during the wait. Ending in
// PushBlock with 0 also removes the reservation.
Routine InGameObjectPoolManager::Co_PushBlock(Ref<Block> block, float seconds) {
    co_await Seconds(seconds);
    PushBlock(block, 0);
}

void InGameObjectPoolManager::PushBunnyObject(Ref<BushBunnyObject> bunny) { _factories->bunny.Push(bunny); }

void InGameObjectPoolManager::ClearBunnyPool() { _factories->bunny.ReleasePool(); }

void InGameObjectPoolManager::SetContainer(GameObject& object, int poolingId) {
    if (!_poolContainer) return;
    // An id without a container here, such as 2, gives null and leaves the object where it is.
    const Ref<Transform> container = poolingId == BLOCKS    ? _poolContainer->BlockContainer()
                                     : poolingId == FAIRIES ? _poolContainer->FairyContainer()
                                     : poolingId == EFFECTS ? _poolContainer->Effects()
                                                            : nullptr;
    // The local position is kept, so the object's place in the world follows the new parent.
    if (container) object.transform->SetParent(container.Get(), Transform::EKeep::LOCAL);
}

// This method and the four Init methods below dereference _poolContainer unchecked, so Init must
// have run before a layer calls them.
void InGameObjectPoolManager::InitBoardTiles() { _factories->boardTile.Init(*_poolContainer->BoardTiles()); }
void InGameObjectPoolManager::InitWoodEffects() { _factories->woodEffect.Init(*_poolContainer->Effects()); }
void InGameObjectPoolManager::InitHiddenObject() { _factories->hiddenObj.Init(*_poolContainer->HiddenObjects()); }
void InGameObjectPoolManager::InitForeObjects() { _factories->foreObject.Init(*_poolContainer->ForeObjects()); }
void InGameObjectPoolManager::InitFloatingObjectFactory() {
    _factories->floatingObject.Init(*_poolContainer->FloatingObjects());
}
Ref<BlockAnimator> InGameObjectPoolManager::GetBlockTrailEffect() { return _factories->blockTrail.GetDefaultEffect(); }
void InGameObjectPoolManager::PushBlockTrail(Ref<BlockAnimator> effect) { _factories->blockTrail.Push(effect); }
void InGameObjectPoolManager::PushBoardTile(Ref<BoardTile> tile) { _factories->boardTile.PushBoardTile(tile); }
Ref<BushBunnyObject> InGameObjectPoolManager::CreateBunnyObject() { return _factories->bunny.GetObject(); }
::BlockFactory& InGameObjectPoolManager::BlockFactory() { return _factories->block; }
::BlockTrailFactory& InGameObjectPoolManager::BlockTrailFactory() { return _factories->blockTrail; }
::BoardTileFactory& InGameObjectPoolManager::BoardTileFactory() { return _factories->boardTile; }
::ObstacleFactory& InGameObjectPoolManager::ObstacleFactory() { return _factories->obstacle; }
::GaugeEnergyFactory& InGameObjectPoolManager::GaugeEnergyFactory() { return _factories->gaugeEnergy; }
::CrossBlockDelivererFactory& InGameObjectPoolManager::CrossBlockDelivererFactory() {
    return _factories->crossBlockDeliverer;
}
::HiddenObjectFactory& InGameObjectPoolManager::HiddenObjectFactory() { return _factories->hiddenObj; }
::ForeObjectFactory& InGameObjectPoolManager::ForeObjectFactory() { return _factories->foreObject; }
::FloatingObjectFactory& InGameObjectPoolManager::FloatingObjectFactory() { return _factories->floatingObject; }
::WarpFactory& InGameObjectPoolManager::WarpFactory() { return _factories->warp; }
::WeatherEffectFactory& InGameObjectPoolManager::WeatherEffectFactory() { return _factories->weatherEffect; }
::IceEffectFactory& InGameObjectPoolManager::IceEffectFactory() { return _factories->iceEffect; }
::WoodEffectFactory& InGameObjectPoolManager::WoodEffectFactory() { return _factories->woodEffect; }
