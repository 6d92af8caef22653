/*
 * Builds the ground and its covers from the map's data, sorts the records of structures and
 * scenery by the slices of the map that they overlap, and keeps track of the open areas. Init has
 * to run before InitTile: it makes the grid, loads the tile template and names the open areas, and
 * each node is given its openness when its tile is added. InitTile then works over several frames.
 * Later, OpenArea brings nodes, dimmed area and existing objects up to date together, and a change
 * of the structure stats sorts the structures anew.
 */
#include "world/objects/WorldObjectManager.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Isometric.h"
#include "engine/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/UserDataManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/ground/TileObject.h"
#include "world/ground/TileSetObject.h"
#include "world/ground/WorldMapDimmedArea.h"
#include "world/map/MapData.h"
#include "world/touch/WorldTouchController.h"

// The slices are measured in half screens: 1920 by 1080 gives 960 and 540.
WorldObjectManager::WorldObjectManager() : SPACE_W(Screen::Width() / 2), SPACE_H(Screen::Height() / 2) {}
WorldObjectManager::~WorldObjectManager() = default;

Ref<Template> WorldObjectManager::LoadTemplate(std::string_view name) {
    return Template::Load(Text::Format("Prefabs/WorldMap/{0}", name));
}

// Objects that the map gets in a frame of its boot
static constexpr Setting WORLD_MAP_OBJECT_CREATION_COUNT_PER_FRAME{"world_map_object_creation_count_per_frame", 30};

void WorldObjectManager::Awake() {
    const auto touch = WorldTouchController::Instance();
    touch->AddFirstTouchEvent(*this, &WorldObjectManager::OnFirstTouchEvent);
    touch->AddLongTapEvent(*this, &WorldObjectManager::OnLongTapEvent);
    touch->AddTapEvent(*this, &WorldObjectManager::OnTapEvent);
    touch->AddTouchCancelEvent(*this, &WorldObjectManager::OnTouchCancelEvent);
    // Made here, ahead of the map, because both InitTile and OpenArea draw into it. It is put at
    // the world's origin wherever this manager stands.
    _dimmedArea = LoadTemplate("WorldMapDimmedArea")->Instantiate<WorldMapDimmedArea>(transform);
    _dimmedArea->transform->SetPosition({});
    ServerModel::Instance().AddEventListener(*this, EEventListenerKey::structure_stat_set);
    MAX_CREATION_COUNT = WORLD_MAP_OBJECT_CREATION_COUNT_PER_FRAME();
}

void WorldObjectManager::Init(Ref<GameObject> container, Ref<GameObject> /*tileContainer*/,
                              Ref<GameObject> poolContainer, Ref<GameObject> coverContainer) {
    _container = container->transform;
    _coverContainer = coverContainer->transform;
    poolContainer->SetActive(false);
    _tileGrid = std::make_unique<WorldGrid>();
    _worldArea.Clear();
    // Areas open in sequence, so one number describes them all: 3 stands for "area1", "area2" and
    // "area3".
    for (int number = 1; number <= WorldMapUserFlagDataManager::Instance().OpeningAreaId(); ++number)
        AddOpenedAreaId(number);
    _tileSetTemplate = LoadTemplate("TileSet");
    WorldCameraController::Instance()->OnMovePosition.Add(*this, &WorldObjectManager::UpdateCulling);
}

Routine WorldObjectManager::InitTile(Ref<MapData> map) {
    _isInInit = true;
    _mapData = map;
    // The records are pointers into the map's own lists, so they are collected anew for each map.
    _envStructures.records.clear();
    _envCarpets.records.clear();
    for (const EnvStructureData& record : map->EnvStructureList()) _envStructures.records.push_back(&record);
    for (const EnvCarpetData& record : map->EnvCarpetList()) _envCarpets.records.push_back(&record);
    _tileGrid->Init(GameConfig::WORLD_TILE_ROW_COUNT, GameConfig::WORLD_TILE_COL_COUNT);
    // The area data must be in before the first tile is added, since AddTile asks CheckArea for
    // the name of the cell's area.
    _worldArea.AddAreaObject(map->AreaData());
    _envStructures.original = LoadTemplate(STRUCTURE_OBJECT_KEY);
    _envCarpets.original = LoadTemplate(CARPET_OBJECT_KEY);

    co_await CreateDefaultTile(map);
    co_await CreateTileCover(map);
    SetSlicingStructureStat();
    SetSlicingData();
    _isInInit = false;
}

// Cells without a tile are skipped and get no node. The nodes stay in _tileGrid, and the dimmed
// area is generated last because it reads that grid.
Routine WorldObjectManager::CreateDefaultTile(Ref<MapData> map) {
    std::vector<const GridNode*> nodes;
    for (int x = 0; x < map->MapSize().x; ++x)
        for (int y = 0; y < map->MapSize().y; ++y)
            if (const Tile* tile = map->BaseTiles().Get(x, y)) nodes.push_back(AddTile(*_tileGrid, *tile));
    co_await NextFrame();

    _tileSetObject = _tileSetTemplate->Instantiate<TileSetObject>(_container.Get());
    co_await _tileSetObject->GenerateTileSet({}, std::move(nodes), false);
    GenerateDimmedArea(*map);
}

Routine WorldObjectManager::CreateTileCover(Ref<MapData> map) {
    TileCoverSet.Clear();
    WorldGrid coverGrid;
    for (const auto& [group, tiles] : map->Covers()) {
        if (tiles.empty()) continue;
        // Cuts at the last underscore, so a group may have underscores of its own: "old_road_2"
        // becomes group "old_road" with index "2". A name without any is logged and left out.
        const std::size_t cut = group.rfind('_');
        if (cut == std::string::npos) {
            Log::Error(Text::Format("the cover {0} is not named GROUP_INDEX", group));
            continue;
        }
        // One grid serves all covers in turn, apart from _tileGrid so that the ground's nodes stay
        // untouched. The nodes point into it, so GenerateTileSet must be awaited to its end before
        // the next round clears the grid.
        coverGrid.Init(GameConfig::WORLD_TILE_ROW_COUNT, GameConfig::WORLD_TILE_COL_COUNT);
        std::vector<const GridNode*> nodes;
        for (const Tile& tile : tiles)
            if (coverGrid.Contains(tile.Index.x, tile.Index.y)) nodes.push_back(AddTile(coverGrid, tile));
        co_await NextFrame();

        const auto cover = _tileSetTemplate->Instantiate<TileSetObject>(_coverContainer.Get());
        cover->gameObject->name = group;
        co_await cover->GenerateTileSet({}, std::move(nodes), true);
        TileCoverSet[group.substr(0, cut)].Set(group.substr(cut + 1), cover);
    }
    // Until this call the new covers are all left as instantiated, whether their skin is in use or
    // not.
    ShowCoversInUse();
}

// The openness is stored in the node here and not worked out again; OpenArea has to change it by
// hand.
const GridNode* WorldObjectManager::AddTile(WorldGrid& grid, const Tile& tile) const {
    std::optional<std::string> areaName;
    const bool isOpen = CheckArea({float(tile.Index.x), float(tile.Index.y)}, areaName);
    return &grid.AddTile(tile, isOpen, areaName);
}

// A cover's object bears the full name, group and index, and that is what the skin in use is
// compared with: if "road_2" is in use, "road_1" is hidden. A group without an entry in the skins
// shows none of its covers.
void WorldObjectManager::ShowCoversInUse() {
    for (const auto& [group, covers] : TileCoverSet) {
        const auto owned = ServerModel::Instance().structure_skins_set.Get(group);
        for (const auto& [index, cover] : covers)
            cover->gameObject->SetActive(owned && owned->usingSkinId() == cover->gameObject->name);
    }
}

void WorldObjectManager::GenerateDimmedArea(const MapData& map) { _dimmedArea->GenerateDimmedArea(map, *_tileGrid); }

void WorldObjectManager::Clear() {
    _objectDic.Clear();
    _envStructures.objects.Clear();
    _envCarpets.objects.Clear();
    _blockedCells.clear();
    _worldObjectBuildingInfoList.clear();
    ServerModel::Instance().RemoveEventListener(*this, EEventListenerKey::structure_stat_set);
    UserDataManager::Instance().ResetData();
}

// Every type other than Structure and None is looked up among the carpets, tile covers included.
// Null means that the map has no place for the row, and callers must expect it.
WorldObjectManager::Record WorldObjectManager::RecordOf(const ServerStatics::WorldStructure& row) const {
    using enum ServerStatics::WorldStructure::EType;
    const auto type = row.type();
    if (!_mapData || type == None) return nullptr;
    if (type == Structure) return _mapData->StructureList().Find(row.id);
    return _mapData->CarpetList().Find(row.id);
}

// A stat event may come before there is a map; then nothing is done, and InitTile calls this
// itself once the ground is built.
void WorldObjectManager::SetSlicingStructureStat() {
    if (!_mapData) return;
    const auto& rows = Statics::Instance().world_structure;
    // Keyed by id, because a structure can be both enabled in the stats and standing from the
    // start. A stat whose id has no row yields null here and is skipped below.
    OrderedMap<std::string, Row> standing;
    for (const auto& [key, stat] : ServerModel::Instance().structure_stat_set)
        if (stat->enable) standing.Add(stat->id, rows.Get(stat->id));
    for (const auto& [id, row] : rows)
        if (row->enable_from_start) standing.Add(id, row);

    _areaSlicingStructureStatDic.Clear();
    const MapSlices slices(SPACE_W, SPACE_H);
    for (const auto& [id, row] : standing) {
        const Record record = row ? RecordOf(*row) : nullptr;
        if (!record) continue;
        const Rect edge = MapSlices::EdgeOf(*record);
        // A structure across the border of two slices is listed in both, so whoever gathers
        // several slices can meet it twice.
        for (const Rect& slice : slices.All())
            if (MapSlices::Overlaps(slice, edge)) _areaSlicingStructureStatDic[slice].push_back(row);
    }
}

void WorldObjectManager::SetEnvSlicingData(Slicing<Record>& slicing, std::span<const Record> records) const {
    slicing.Clear();
    if (!_mapData) return;
    // The bounds are worked out once, not for each slice: 100 records and 4 slices take 100 bounds
    // and 400 tests. edges[i] belongs to records[i], so the two must keep the same order.
    std::vector<Rect> edges;
    for (const Record record : records) edges.push_back(MapSlices::EdgeOf(*record));
    const MapSlices slices(SPACE_W, SPACE_H);
    for (const Rect& slice : slices.All())
        for (std::size_t i = 0; i < records.size(); ++i)
            if (MapSlices::Overlaps(slice, edges[i])) slicing[slice].push_back(records[i]);
}

void WorldObjectManager::SetSlicingData() {
    SetEnvSlicingData(_envStructures.slicing, _envStructures.records);
    SetEnvSlicingData(_envCarpets.slicing, _envCarpets.records);
}

void WorldObjectManager::CallbackServerModel(EEventListenerKey key) {
    if (key == EEventListenerKey::structure_stat_set) SetSlicingStructureStat();
}

GridNode* WorldObjectManager::GetTile(int x, int y) const { return _tileGrid ? _tileGrid->Get(x, y) : nullptr; }

GridNode* WorldObjectManager::FindGridNodeFromWorldPosition(Vector2 position) const {
    return _tileGrid ? _tileGrid->NodeFromWorldPoint(Isometric::GroundBelow(position)) : nullptr;
}

// Off the grid this gives the zero vector. A caller that has to tell a miss from a hit needs
// FindGridNodeFromWorldPosition.
Vector3 WorldObjectManager::FindTileObjectFromWorldPosition(Vector2 position) const {
    const GridNode* node = FindGridNodeFromWorldPosition(position);
    return node ? node->worldIsoPosition : Vector3();
}

// Goes by names. While no area is open, all cells are closed, even those outside any area; after
// that, cells without an area count as open. With only "area1" open, a cell of "area2" is closed.
// The name is handed out in either case.
bool WorldObjectManager::CheckArea(Vector2 gridPos, std::optional<std::string>& areaName) const {
    areaName = "";
    if (_openedAreaIds.empty()) return false;
    areaName = _worldArea.GetAreaName(gridPos);
    return !areaName || areaName->empty() || std::ranges::count(_openedAreaIds, *areaName) > 0;
}

// Goes by the flag in the node, not by the list of names, and takes a cell without a node as open.
bool WorldObjectManager::CheckArea(TileIndexer cell) const {
    const GridNode* node = GetTile(cell.x, cell.y);
    return !node || node->isOpenArea;
}

bool WorldObjectManager::CheckArea(const TileObject& tile) const {
    return CheckArea(ExtensionMethod::ConvertToIndex(tile.GridPos()));
}

bool WorldObjectManager::CheckArea(const WorldObject& object) const {
    return CheckArea(ExtensionMethod::ConvertToIndex(object.GridPos()));
}

// The flags of the nodes must be set first, since the dimmed area is drawn from the grid and the
// objects are lit by asking CheckArea for their cell. The area's name is noted even if the grid
// has no nodes for it, but then nothing is redrawn.
void WorldObjectManager::OpenArea(int number) {
    const auto* nodes = _tileGrid->GetGridNodeInArea(AddOpenedAreaId(number));
    if (!nodes) return;
    for (GridNode* node : *nodes) node->isOpenArea = true;
    GenerateDimmedArea(*_mapData);
    const auto light = [this](const auto& objects) {
        for (const auto& [key, object] : objects)
            if (object) object->CheckArea(CheckArea(*object));
    };
    light(_objectDic);
    light(_envStructures.objects);
    light(_envCarpets.objects);
}

// Can be called again for the same number: a second 7 adds nothing and still returns "area7".
std::string WorldObjectManager::AddOpenedAreaId(int number) {
    const std::string name = Text::Format("area{0}", number);
    if (std::ranges::count(_openedAreaIds, name) == 0) _openedAreaIds.push_back(name);
    return name;
}
