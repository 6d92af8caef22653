/*
 * Supplies floor tiles and pieces of water from pools, and builds a new floor tile from its
 * template when none is waiting. Init must come first, since it sets the container that new and
 * returned tiles hang in. GetBoardTileAt takes or makes a tile, draws it and places it by its
 * cell; PushBoardTile clears it, hides it and stores it under its primary type. Pieces of water
 * have pools of their own and are placed at the origin of their parent.
 */
#include "puzzle/board/tiles/BoardTileFactory.h"

#include <string>
#include <utility>

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/paint/PaintTile.h"
#include "puzzle/obstacles/toasters/BreadTile.h"
#include "puzzle/obstacles/trams/TramRailTile.h"
#include "puzzle/obstacles/water/SealSeaTile.h"
#include "puzzle/obstacles/water/tiles/GullyTile.h"
#include "puzzle/obstacles/water/tiles/WaterWayTile.h"
#include "puzzle/stage/StageDataManager.h"

namespace {

constexpr std::string_view PREFAB_BOARD_TILE = "Prefabs/Ingame/BoardTile";
constexpr std::string_view PREFAB_ICE_TILE = "Prefabs/Ingame/Boards/IceTile";
constexpr std::string_view PREFAB_BREAD_TILE = "Prefabs/Effects/InGame/MissionObjects/ToasterObject/BreadTile";
constexpr std::string_view PREFAB_TRAM_RAIL_TILE = "Prefabs/Effects/InGame/BoardTiles/TramRail/TramRailTile";
constexpr std::string_view PREFAB_PATH_PAINT_TILE = "Prefabs/Effects/InGame/BoardTiles/Paint/PaintTile";

// Types that are not ice, bread, tram or paint share the plain board tile, so this yields a path
// for unknown types too.
std::string_view GetPath(int type) {
    if (EBoardTileTypeUtil::IsIceTile(type)) return PREFAB_ICE_TILE;
    if (EBoardTileTypeUtil::IsBreadTile(type)) return PREFAB_BREAD_TILE;
    if (EBoardTileTypeUtil::IsTramTile(type)) return PREFAB_TRAM_RAIL_TILE;
    return type == EBoardTileType::PAINT ? PREFAB_PATH_PAINT_TILE : PREFAB_BOARD_TILE;
}

}  // namespace

// Gives the pool key. Taking and returning must both use it: a tile of any ice level is stored
// under ICE_LV_1 and found there again when another level is asked for.
int BoardTileFactory::GetPrimaryTypeId(int type) {
    if (EBoardTileTypeUtil::IsIceTile(type)) return EBoardTileType::ICE_LV_1;
    return EBoardTileTypeUtil::IsBreadTile(type) ? int(EBoardTileType::BREAD_LV_1) : type;
}

// Sea and paint spread during play, which must not stall then.
void BoardTileFactory::Init(Transform& container) {
    _container = &container;
    _sealSeaTilePool.Init(container);
    _waterwayTilePool.Init(container);
    _gullyTilePool.Init(container);
    if (GameConfig::INGAME_MAP_EDITOR) return;
    // Reads the floor from the board layer, so the types must be set there before this runs, or
    // the sea gets no preload.
    if (LayerManager::it().BoardLayer()->HasTile(EBoardTileType::SEAL_SEA_START))
        _sealSeaTilePool.Preload(SEAL_TILE_PRELOAD_COUNT);
    if (StageDataManager::it().stageData.missionData.IsMissionType(MissionData::TYPE_BOARD_TILE_DELTA +
                                                                   EBoardTileType::PAINT))
        while (_boardTilePool[EBoardTileType::PAINT].size() < SEAL_TILE_PRELOAD_COUNT) {
            // The tile stands on no cell yet, hence -1. Tiles still waiting in the pool count
            // towards the 30, so with 12 there, 18 more are made.
            const Ref<BoardTile> tile = CreateNewBoardTile(-1, EBoardTileType::PAINT);
            // Without a tile the pool would not grow, and the loop would never end.
            if (!tile) break;
            PushBoardTile(tile);
        }
}

Ref<BoardTile> BoardTileFactory::GetBoardTileAt(int cell, Transform& parent, int type) {
    const Ref<BoardTile> tile = GetBoardTileObject(cell, type);
    if (!tile) return nullptr;
    tile->Draw();
    tile->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    // Set after the parent, because the position is meant relative to it.
    tile->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell, true));
    return tile;
}

Ref<BoardTile> BoardTileFactory::GetBoardTileObject(int cell, int type) {
    const Ref<BoardTile> tile = TakeLiving(_boardTilePool[GetPrimaryTypeId(type)]);
    if (!tile) return CreateNewBoardTile(cell, type);
    tile->gameObject->SetActive(true);
    // Passes the type that was asked for and not the pool's key, since the tile may have served as
    // another level before.
    tile->ReInit(cell, type);
    return tile;
}

Ref<BoardTile> BoardTileFactory::CreateNewBoardTile(int cell, int type) {
    const std::string_view path = GetPath(type);
    const Ref<Template> plan = Template::Load(path);
    // A missing template, a failed instance and an object without a BoardTile all end in the same
    // null, so the error below covers the three cases. Callers must expect null.
    const Ref<GameObject> object = plan ? plan->Instantiate(_container.Get()) : nullptr;
    const Ref<BoardTile> tile = object ? object->GetComponent<BoardTile>() : nullptr;
    if (!tile) {
        Log::Error("no board tile in " + std::string(path));
        return nullptr;
    }
    tile->gameObject->SetActive(true);
    tile->Init(cell, type);
    return tile;
}

// A tile that comes back a second time is in its pool already.
void BoardTileFactory::PushBoardTile(Ref<BoardTile> tile) {
    if (!tile) return Log::Warning("Error - ReturnPool Block is NULL!!");
    if (tile->Type() < 0) return;
    // The pool is chosen before Clear, while the tile still has the type it had in play.
    Pool& pool = _boardTilePool[GetPrimaryTypeId(tile->Type())];
    tile->Clear();
    // When the game wants its objects destroyed, the tile is not kept, and so the pool gets no
    // reference to a destroyed object.
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(tile->gameObject);
    tile->gameObject->SetActive(false);
    tile->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    pool.push_back(tile);
}

// Pieces of water

template <class T> static Ref<T> Place(const Ref<T>& tile, Transform& parent) {
    // An empty pool result is passed on as null, so the painters have to check what they get.
    if (!tile) return nullptr;
    tile->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    tile->transform->SetLocalPosition({});
    return tile;
}

// The cell has no influence here; the piece lands at the origin of its parent, which must already
// be in the right place.
Ref<SealSeaTile> BoardTileFactory::GetSealSeaTileAt(int /*cell*/, Transform& parent) {
    return Place(_sealSeaTilePool.GetObject(), parent);
}
Ref<WaterWayTile> BoardTileFactory::GetWaterWayTile(Transform& parent) {
    return Place(_waterwayTilePool.GetObject(), parent);
}
Ref<GullyTile> BoardTileFactory::GetGullyTile(Transform& parent) { return Place(_gullyTilePool.GetObject(), parent); }

void BoardTileFactory::PushSealSeaTile(Ref<SealSeaTile> tile) { _sealSeaTilePool.Push(tile); }
void BoardTileFactory::PushWaterWayTile(Ref<WaterWayTile> tile) { _waterwayTilePool.Push(tile); }
void BoardTileFactory::PushGullyTile(Ref<GullyTile> tile) { _gullyTilePool.Push(tile); }

// Destroys only what is waiting in the pools; floor tiles still in use are not in them and remain.
// Each floor pool is emptied before its tiles are destroyed, so no stale references stay behind,
// while the keys of the map are kept.
void BoardTileFactory::ReleasePool() {
    for (auto& [type, pool] : _boardTilePool)
        for (const Ref<BoardTile>& tile : std::exchange(pool, {}))
            if (tile) GameObject::Destroy(tile->gameObject);
    _sealSeaTilePool.ReleasePool();
    _waterwayTilePool.ReleasePool();
    _gullyTilePool.ReleasePool();
}
