#pragma once

#include <map>
#include <vector>

#include "puzzle/StagePool.h"

class BoardTile;
class GullyTile;
class SealSeaTile;
class WaterWayTile;

// Makes the tiles of the floor and keeps those that are not needed now. All levels of ice share one pool, and so do
// both of bread.
class BoardTileFactory {
public:
    void Init(Transform& container);  // for the stage at hand; tiles wait in the container
    void ReleasePool();

    Ref<BoardTile> GetBoardTileAt(int cell, Transform& parent, int type);
    void PushBoardTile(Ref<BoardTile> tile);

    // Pieces of water, which their painters place and draw.
    Ref<SealSeaTile> GetSealSeaTileAt(int cell, Transform& parent);
    Ref<WaterWayTile> GetWaterWayTile(Transform& parent);
    Ref<GullyTile> GetGullyTile(Transform& parent);
    void PushSealSeaTile(Ref<SealSeaTile> tile);
    void PushWaterWayTile(Ref<WaterWayTile> tile);
    void PushGullyTile(Ref<GullyTile> tile);

    static constexpr size_t SEAL_TILE_PRELOAD_COUNT = 30;

private:
    using Pool = std::vector<Ref<BoardTile>>;  // a stack

    static int GetPrimaryTypeId(int type);
    Ref<BoardTile> GetBoardTileObject(int cell, int type);
    Ref<BoardTile> CreateNewBoardTile(int cell, int type);

    Ref<Transform> _container;
    std::map<int, Pool> _boardTilePool;  // by primary type
    StagePool<SealSeaTile> _sealSeaTilePool{"Prefabs/Ingame/Boards/SealSeaTile"};
    StagePool<WaterWayTile> _waterwayTilePool{"Prefabs/Ingame/Boards/WaterWayTile"};
    StagePool<GullyTile> _gullyTilePool{"Prefabs/Ingame/Boards/GullyTile"};
};
