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
constexpr std::string_view PREFAB_PATH_SEAL_SEA_TILE = "Prefabs/Ingame/Boards/SealSeaTile";
constexpr std::string_view PREFAB_PATH_WATER_WAY_TILE = "Prefabs/Ingame/Boards/WaterWayTile";
constexpr std::string_view PREFAB_PATH_GULLY_TILE = "Prefabs/Ingame/Boards/GullyTile";

std::string_view GetPath(int type) {
    if (EBoardTileTypeUtil::IsIceTile(type)) return PREFAB_ICE_TILE;
    if (EBoardTileTypeUtil::IsBreadTile(type)) return PREFAB_BREAD_TILE;
    if (EBoardTileTypeUtil::IsTramTile(type)) return PREFAB_TRAM_RAIL_TILE;
    return type == EBoardTileType::PAINT ? PREFAB_PATH_PAINT_TILE : PREFAB_BOARD_TILE;
}

}  // namespace

int BoardTileFactory::GetPrimaryTypeId(int type) {
    if (EBoardTileTypeUtil::IsIceTile(type)) return EBoardTileType::ICE_LV_1;
    return EBoardTileTypeUtil::IsBreadTile(type) ? int(EBoardTileType::BREAD_LV_1) : type;
}

// Sea and paint spread during play, which must not stall then.
void BoardTileFactory::Init(Transform& container) {
    _container = &container;
    if (GameConfig::INGAME_MAP_EDITOR) return;
    if (LayerManager::it().BoardLayer()->HasTile(EBoardTileType::SEAL_SEA_START))
        while (_sealSeaTilePool.size() <= SEAL_TILE_PRELOAD_COUNT) {
            const Ref<SealSeaTile> tile = Create<SealSeaTile>(PREFAB_PATH_SEAL_SEA_TILE);
            if (!tile) break;
            Park(_sealSeaTilePool, tile);
        }
    if (StageDataManager::it().stageData.missionData.IsMissionType(MissionData::TYPE_BOARD_TILE_DELTA +
                                                                   EBoardTileType::PAINT))
        for (size_t count = _boardTilePool[EBoardTileType::PAINT].size(); count <= SEAL_TILE_PRELOAD_COUNT; ++count) {
            const Ref<BoardTile> tile = CreateNewBoardTile(-1, EBoardTileType::PAINT);
            if (!tile) break;
            PushBoardTile(tile);
        }
}

// Makes one that waits in the container.
template <class T> Ref<T> BoardTileFactory::Create(std::string_view path) const {
    const Ref<Template> plan = Template::Load(path);
    const Ref<GameObject> object = plan ? plan->Instantiate(_container.Get()) : nullptr;
    const Ref<T> tile = object ? object->GetComponent<T>() : nullptr;
    if (!tile) Log::Error("no board tile in " + std::string(path));
    return tile;
}

// One that was destroyed meanwhile is skipped.
template <class T> Ref<T> BoardTileFactory::Pop(Pool<T>& pool) {
    while (!pool.empty()) {
        const Ref<T> tile = pool.back();
        pool.pop_back();
        if (tile) return tile;
    }
    return nullptr;
}

template <class T> Ref<T> BoardTileFactory::Show(const Ref<T>& tile, Transform& parent) {
    if (!tile) return nullptr;
    tile->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    tile->transform->SetLocalPosition({});
    tile->gameObject->SetActive(true);
    return tile;
}

template <class T> void BoardTileFactory::Park(Pool<T>& pool, const Ref<T>& tile) {
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(tile->gameObject);
    tile->gameObject->SetActive(false);
    tile->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    pool.push_back(tile);
}

Ref<BoardTile> BoardTileFactory::GetBoardTileAt(int cell, Transform& parent, int type) {
    const Ref<BoardTile> tile = GetBoardTileObject(cell, type);
    if (!tile) return nullptr;
    tile->Draw();
    tile->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    tile->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell, true));
    return tile;
}

Ref<BoardTile> BoardTileFactory::GetBoardTileObject(int cell, int type) {
    const Ref<BoardTile> tile = Pop(_boardTilePool[GetPrimaryTypeId(type)]);
    if (!tile) return CreateNewBoardTile(cell, type);
    tile->gameObject->SetActive(true);
    tile->ReInit(cell, type);
    return tile;
}

Ref<BoardTile> BoardTileFactory::CreateNewBoardTile(int cell, int type) {
    const Ref<BoardTile> tile = Create<BoardTile>(GetPath(type));
    if (!tile) return nullptr;
    tile->gameObject->SetActive(true);
    tile->Init(cell, type);
    return tile;
}

// A tile that comes back a second time is in its pool already.
void BoardTileFactory::PushBoardTile(Ref<BoardTile> tile) {
    if (!tile) return Log::Warning("Error - ReturnPool Block is NULL!!");
    if (tile->Type() < 0) return;
    Pool<BoardTile>& pool = _boardTilePool[GetPrimaryTypeId(tile->Type())];
    tile->Clear();
    Park(pool, tile);
}

Ref<SealSeaTile> BoardTileFactory::GetSealSeaTileAt(int /*cell*/, Transform& parent) {
    Ref<SealSeaTile> tile = Pop(_sealSeaTilePool);
    if (tile) tile->Clear(false);
    else tile = Create<SealSeaTile>(PREFAB_PATH_SEAL_SEA_TILE);
    return Show(tile, parent);
}

Ref<WaterWayTile> BoardTileFactory::GetWaterWayTile(Transform& parent) {
    Ref<WaterWayTile> tile = Pop(_waterwayTilePool);
    if (tile) tile->Clear();
    else tile = Create<WaterWayTile>(PREFAB_PATH_WATER_WAY_TILE);
    return Show(tile, parent);
}

Ref<GullyTile> BoardTileFactory::GetGullyTile(Transform& parent) {
    Ref<GullyTile> tile = Pop(_gullyTilePool);
    if (tile) tile->Clear(false);
    else tile = Create<GullyTile>(PREFAB_PATH_GULLY_TILE);
    return Show(tile, parent);
}

void BoardTileFactory::PushSealSeaTile(Ref<SealSeaTile> tile) {
    if (!tile) return Log::Warning("Error - ReturnPool Block is NULL!!");
    Park(_sealSeaTilePool, tile);
}

void BoardTileFactory::PushWaterWayTile(Ref<WaterWayTile> tile) {
    if (!tile) return;
    tile->Clear();
    Park(_waterwayTilePool, tile);
}

void BoardTileFactory::PushGullyTile(Ref<GullyTile> tile) {
    if (tile) Park(_gullyTilePool, tile);
}

void BoardTileFactory::ReleasePool() {
    const auto destroy = [](auto& pool) {
        for (const auto& tile : std::exchange(pool, {}))
            if (tile) GameObject::Destroy(tile->gameObject);
    };
    for (auto& [type, pool] : _boardTilePool) destroy(pool);
    destroy(_sealSeaTilePool);
    destroy(_waterwayTilePool);
    destroy(_gullyTilePool);
}
