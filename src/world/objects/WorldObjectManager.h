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
#include "world/objects/CullingPass.h"
#include "world/objects/MapSlices.h"
#include "world/objects/WorldObject.h"

class Collider;
class MapData;
class TileObject;
class TileSetObject;
class WorldMapDimmedArea;
namespace ServerStatics {
struct WorldStructureSkinV2;
}

// Builds and holds everything that stands on the world map: the ground with its covers and its walk grid, the
// structures and carpets of the table world_structure, and the scenery ("environment") of the map file.
class WorldObjectManager : public QORBehaviour, public IServerModelListener {
public:
    using EBuildingCreationType = WorldObject::EBuildingCreationType;
    using Completion = WorldObject::Completion;
    using Row = std::shared_ptr<ServerStatics::WorldStructure>;
    using Skin = ServerStatics::WorldStructureSkinV2;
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
    void OpenArea(int number);  // in memory only; WorldMapUserFlagDataManager remembers it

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

    // The live objects. Scenery is among them, under the names of its records; of several with one name, the first.
    const OrderedMap<std::string, Ref<WorldObject>>& ObjectList() const { return _objectDic; }
    Ref<WorldObject> GetObject(std::string_view id) const { return _objectDic.Get(id); }
    std::vector<Ref<WorldObject>> GetTagged(std::string_view tag) const;  // by the tag of their buildings
    // Objects call these themselves. Adding one again exchanges the cells that it blocks, and keeps its place in the
    // list.
    void AddWorldObject(WorldObject& object);
    void RemoveWorldObject(const WorldObject& object);

    // Buildings are loaded one at a time, the nearest to the camera first. One that is missing calls back with null.
    void AddAsyncWorldObjectBuilding(std::function<void(Ref<Template>)> callback, std::string url, std::string objName,
                                     Ref<WorldObject> target);
    static void ReportMissingBuilding(std::string_view objName, std::string_view url);

    // Following the camera (WorldObjectManager_Updates.cpp). A pass creates what has come into view and lets the
    // animators of the others rest. The routines spread the creating over frames.
    void UpdateCulling(Vector3 cameraPosition);
    void UpdateStructures(Rect view, EBuildingCreationType type);
    void UpdateEnvs(Rect view, EBuildingCreationType type);
    Routine Co_UpdateStructures(Rect view, EBuildingCreationType type);
    Routine Co_UpdateEnvs(Rect view, EBuildingCreationType type);
    bool UpdateLock = false;  // only the routines do anything meanwhile; set it while one of them runs

    // The player's finger (WorldObjectManager_Taps.cpp).
    void OnFirstTouchEvent(Vector2 position, Ref<Collider> touched);
    void OnLongTapEvent(Vector2 position, Ref<Collider> touched);
    void OnTapEvent(Vector2 position, Ref<Collider> tapped);
    void OnTouchCancelEvent();
    void SetLongTouchEnable(bool b);
    void OnTouchObjectEvent(Ref<WorldObject> object, int order);  // opens the choice of skins at that place, from 1 on
    void PlayScript(const std::string& name);

    // Skins (WorldObjectManager_Skins.cpp).
    std::vector<Ref<WorldObject>> GetGroup(std::string_view groupId) const;  // the live ones, in the table's order
    // Hides the other covers of the group. Without a parent for its effect it is there at once.
    void ShowCover(std::string_view groupId, std::string_view skinId, Ref<Transform> particleParent);
    // Flies to "x,y" or "x,y,zoom" (a cell; empty for the object) and builds the skin. The player can only watch.
    void SetWorldMapSkin(Ref<WorldObject> object, std::shared_ptr<const Skin> skin, std::string_view cameraPosition);
    void PlayCameraMotion(Vector2 position, Completion callback, float zoom);  // zero: stays, and calls back at once
    void SetResultAnimation(Ref<WorldObject> object, const Skin& skin, Completion callback);  // new, on its whole group
    // Only a new one is seen being built. Calls back when the first of the group wears it.
    void ShowSkin(std::span<const Ref<WorldObject>> group, const Skin& skin, bool isNew, Completion callback);
    void SkipAnimatedObject(std::string_view id);

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { Clear(); }

private:
    static constexpr float CULLING_RATIO = 1.001f;  // of the view
    static constexpr float CAMERA_SECONDS = 1;

    // The scenery of one kind: what stands, or what lies.
    struct Environment {
        bool blindOption;
        Ref<Template> original = {};
        std::vector<Record> records = {};
        Slicing<Record> slicing = {};
        EnvObjects objects = {};
        CullingPass pass = {};
    };

    struct WorldObjectBuildingInfo {
        std::function<void(Ref<Template>)> Callback;
        std::string Url, ObjName;
        Ref<WorldObject> Target;
    };

    static Completion CompletingOnce(Completion completion);  // of all copies, only the first that is called counts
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
    void CreateEnvObject(Record record, Environment& env, EBuildingCreationType type);
    Ref<WorldObject> GetStayingObject(std::string_view id);
    void Block(std::span<const TileIndexer> cells, int weight);

    void BeginStructurePass(Rect view, std::vector<Row>& inView);
    bool UpdateStructure(const std::string& id, Rect view, EBuildingCreationType type);  // true when it was created
    void UpdateEnv(Rect view, Environment& env, EBuildingCreationType type);
    Routine Co_UpdateEnv(Rect view, Environment* env, EBuildingCreationType type);
    void BeginEnvPass(Rect view, Environment& env, std::vector<Record>& inView);
    bool UpdateEnvObject(Record record, Rect view, Environment& env, EBuildingCreationType type);  // the same
    bool IsFrameFull(int& created) const;                                                          // counts one more

    Routine UpdateWorldObjectBuilding();
    std::optional<WorldObjectBuildingInfo> TakeNearestBuilding();
    bool QueueUnbuiltObject();

    const int SPACE_W, SPACE_H;  // of a slice, in world units
    int MAX_CREATION_COUNT = 0;  // new objects in one frame of the boot
    bool _isInInit = true;       // until InitTile has ended

    Ref<Transform> _container, _coverContainer;
    Ref<Template> _tileSetTemplate;
    Ref<MapData> _mapData;

    std::unique_ptr<WorldGrid> _tileGrid;
    WorldArea _worldArea;
    std::vector<std::string> _openedAreaIds;
    Ref<TileSetObject> _tileSetObject;
    Ref<WorldMapDimmedArea> _dimmedArea;

    Slicing<Row> _areaSlicingStructureStatDic;
    CullingPass _structurePass;
    Environment _envStructures{.blindOption = true}, _envCarpets{.blindOption = false};
    std::vector<Row> _rowsInView;  // these two only spare each pass an allocation
    std::vector<Record> _recordsInView;

    Ref<Collider> _tappedObject;  // where the long press began
    float _touchElapsedTime = 0;
    bool _longTouchEnable = false;

    OrderedMap<std::string, Ref<WorldObject>> _objectDic;
    std::unordered_map<const WorldObject*, std::vector<TileIndexer>> _blockedCells;  // by who blocks them
    Completion _createObjectCallback, _removeObjectCallback;                         // of the latest of each

    std::vector<WorldObjectBuildingInfo> _worldObjectBuildingInfoList;
    bool _buildComplete = false;  // no object was without its building when the loader last looked
};
