#pragma once

#include <vector>

#include "puzzle/InGameObjectPool.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/effects/BlockTrailFactory.h"
#include "puzzle/board/tiles/BoardTileFactory.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/bunnies/BushBunnyFactory.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"
#include "puzzle/obstacles/cross/CrossBlockDelivererFactory.h"
#include "puzzle/obstacles/foreobjects/ForeObjectFactory.h"
#include "puzzle/obstacles/hidden/HiddenObjectFactory.h"
#include "puzzle/obstacles/ice/IceEffectFactory.h"
#include "puzzle/obstacles/warps/WarpFactory.h"
#include "puzzle/obstacles/water/FloatingObjectFactory.h"
#include "puzzle/obstacles/weather/WeatherEffectFactory.h"
#include "puzzle/obstacles/wood/WoodEffectFactory.h"

class Block;
class BlockAnimator;
class BoardTile;

// Keeps what a stage needs again and again: blocks, tiles, obstacles and effects. The pools outlive the stage.
class InGameObjectPoolManager : public Object {
public:
    static InGameObjectPoolManager& it();

    void Init();              // for the stage at hand
    void Clear();             // what is on its way back arrives now
    void ReleaseBlockPool();  // as far as the end of the stage asks for it

    // Called by the layers that use them.
    void InitBoardTiles() { _boardTileFactory.Init(*_poolContainer->BoardTiles()); }
    void InitHiddenObject() { _hiddenObjFactory.Init(*_poolContainer->HiddenObjects()); }
    void InitForeObjects() { _foreObjectFactory.Init(*_poolContainer->ForeObjects()); }
    void InitFloatingObjectFactory() { _floatingObjectFactory.Init(*_poolContainer->FloatingObjects()); }

    Ref<Block> GetBlockAt(int index, int type);  // type 0: a colour of the stage
    void PushBlock(Ref<Block> block, float seconds);
    Ref<BlockAnimator> GetBlockTrailEffect() { return _blockTrailFactory.GetDefaultEffect(); }
    void PushBlockTrail(Ref<BlockAnimator> effect) { _blockTrailFactory.Push(effect); }
    void PushBoardTile(Ref<BoardTile> tile) { _boardTileFactory.PushBoardTile(tile); }
    Ref<BushBunnyObject> CreateBunnyObject() { return _bunnyFactory.Create(); }
    void PushBunnyObject(Ref<BushBunnyObject> bunny);

    // Where pooled objects wait. None before the first stage.
    const Ref<InGameObjectPool>& Pool() const { return _poolContainer; }
    void SetContainer(GameObject& object, int poolingId);
    static constexpr int BLOCKS = 0, FAIRIES = 1, EFFECTS = 3;

    ::BlockFactory& BlockFactory() { return _blockFactory; }
    ::BlockTrailFactory& BlockTrailFactory() { return _blockTrailFactory; }
    ::BoardTileFactory& BoardTileFactory() { return _boardTileFactory; }
    ::ObstacleFactory& ObstacleFactory() { return _obstacleFactory; }
    ::GaugeEnergyFactory& GaugeEnergyFactory() { return _gaugeEnergyFactory; }
    ::CrossBlockDelivererFactory& CrossBlockDelivererFactory() { return _crossBlockDelivererFactory; }
    ::HiddenObjectFactory& HiddenObjectFactory() { return _hiddenObjFactory; }
    ::ForeObjectFactory& ForeObjectFactory() { return _foreObjectFactory; }
    ::FloatingObjectFactory& FloatingObjectFactory() { return _floatingObjectFactory; }
    ::WarpFactory& WarpFactory() { return _warpFactory; }
    ::WeatherEffectFactory& WeatherEffectFactory() { return _weatherEffectFactory; }
    ::IceEffectFactory& IceEffectFactory() { return _iceEffectFactory; }
    ::WoodEffectFactory& WoodEffectFactory() { return _woodEffectFactory; }

    static constexpr const char* POOL_CONTAINER_PATH = "Prefabs/ingame/Util/InGameObjectPool";

private:
    struct Reserved {
        Ref<Block> block;
        RoutineHandle push;
    };
    void ForgetReservations(const Ref<Block>& block);
    Routine Co_PushBlock(Ref<Block> block, float seconds);

    Ref<InGameObjectPool> _poolContainer;
    ::BlockFactory _blockFactory;
    ::BlockTrailFactory _blockTrailFactory;
    ::BoardTileFactory _boardTileFactory;
    ::ObstacleFactory _obstacleFactory;
    ::GaugeEnergyFactory _gaugeEnergyFactory;
    ::CrossBlockDelivererFactory _crossBlockDelivererFactory;
    ::HiddenObjectFactory _hiddenObjFactory;
    ::ForeObjectFactory _foreObjectFactory;
    ::FloatingObjectFactory _floatingObjectFactory;
    ::WarpFactory _warpFactory;
    ::WeatherEffectFactory _weatherEffectFactory;
    ::IceEffectFactory _iceEffectFactory;
    ::WoodEffectFactory _woodEffectFactory;
    BushBunnyFactory _bunnyFactory;
    std::vector<Reserved> _reservePushBlocks;  // on their way back
    bool _takesReservations = false;           // between the start and the end of a stage
};
