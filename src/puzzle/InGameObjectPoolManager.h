#pragma once

#include <memory>
#include <vector>

#include "puzzle/InGameObjectPool.h"

class Block;
class BlockAnimator;
class BlockFactory;
class BlockTrailFactory;
class BoardTile;
class BoardTileFactory;
class BushBunnyFactory;
class BushBunnyObject;
class CrossBlockDelivererFactory;
class FloatingObjectFactory;
class ForeObjectFactory;
class GaugeEnergyFactory;
class HiddenObjectFactory;
class IceEffectFactory;
class ObstacleFactory;
class WarpFactory;
class WeatherEffectFactory;
class WoodEffectFactory;

// Keeps what a stage needs again and again: blocks, tiles, obstacles and effects. The pools outlive the stage.
class InGameObjectPoolManager : public Object {
public:
    static InGameObjectPoolManager& it();
    InGameObjectPoolManager();
    ~InGameObjectPoolManager() override;

    void Init();              // for the stage at hand
    void Clear();             // what is on its way back arrives now
    void ReleaseBlockPool();  // destroys as much of the pool as the kind of stage end asks for

    // Called by the layers that use them.
    void InitBoardTiles();
    void InitWoodEffects();
    void InitHiddenObject();
    void InitForeObjects();
    void InitFloatingObjectFactory();

    Ref<Block> GetBlockAt(int index, int type);  // type 0: a colour of the stage
    void PushBlock(Ref<Block> block, float seconds);
    Ref<BlockAnimator> GetBlockTrailEffect();
    void PushBlockTrail(Ref<BlockAnimator> effect);
    void PushBoardTile(Ref<BoardTile> tile);
    Ref<BushBunnyObject> CreateBunnyObject();
    void PushBunnyObject(Ref<BushBunnyObject> bunny);
    void ClearBunnyPool();

    // Where pooled objects wait. Null before the first stage.
    const Ref<InGameObjectPool>& Pool() const { return _poolContainer; }
    void SetContainer(GameObject& object, int poolingId);
    static constexpr int BLOCKS = 0, FAIRIES = 1, EFFECTS = 3;

    ::BlockFactory& BlockFactory();
    ::BlockTrailFactory& BlockTrailFactory();
    ::BoardTileFactory& BoardTileFactory();
    ::ObstacleFactory& ObstacleFactory();
    ::GaugeEnergyFactory& GaugeEnergyFactory();
    ::CrossBlockDelivererFactory& CrossBlockDelivererFactory();
    ::HiddenObjectFactory& HiddenObjectFactory();
    ::ForeObjectFactory& ForeObjectFactory();
    ::FloatingObjectFactory& FloatingObjectFactory();
    ::WarpFactory& WarpFactory();
    ::WeatherEffectFactory& WeatherEffectFactory();
    ::IceEffectFactory& IceEffectFactory();
    ::WoodEffectFactory& WoodEffectFactory();

    static constexpr const char* POOL_CONTAINER_PATH = "Prefabs/ingame/Util/InGameObjectPool";

private:
    struct Factories;
    struct Reserved {
        Ref<Block> block;
        RoutineHandle push;
    };
    void ForgetReservations(const Ref<Block>& block);
    Routine Co_PushBlock(Ref<Block> block, float seconds);

    Ref<InGameObjectPool> _poolContainer;
    std::unique_ptr<Factories> _factories;
    std::vector<Reserved> _reservePushBlocks;  // blocks that are on their way back to the pool
    bool _takesReservations = false;           // between the start and the end of a stage
};
