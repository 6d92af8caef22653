#include "world/map/MapData.h"

#include "Fuzz.h"
#include "Headless.h"
#include "core/GameConfig.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "world/map/MapFile.h"
#include "world/map/WorldArea.h"
#include "world/map/WorldGrid.h"
#include "world/paths/Pathfinding.h"

namespace {

constexpr const char* SMALL_MAP = R"({
    "map_size": {"x": 3, "y": 2},
    "tiles": [{"index": {"x": 0, "y": 0}, "name": "old"}, {"index": {"x": 0, "y": 0}, "name": "grass"},
              {"index": {"x": 2}}, {"name": "nowhere"}, {"index": {"x": -1, "y": 1}, "name": "outside"}],
    "covers": [{"group": "PAVING_1", "tiles": [{"name": "a"}, {"index": {"x": 1, "y": 1}}, {"name": "b"}]},
               {"group": "EMPTY_1"}, {"tiles": [{"index": {"x": 0, "y": 0}}]},
               {"group": "PAVING_1", "tiles": [{"index": {"x": 2, "y": 1}, "name": "c"}]}],
    "structures": [{"name": "HOUSE", "resource_name": "house", "index": {"x": 2, "y": 1}, "interactable": 0,
                    "destination_position": {"x": -1, "y": 0.5}, "edge": {"x": -5, "y": -6, "w": 10, "h": 20},
                    "areas": [{"names": ["Idle_1", "Idle_2"], "indexes": [{"x": 0, "y": 0}]},
                              {"names": ["Idle_2"], "indexes": []}],
                    "scripts": [{"animation_name": "Idle_1", "script_name": "knock", "with_character_type": "NPC"},
                                {"animation_name": "Idle_2", "with_character_type": 1}]},
                   {"name": "HOUSE", "resource_name": "second"}],
    "env_carpets": [{"name": "kerb"}, {"name": "kerb"}],
    "areas": [{"names": ["area1", "town"], "indexes": [{"x": 0, "y": 0}, {"x": 2, "y": 0}, {"x": 2, "y": 2}]}],
    "character_respawn_areas": [{"names": ["A", "B"], "areas": [{"names": ["area1"], "indexes": [{"x": 1}]}]}],
    "animals": [{"type": 4, "paths": []}, {"type": 4, "paths": [{"index": {"x": 1, "y": 1}, "direction": 2}]},
                {"paths": [{}]}]
})";

class MapFiles : public Headless {
protected:
    MapData map;
};

TEST_F(MapFiles, AreReadWithAllThatTheyMayLeaveOut) {
    ASSERT_TRUE(map.InitializeFromFile(Crypto::ToBase64(Json::Parse(SMALL_MAP).ToBinary())));
    EXPECT_EQ((TileIndexer{GameConfig::WORLD_TILE_ROW_COUNT, GameConfig::WORLD_TILE_COL_COUNT}), (TileIndexer{3, 2}));
    EXPECT_EQ((TileIndexer{GameConfig::TILE_WIDTH, GameConfig::TILE_HEIGHT}), (TileIndexer{69, 35}));
    EXPECT_EQ(map.BaseTiles().Get(0, 0)->Name, "grass");
    EXPECT_EQ(map.BaseTiles().Get(2, 0)->Name, "");
    EXPECT_FALSE(map.BaseTiles().Get(1, 0));

    std::string covers;
    for (const auto& [group, tiles] : map.Covers())
        for (const Tile& tile : tiles) covers += group + ":" + tile.Name + std::to_string(tile.Index.x) + " ";
    EXPECT_EQ(covers, "PAVING_1:a1 PAVING_1:b1 PAVING_1:c2 :0 ");

    const StructureData& house = *map.StructureList().Find("HOUSE");
    EXPECT_EQ(house.ResourceName, "house");
    ExpectLog(ELog::WARNING, "[StructureData 중복키]</color> : HOUSE");
    EXPECT_TRUE(house.Interactable) << "any text but false is true";
    EXPECT_EQ(house.DestPosition, (Vector2{1, 1.5}));
    EXPECT_EQ(house.Edge, (Rect{-5, -6, 10, 20}));
    EXPECT_EQ(house.Areas.Get("Idle_1")->size(), 1u);
    EXPECT_EQ(house.Areas.Get("Idle_2")->size(), 0u);
    EXPECT_EQ(house.ScriptData.Get("Idle_1").CharacterType, ECharacterType::NPC);
    EXPECT_EQ(house.ScriptData.Get("Idle_2").CharacterType, ECharacterType::PC);

    EXPECT_EQ(map.EnvCarpetList().size(), 2u);
    EXPECT_EQ(map.AreaData().Areas.Get("town")->size(), 3u);
    EXPECT_TRUE(map.RespawnData().RespawnAreaList.Get("B")->Has("area1"));
    EXPECT_EQ(map.AnimalData().Get(EWalkingAnimalType::HEDGEHOG).positionList.at(0),
              (AnimalData::Position{{1, 1}, EWalkingAnimalDirection::RIGHT_DOWN}));
    EXPECT_EQ(map.AnimalData().Get(EWalkingAnimalType::UNKNOWN).positionList.size(), 1u);
}

TEST_F(MapFiles, AViolationRefusesAllOfIt) {
    ASSERT_TRUE(map.Initialize(Json::Parse(R"({"map_size": {"x": 9, "y": 9}})")));
    Json crowd = Json::Array();
    for (int i = 0; i <= MapFile::MAX_OBJECTS; ++i) crowd.Add(Json::Object());

    const struct {
        const char* key;
        std::string value;
        const char* reason;
    } cases[] = {
        {"map_size", R"({"x": 9000, "y": 9000})", "9000 x 9000"},
        {"map_size", R"({"x": -3, "y": 2})", "-3 x 2"},
        {"map_size", "{}", "a tile lies outside"},
        {"covers", R"([{"tiles": [{"index": {"x": 3}}]}])", "a cover lies outside"},
        {"carpets", "[{}]", "has no name"},
        {"carpets", R"([{"name": "A", "depth_index": {"x": 2147483647}}])", "too far away"},
        {"carpets", R"([{"name": "A", "edge": {"w": 1e30}}])", "too large"},
        {"carpets", R"([{"name": ")" + std::string(1000, 'n') + "\"}]", "too long"},
        {"env_carpets", crowd.Write(), "more than"},
        {"env_carpets", R"([{"scripts": [{}]}])", "with_character_type"},
        {"env_carpets", R"([{"scripts": [{"with_character_type": "pc"}]}])", "with_character_type"},
        {"env_carpets", R"([{"scripts": [{"with_character_type": 0}, {"with_character_type": 0}]}])", "two scripts"},
        {"areas", R"([{"names": ["a"]}, {"names": ["a"]}])", "twice"},
        {"character_respawn_areas", R"([{"names": ["a", "a"]}])", "twice"},
        {"animals", R"([{"paths": [5]}])", "not an object"},
    };
    for (const auto& [key, value, reason] : cases) {
        const Log::Recorder log;
        EXPECT_FALSE(map.Initialize(Json::Parse(SMALL_MAP).Set(key, Json::Parse(value)))) << reason;
        EXPECT_TRUE(log.Has(ELog::ERROR, reason)) << log.Text();
        EXPECT_EQ(map.MapSize(), (TileIndexer{9, 9}));
        EXPECT_EQ(GameConfig::WORLD_TILE_ROW_COUNT, 9);
    }
}

TEST_F(MapFiles, ACutFileIsRefusedWhereverItEnds) {
    const Log::Recorder log;
    const std::string file = Crypto::ToBase64(Json::Parse(SMALL_MAP).ToBinary());
    for (std::size_t length = 0; length + 4 <= file.size(); ++length)
        EXPECT_FALSE(map.InitializeFromFile(file.substr(0, length))) << length;
    EXPECT_FALSE(map.InitializeFromFile("<html>not found</html>"));
    EXPECT_FALSE(map.InitializeFromFile(Crypto::ToBase64("\x09")));
    EXPECT_TRUE(log.Has(ELog::ERROR, "Error deserializing JSON. Unknown tag: 9"));
}

TEST_F(MapFiles, FuzzedOnesAreRefusedOrCanBeWalkedOn) {
    Fuzz({Json::Parse(SMALL_MAP).ToBinary()}, [&](const std::string& bytes) {
        const Log::Recorder log;
        const TileIndexer before = map.MapSize();
        if (!map.InitializeFromFile(Crypto::ToBase64(bytes))) {
            EXPECT_TRUE(log.Has(ELog::ERROR, "refused"));
            EXPECT_EQ(map.MapSize(), before);
            return false;
        }
        WorldArea areas;
        areas.AddAreaObject(map.AreaData());
        WorldGrid grid;
        grid.Init(map.MapSize().x, map.MapSize().y);
        grid.ForEach([&](GridNode*, int x, int y) {
            if (const Tile* tile = map.BaseTiles().Get(x, y)) grid.AddTile(*tile, true, areas.GetAreaName(tile->Index));
        });
        for (const auto& [group, tiles] : map.Covers())
            for (const Tile& tile : tiles) grid.AddTile(tile, true, group);
        Pathfinding().FindPath(grid, {0, 0, {}, {98, 0, 49}, {}, {}}, [](PathResult) {});
        return true;
    });
}

TEST_F(MapFiles, TheFirstWorldIsReadFromItsBuiltFile) {
    ASSERT_TRUE(map.InitializeFromFile(Files::ReadContent("cdn/data/tiled.txt").value_or("")));
    for (int x = 0; x < map.MapSize().x; ++x)
        for (int y = 0; y < map.MapSize().y; ++y) ASSERT_TRUE(map.BaseTiles().Get(x, y)) << x << "," << y;
    EXPECT_EQ(map.BaseTiles().Get(24, 30)->Name, "");
    EXPECT_TRUE(map.BaseTiles().Get(25, 30)->Name.starts_with("tile_cobble"));

    WorldArea areas;
    areas.AddAreaObject(map.AreaData());
    EXPECT_EQ(areas.GetAreaName(map.StructureList().Find("BAKERY")->Index), "area1");
    EXPECT_EQ(areas.GetAreaName(map.StructureList().Find("MILL")->Index), "area2");
}

// tools/maps, with the first world's tiles and buildings.
class MapTexts : public MapFiles {
protected:
    // What the tool has to say; when that is nothing, the map has read its file.
    std::string Build(const std::string& lines) {
        const std::string folder = Files::TemporaryFolder();
        Files::Write(folder + "/world_1.map", "size 8 8\ng tile_grass_1\n~ -\nground g 0..7,0..6\n" + lines);
        const std::string tool = "python3 -B '" + Files::ContentFolder() + "/../tools/maps'";
        if (std::system(("cd '" + folder + "' && " + tool + " . world_1.map 2> errors").c_str()) != 0)
            return *Files::Read(folder + "/errors");
        EXPECT_TRUE(map.InitializeFromFile(*Files::Read(folder + "/cdn/data/tiled.txt")));
        return "";
    }
};

TEST_F(MapTexts, BecomeRecords) {
    ASSERT_EQ(Build(R"(ground ~ 0..7,7
ground at 1,2
    ~ .
    g ~
structure HOUSE cottage 4,5 size=3,3 stand=0,-1 bubble=5,90
    tap Idle_1 popup=Shop with=NPC
    blocks Idle_2 1,0
scenery bush 0.4,0 0,4..5
)"),
              "");
    EXPECT_EQ(map.BaseTiles().Get(1, 3)->Name + map.BaseTiles().Get(2, 2)->Name, "");
    EXPECT_EQ(map.BaseTiles().Get(2, 3)->Name, "tile_grass_1");

    const StructureData& house = *map.StructureList().Find("HOUSE");
    EXPECT_EQ(house.Areas.Get("Idle_1")->size(), 6u) << "not the row in the sea";
    EXPECT_EQ(*house.Areas.Get("Idle_2"), (std::vector<TileIndexer>{{1, 0}}));
    EXPECT_EQ(house.DepthIndex, (TileIndexer{1, 1}));
    EXPECT_EQ(house.DestPosition, (Vector2{4, 4}));
    EXPECT_TRUE(house.Interactable && !house.IsIgnoreLandingPoint && house.Edge.Contains({0, 150}));
    EXPECT_EQ(house.ScriptData.Get("Idle_1").PopupName, "Shop");

    const auto& bushes = map.EnvStructureList();
    ASSERT_EQ(bushes.size(), 3u);
    EXPECT_NEAR(bushes[0].DetailPosition.x, 13.8, 0.01);
    EXPECT_FALSE(bushes[0].Interactable);
    EXPECT_NE(bushes[1].Name, bushes[2].Name);
}

const std::pair<const char*, const char*> MISTAKES[] = {
    {"scenery castle 1,1", ":5: error: there is no building \"castle\""},
    {"x tile_lava", ":5: error: there is no tile \"tile_lava\""},
    {"structure A bush 7,1 size=2,1", ":5: error: the cell 8,1 lies outside"},
    {"scenery bush 1,7", ":5: error: the cell 1,7 has no ground"},
    {"structure A bush 1,1\ncarpet A bush 2,2", ":6: error: \"A\" is given twice"},
    {"", "the cell 0,7 has no ground"},
};

class MapMistakes : public MapTexts, public testing::WithParamInterface<std::pair<const char*, const char*>> {};

TEST_P(MapMistakes, AreRefusedWithTheirLine) {
    const auto [lines, error] = GetParam();
    EXPECT_PRED_FORMAT2(testing::IsSubstring, error, Build(lines));
}

INSTANTIATE_TEST_SUITE_P(Each, MapMistakes, testing::ValuesIn(MISTAKES));

}  // namespace
