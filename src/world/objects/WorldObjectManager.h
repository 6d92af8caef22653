#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/QORBehaviour.h"
#include "data/model/ServerModelListeners.h"
#include "world/map/WorldArea.h"
#include "world/map/WorldGrid.h"
#include "world/objects/MapSlices.h"
#include "world/objects/WorldObject.h"

class MapData;
class TileObject;
class TileSetObject;
class WorldMapDimmedArea;

// Builds and holds everything that stands on the world map: the ground with its covers and its walk grid, the
// structures and carpets of the table world_structure, and the scenery ("environment") of the map file.
// Not built: the update passes, taps, opening areas and showing skins
class WorldObjectManager : public QORBehaviour, public IServerModelListener {
public:
    using EBuildingCreationType = WorldObject::EBuildingCreationType;
    using Completion = WorldObject::Completion;
    using Row = std::shared_ptr<ServerStatics::WorldStructure>;
    using Record = const BaseMapObjectData*;
    using EnvObjects = OrderedMap<Record, Ref<WorldObject>>;

    static constexpr std::string_view IDLE_KEY = "Idle_1";
    static constexpr std::string_view STRUCTURE_OBJECT_KEY = "StructureObject", CARPET_OBJECT_KEY = "CarpetObject";
    static constexpr float PROGRESS_BAR_DELAY_TIME = 0.1f;  // seconds of a long press before its gauge shows

    WorldObjectManager();
    ~WorldObjectManager() override;

    // Building the map (WorldObjectManager.cpp).
    void Init(Ref<GameObject> container, Ref<GameObject> tileContainer, Ref<GameObject> poolContainer,
              Ref<GameObject> coverContainer);
    Routine InitTile(Ref<MapData> map);
    void GenerateDimmedArea(const MapData& map);
    void Clear();
    Ref<Transform> Container() const { return _container; }

    // By selection group, then by the index of the skin. Each one's object is named after its skin.
    OrderedMap<std::string, OrderedMap<std::string, Ref<TileSetObject>>> TileCoverSet;

    void SetSlicingStructureStat();
    void SetEnvSlicingData(Slicing<Record>& slicing, std::span<const Record> records) const;
    void SetSlicingData();
    const Slicing<Row>& StructureSlicing() const { return _areaSlicingStructureStatDic; }
    Record RecordOf(const ServerStatics::WorldStructure& row) const;  // null when the map has none
    void ReceiveEvent(EEventListenerKey key) override { CallbackServerModel(key); }
    void CallbackServerModel(EEventListenerKey key);

    // Cells and areas. A cell that is in no area is open.
    WorldGrid* Grid() const { return _tileGrid.get(); }  // null before Init
    GridNode* GetTile(int x, int y) const;
    GridNode* FindGridNodeFromWorldPosition(Vector2 position) const;
    Vector3 FindTileObjectFromWorldPosition(Vector2 position) const;  // isometric; zero outside the map
    bool CheckArea(Vector2 gridPos, std::optional<std::string>& areaName) const;
    bool CheckArea(TileIndexer cell) const;
    bool CheckArea(const TileObject& tile) const;
    bool CheckArea(const WorldObject& object) const;
    std::optional<std::string> GetAreaName(TileIndexer cell) const { return _worldArea.GetAreaName(cell); }
    std::optional<std::string> GetAreaName(Vector2 gridPos) const { return _worldArea.GetAreaName(gridPos); }
    std::vector<TileIndexer> GetAreaIndexes(std::string_view name) const { return _worldArea.GetAreaIndexes(name); }

    // Creating and removing (WorldObjectManager_Objects.cpp). An object that is there already only changes its
    // animation. The completion runs when that has ended, and also when nothing can be done or the map is hidden.
    void CreateObject(std::string_view id, const std::string& animationId, int layerIndex, Completion onEnd,
                      EBuildingCreationType type);
    void CreateObject(const Row& row, const std::string& animationId, int layerIndex, Completion onEnd,
                      EBuildingCreationType type);
    // Completes before it begins when the animation is one of rest.
    void CreateObjectNow(std::string_view id, const std::string& animationId, int layerIndex, Completion onEnd,
                         EBuildingCreationType type);
    void RemoveObject(std::string_view id, const std::string& aniId, Completion onEnd, bool bCallBackNow);
    // Scenery of the map file. It is never removed.
    void CreateEnvStructure(Record record, EBuildingCreationType type);
    void CreateEnvCarpet(Record record, EBuildingCreationType type);

    // The live objects. Scenery is among them, under the names of its records.
    const OrderedMap<std::string, Ref<WorldObject>>& ObjectList() const { return _objectDic; }
    Ref<WorldObject> GetObject(std::string_view id) const { return _objectDic.Get(id); }
    // Objects call these themselves. Adding one again exchanges the cells that it blocks, and keeps its place in the
    // list.
    void AddWorldObject(WorldObject& object);
    void RemoveWorldObject(const WorldObject& object);

    // Buildings are loaded one at a time, the nearest to the camera first. One that is missing calls back with null.
    void AddAsyncWorldObjectBuilding(std::function<void(Ref<Template>)> callback, std::string url, std::string objName,
                                     Ref<WorldObject> target);
    static void ReportMissingBuilding(std::string_view objName, std::string_view url);

    bool UpdateLock = false;  // moves of the camera create and show nothing meanwhile

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { Clear(); }

private:
    static constexpr int DEFAULT_CREATION_COUNT = 30;

    struct WorldObjectBuildingInfo {
        std::function<void(Ref<Template>)> Callback;
        std::string Url, ObjName;
        Ref<WorldObject> Target;
    };

    static Ref<Template> LoadTemplate(std::string_view name);
    std::string AddOpenedAreaId(int number);
    Routine CreateDefaultTile(Ref<MapData> map);
    Routine CreateTileCover(Ref<MapData> map);
    const GridNode* AddTile(WorldGrid& grid, const Tile& tile) const;
    void ShowCoversInUse();

    void CreateStructure(const ServerStatics::WorldStructure& row, const std::string& animationId, int layerIndex,
                         Completion completion, EBuildingCreationType type);
    void CreateCarpet(const ServerStatics::WorldStructure& row, const std::string& animationId, int layerIndex,
                      Completion completion, EBuildingCreationType type);
    template <class Kind>
    void Create(const ServerStatics::WorldStructure& row, const std::string& animationId, int layerIndex,
                Completion completion, EBuildingCreationType type);
    void CreateEnvObject(Record record, const Template& original, EnvObjects& objects, bool blindOption,
                         EBuildingCreationType type);
    Ref<WorldObject> GetStayingObject(std::string_view id);
    void Block(std::span<const TileIndexer> cells, int weight);

    Routine UpdateWorldObjectBuilding();
    std::optional<WorldObjectBuildingInfo> TakeNearestBuilding();
    bool QueueUnbuiltObject();

    const int SPACE_W, SPACE_H;                       // of a slice, in world units
    int MAX_CREATION_COUNT = DEFAULT_CREATION_COUNT;  // new objects in one frame of the boot
    bool _isInInit = true;                            // until InitTile has ended

    Ref<Transform> _container, _coverContainer;
    Ref<Template> _envStructureTemplate, _envCarpetTemplate, _tileSetTemplate;
    Ref<MapData> _mapData;
    std::vector<Record> _envStructureDataList, _envCarpetDataList;

    std::unique_ptr<WorldGrid> _tileGrid;
    WorldArea _worldArea;
    std::vector<std::string> _openedAreaIds;
    Ref<TileSetObject> _tileSetObject;
    Ref<WorldMapDimmedArea> _dimmedArea;

    Slicing<Row> _areaSlicingStructureStatDic;
    Slicing<Record> _areaSlicingEnvStructureDataDic, _areaSlicingEnvCarpetDataDic;

    OrderedMap<std::string, Ref<WorldObject>> _objectDic;
    EnvObjects _envStructureDic, _envCarpetDic;
    std::unordered_map<std::string, std::vector<TileIndexer>> _blockedCells;  // by the id of who blocks them
    Completion _createObjectCallback, _removeObjectCallback;                  // of the latest of each

    std::vector<WorldObjectBuildingInfo> _worldObjectBuildingInfoList;
    bool _buildComplete = false;  // no object was without its building when the loader last looked
};
