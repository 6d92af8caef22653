/*
 * Measures the world map on a made-up town: how long it takes to build, to gather its draw list
 * while the camera circles, and to run whole frames with ten characters walking. LargeTown writes
 * what the map needs to files and then brings up the scene, either by Build, which puts the
 * objects in place itself, or by Boot, which leaves that to WorldMapManager. The two benches with
 * a moving camera first go once round unmeasured, so that the allocations they count are those of
 * steady frames.
 */
#include <unistd.h>

#include "Figure.h"
#include "assets/DataUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "data/statics/downloads/DataUrl.h"
#include "data/statics/world/Character.h"
#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/templates/Template.h"
#include "engine/values/FieldsJson.h"
#include "storage/LocalDataManager.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/animals/FlyingAnimalManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/map/MapData.h"
#include "world/objects/WorldObjectManager.h"

namespace {

// A town of 100 x 100 cells with 1000 things on it, half of it closed.
class LargeTown {
public:
    LargeTown() {
        Files::UseSaveFolder(_folder);
        LocalDataManager::Instance().Init("55");
        Statics& statics = Statics::Instance();
        for (const std::string id :
             {"tiles", "tile_cover", "world1", "world1_common", "world_object", "character_pibbo"}) {
            const auto row = std::make_shared<ServerStatics::AssetbundleUrl>();
            FromJson(Json::Object().Set("id", id).Set("path", id).Set("cdn_version", 1).Set("order", 10), *row);
            // Count() + 1 is the next free key: in an empty table, 1 for the first bundle and 6
            // for the last.
            statics.assetbundle_url.Set(statics.assetbundle_url.Count() + 1, row);
            WorldMapAssetBundleManager::SaveFile(row->path(), *Files::ReadContent("cdn/bundles/" + id + ".bundle"));
        }
        const auto download = statics.data_url.Set(1, std::make_shared<ServerStatics::DataUrl>());
        download->group = download->url = "tiled";
        // Build takes the map straight from _file; this copy stands where the game keeps the
        // download, for Boot.
        Files::Write(DataUrlExtension::GetFullPath("tiled"), Crypto::ToBase64(_file.ToBinary()));
        WorldMapUserFlagDataManager::Instance().SetOpeningAreaId(1);
    }

    ~LargeTown() {
        Engine::Reset();
        Files::RemoveFolder(_folder);
    }

    // From the tree of the map file to the last building.
    void Build() {
        _root = Template::Load(WorldMapManager::TEMPLATE)->Instantiate<WorldMapManager>();
        _map = MakeOwned<MapData>();
        if (!_map->Initialize(_file)) std::abort();
        const auto part = [this](const char* name) { return Ref(_root->transform->Find(name)->gameObject); };
        const auto objects = GameObject::Create("Manager", _root->transform)->AddComponent<WorldObjectManager>();
        objects->Init(part("Objects"), part("Tiles"), part("Pool"), part("Covers"));
        // The tiles are laid by a routine that may take many frames; it is driven to its end
        // before objects are placed.
        for (const auto ground = objects->StartRoutine(objects->InitTile(_map.get())); ground;) Frame();
        for (const auto& record : _map->EnvStructureList())
            objects->CreateEnvStructure(&record, WorldObject::EBuildingCreationType::ASYNC);
        // ASYNC buildings may come in later frames, so the town counts as built only when each
        // object has one.
        while (!std::ranges::all_of(objects->ObjectList(), [](auto& entry) { return entry.value->HasBuilding(); }))
            Frame();
    }

    // As the game does it, so that the camera's moves reach the objects and characters find their ways.
    void Boot() {
        _root = Template::Load(WorldMapManager::TEMPLATE)->Instantiate<WorldMapManager>();
        bool isBooted = false;
        // The callback writes to a local, so the method mustn't return before isBooted is set; a
        // failure ends the program.
        _root->Initialize([&] { isBooted = true; }, std::abort);
        while (!isBooted) Frame();
        // Birds keep appearing, and frames in which something appears may allocate.
        _root->Updater.Remove(*_root->flyingAnimalManager(), &FlyingAnimalManager::AdvanceTime);
    }

    // On a slow walk near the middle that outlasts the bench, as long as the camera sees it.
    Ref<CharacterObject> AddWalker(int number) {
        const std::string id = "WALKER_" + std::to_string(number);
        const Json pibbo = Json::Parse(R"({"world_id": "world_1", "type": "NPC", "resource_id": "character_pibbo",
                                           "skeleton_data_name": "Pibbo", "skin_name": "default"})");
        FromJson(Json(pibbo).Set("id", id),
                 *Statics::Instance().character.Set(id, std::make_shared<ServerStatics::Character>()));

        // Raises y until a cell is walkable. The search has no end of its own, so the column needs
        // such a cell at or beyond the start.
        const auto freeCell = [this](int x, int y) {
            while (!_root->ObjectManager()->GetTile(x, y)->walkable) ++y;
            return Vector2{float(x), float(y)};
        };
        const Vector2 ends[] = {freeCell(43, 42 + number), freeCell(49, 42 + number)};
        std::vector<Vector3> way;
        // Odd legs lead to the far end and even ones back: walker 3 starts at (43, 45) if that is
        // free, and goes to and from (49, 45) for a hundred legs.
        for (int leg = 1; leg <= 100; ++leg) way.push_back(ExtensionMethod::ConvertToIsoPosition(ends[leg % 2]));
        Ref<CharacterObject> walker;
        // The callback has to run before CreateCharacter returns, since the next line already uses
        // walker.
        _root->CharacterManager()->CreateCharacter([&](auto one) { walker = one; }, id, ends[0], false, true);
        walker->FindPathAndMoveTo(way, "walk1", 0, CharacterObject::SPEED_ON_CAMERA / 10, {}, {});
        return walker;
    }

    void TearDown() {
        GameObject::Destroy(Ref(_root->gameObject));
        Frame();
    }

    // Round and round the middle, as far out as the player can zoom.
    Camera& Pan(float reach = 1200) {
        // A round takes 2π / 0.01, about 628 frames, so the 700 frames of warming up go beyond it.
        _angle += 0.01f;
        Camera& camera = *_root->mainCamera();
        camera.size = 420;
        // An ellipse half as high as it is wide: with a reach of 1200 the camera moves between x
        // -1200 and 1200 and between y 1125 and 2325.
        camera.transform->SetPosition({reach * std::cos(_angle), 1725 + reach / 2 * std::sin(_angle), -1000});
        return camera;
    }

    static void Frame() { Engine::Frame(Engine::FRAME, true); }

private:
    static constexpr int SIDE = 100, THINGS = 1000;

    static Json File() {
        const auto cell = [](int x, int y) { return Json::Object().Set("x", x).Set("y", y); };
        const char* const buildings[] = {"tree_round", "bush_flowers", "fence_x", "lamp",    "tulips",
                                         "tree_pine",  "cottage",      "bush",    "planter", "fountain"};
        Json tiles = Json::Array(), things = Json::Array();
        for (int i = 0; i < SIDE * SIDE; ++i)
            tiles.Add(Json::Object()
                          .Set("index", cell(i / SIDE, i % SIDE))
                          .Set("name", i % 3 ? "tile_grass_1" : "tile_path"));
        // Ten things to a column, ten cells apart, each column 3 further on than the last, so no
        // two share a cell: thing 57 stands at x 5, y (570 + 15) % 100 = 85.
        for (int i = 0; i < THINGS; ++i) {
            Json thing = Json::Parse(R"({"edge": {"x": -50, "y": -20, "w": 100, "h": 140},
                                         "areas": [{"names": ["Idle_1"], "indexes": [{"x": 0, "y": 0}]}]})");
            thing.Set("name", "thing" + std::to_string(i)).Set("resource_name", buildings[i % 10]);
            things.Add(thing.Set("index", cell(i / 10, (i * 10 + i / 10 * 3) % SIDE)));
        }
        // The corners span x 50 to 99, half of the hundred columns.
        Json file = Json::Parse(R"({"areas": [{"names": ["area2"], "indexes":
            [{"x": 50, "y": 0}, {"x": 99, "y": 0}, {"x": 99, "y": 99}, {"x": 50, "y": 99}]}]})");
        return file.Set("map_size", cell(SIDE, SIDE)).Set("tiles", tiles).Set("env_structures", things);
    }

    const std::string _folder = Files::TemporaryFolder() + "/town" + std::to_string(getpid());
    const Json _file = File();
    Ref<WorldMapManager> _root;
    Owned<MapData> _map;
    float _angle = 0;
};

template <class Step> void WhilePanning(benchmark::State& state, const Step& step) {
    LargeTown town;
    town.Build();
    for (int i = 0; i < 700; ++i) step(town.Pan());  // once round: lists have grown to their size
    // Read after the warm-up, so the growth of the lists isn't counted. With a bound of 0, one
    // allocation in a thousand frames is already too many.
    const long before = Figure::Allocations();
    for (auto _ : state) step(town.Pan());
    state.counters["allocations a frame"] = double(Figure::Allocations() - before) / double(state.iterations());
}

}  // namespace

static void BuildTheMap(benchmark::State& state) {
    LargeTown town;
    for (auto _ : state) {
        town.Build();
        // Taking the town down isn't part of the figure, but has to happen before the next Build.
        state.PauseTiming();
        town.TearDown();
        state.ResumeTiming();
    }
}
BENCHMARK(BuildTheMap);
static const Figure MAP_BUILDING = Figure::AtMostMicroseconds("map: building", "BuildTheMap", 150000);

// No frame of the engine runs in the timed loop: only moving the camera and gathering the points
// count.
static void DrawTheMap(benchmark::State& state) {
    WhilePanning(state, [](Camera& camera) { benchmark::DoNotOptimize(camera.Collect(1136, 640).Points().size()); });
}
BENCHMARK(DrawTheMap);
static const Figure MAP_DRAWING = Figure::AtMostMicroseconds("map: draw list", "DrawTheMap", 800);
static const Figure MAP_DRAWING_MEMORY = Figure::AtMost("map: drawing memory", "DrawTheMap", "allocations a frame", 0);

static void RunTheMap(benchmark::State& state) {
    LargeTown town;
    town.Boot();
    const auto frame = [&town](float reach) {
        town.Pan(reach);
        LargeTown::Frame();
    };
    for (int i = 0; i < 700; ++i) frame(1200);  // once round the town, which is then nearly all there
    // Brings the camera to the middle before the walkers come, as they keep their slow walk only
    // while it sees them.
    frame(300);
    std::vector<Ref<CharacterObject>> walkers;
    for (int i = 0; i < 10; ++i) walkers.push_back(town.AddWalker(i));
    for (int i = 0; i < 700; ++i) frame(300);

    const long before = Figure::Allocations();
    for (auto _ : state) frame(300);
    state.counters["allocations a frame"] = double(Figure::Allocations() - before) / double(state.iterations());
    // Walkers that stand still would make the frames cheaper and the figure too good, so the run
    // then fails.
    if (!std::ranges::all_of(walkers, [](auto& walker) { return walker->IsWalking(); }))
        state.SkipWithError("somebody has stopped walking");
}
BENCHMARK(RunTheMap);
static const Figure MAP_LOGIC = Figure::AtMostMicroseconds("map: frame logic", "RunTheMap", 200);
static const Figure MAP_LOGIC_MEMORY = Figure::AtMost("map: frame memory", "RunTheMap", "allocations a frame", 0);
