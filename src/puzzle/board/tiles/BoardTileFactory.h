#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"

class BoardTile;
class GullyTile;
class SealSeaTile;
class Transform;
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

    static constexpr int SEAL_TILE_PRELOAD_COUNT = 30;

private:
    template <class T> using Pool = std::vector<Ref<T>>;  // a stack

    static int GetPrimaryTypeId(int type);
    Ref<BoardTile> GetBoardTileObject(int cell, int type);
    Ref<BoardTile> CreateNewBoardTile(int cell, int type);
    template <class T> Ref<T> Create(std::string_view path) const;
    template <class T> static Ref<T> Pop(Pool<T>& pool);
    template <class T> static Ref<T> Show(const Ref<T>& tile, Transform& parent);
    template <class T> void Park(Pool<T>& pool, const Ref<T>& tile);

    Ref<Transform> _container;
    std::map<int, Pool<BoardTile>> _boardTilePool;  // by primary type
    Pool<SealSeaTile> _sealSeaTilePool;
    Pool<WaterWayTile> _waterwayTilePool;
    Pool<GullyTile> _gullyTilePool;
};
