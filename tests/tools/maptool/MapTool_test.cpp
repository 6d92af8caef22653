/*
 * Works the map tool as a developer would: a map is picked in the file dialog, loaded and compared
 * with the table of structures. The comparison runs both ways, and its findings are read from the
 * label named Log, where an empty text means that all fits. Loading a map changes the measures in
 * GameConfig, and the tests change the table, so the fixture puts back the measures and empties
 * the table at the end. One test follows the picked path through the restart of the game.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "Headless.h"
#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/files/Files.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "engine/values/Fields.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "tools/files/FileBrowserPanel.h"
#include "tools/maptool/TiledLoadDataUI.h"
#include "tools/maptool/TiledValidation.h"

namespace {

class MapTool : public Headless {
protected:
    MapTool() {
        OpenWindow();
        Scene::Load("MapTool");
        Frames(2);
        folder = Files::TemporaryFolder() + "/maps";
        Files::MakeFolder(folder);
    }
    ~MapTool() override {
        // These are shared by the whole program and overwritten by a loaded map, so a later test
        // would otherwise start with the size of this one.
        GameConfig::WORLD_TILE_ROW_COUNT = GameConfig::WORLD_TILE_COL_COUNT = 50;
        GameConfig::TILE_WIDTH = GameConfig::TILE_HEIGHT = 68;
        Statics::Instance().world_structure.Clear();
    }

    static void Press(std::string_view name) { Tap(WindowPoint(GameObject::Find(name)->transform->Position())); }
    // Taps the first label with exactly this text. If none is there, the test is marked as failed
    // but goes on.
    static void PressRow(std::string_view text) {
        for (const auto& label : GameObject::FindComponents<Label>())
            if (label->GetText() == text) {
                Tap(WindowPoint(label->transform->Position()));
                return Frames(2);
            }
        ADD_FAILURE() << text << " is not in view";
    }
    static std::string Report() { return GameObject::Find("Log")->GetComponent<Label>()->GetText(); }
    // Writes the same file each time, so a report that names the file says test.json.
    std::string Check(const std::string& text) {
        Files::Write(folder + "/test.json", text);
        GameObject::FindComponent<TiledValidation>()->Validate(folder + "/test.json");
        return Report();
    }

    std::string folder;
};

// An empty text makes a map without layers.
std::string MapOf(const std::string& layers) {
    return R"({"width": 4, "height": 4, "tilewidth": 20, "tileheight": 10, "layers": [)" + layers + "]}";
}

// The names are parted by spaces: "HOUSE BARN" makes two objects.
std::string ObjectsNamed(const std::string& layer, const std::string& names) {
    std::string objects;
    for (const std::string& name : Text::Split(names, ' '))
        objects += (objects.empty() ? "" : ",") + (R"({"name": ")" + name) + "\"}";
    return R"({"type": "objectgroup", "name": ")" + layer + R"(", "objects": [)" + objects + "]}";
}

}  // namespace

// Picked in the dialog, as a developer does it.
TEST_F(MapTool, TheGamesOwnMapFitsItsTable) {
    // Turns the game's map into JSON with the project's script. The paths are relative, so the
    // test has to run from the root of the project. The variable keeps Python from leaving its
    // cache files there.
    ASSERT_EQ(
        std::system(("PYTHONDONTWRITEBYTECODE=1 tools/maps --json '" + folder + "' content/maps/world_1.map").c_str()),
        0);
    // With an empty table there would be little to miss, and the empty report below would prove
    // nothing.
    ASSERT_GT(Statics::Instance().world_structure.Count(), 20);
    FileBrowserPanel::OpenFile({.startFolder = folder, .pattern = "*.json", .onPicked = [](const std::string& path) {
                                    GameObject::FindComponent<TiledValidation>()->Validate(path);
                                }});
    Frames(3);
    PressRow("world_1.json");
    Press("BTN_select");
    Frames(2);
    EXPECT_FALSE(GameObject::FindComponent<FileBrowserPanel>());
    EXPECT_EQ(Report(), "");
    // The size is no longer the usual 50, so the map really was loaded.
    EXPECT_EQ(GameConfig::WORLD_TILE_ROW_COUNT, 64);
}

TEST_F(MapTool, TheReportNamesWhatIsMissingOnEitherSide) {
    auto& table = Statics::Instance().world_structure;
    table.Clear();
    // Structures are looked for in the object layers and a TileCover among the tile layers. RUG
    // has another type and appears nowhere in the report.
    for (const auto& [id, type] :
         {std::pair("HOUSE", "Structure"), {"BARN", "Structure"}, {"PATH", "TileCover"}, {"RUG", "Carpet"}}) {
        auto row = std::make_shared<ServerStatics::WorldStructure>();
        FromJson(Json::Object().Set("id", id).Set("type", type), *row);
        table.Set(id, row);
    }
    // The brace at the end closes the layer in which this is put.
    const std::string cells = R"("width": 0, "height": 0, "data": []})";
    // Only HOUSE is in the table and in both layers, so it is not mentioned. BARN lacks a size and
    // is reported twice, once from the table and once from the building layer. WELL and TOWER are
    // each in one layer only and not in the table. SAND has no row, while the layer Default needs
    // none.
    EXPECT_EQ(Check(MapOf(ObjectsNamed("building", "HOUSE BARN WELL") + "," +
                          ObjectsNamed("building size", "HOUSE TOWER") + R"(, {"type": "tilelayer", "name": "SAND", )" +
                          cells + R"(, {"type": "tilelayer", "name": "Default", )" + cells)),
              "\"Area\" Layer가 존재하지 않습니다..\n"
              "BARN가 building size layer에 존재하지 않습니다.(From Static)\n"
              "PATH가 TileLayer로 존재하지 않습니다.(From Static)\n"
              "BARN가 building size layer에 존재하지 않습니다.(From building)\n"
              "WELL가 Static에 존재하지 않습니다.(From building)\n"
              "WELL가 building size layer에 존재하지 않습니다.(From building)\n"
              "TOWER가 Static에 존재하지 않습니다.(From size)\n"
              "TOWER가 building layer에 존재하지 않습니다.(From size)\n"
              "SAND가 Static에 존재하지 않습니다.(From TileLayer)\n");
    // Without its layers a map gets only these four lines, and the rows of the table are not
    // reported one by one.
    EXPECT_EQ(Check(MapOf("")),
              "\"building\" Layer가 존재하지 않습니다..\n\"building size\" Layer가 존재하지 않습니다..\n"
              "\"Area\" Layer가 존재하지 않습니다..\n\"Default\" Layer가 존재하지 않습니다..\n");
    EXPECT_EQ(Check("a picture"), "지원하지 않는 파일입니다.\n");
    // A layer of 2 x 2 needs four cells and has one. The reason goes into the report and the log,
    // with the name of the file.
    EXPECT_THAT(Check(MapOf(R"({"type": "tilelayer", "width": 2, "height": 2, "data": [1]})")),
                testing::HasSubstr("test.json: Not enough tile nodes to fill data"));
    ExpectLog(ELog::ERROR, "test.json: Not enough tile nodes");
}

TEST_F(MapTool, ThePickedMapIsRememberedAndTheGameStartsAnew) {
    // Nothing may be remembered beforehand, or the last check could pass without the pick.
    EXPECT_EQ(TiledLoadDataUI::savedFilePath(), std::nullopt);
    Files::Write(folder + "/hill.json", "{}");
    const auto screen = GameObject::FindComponent<TiledLoadDataUI>();
    screen->OnLoad();
    Frames(3);
    GameObject::FindComponent<FileBrowserPanel>()->browser->setDirectory(folder);
    Frames(2);
    PressRow("hill.json");
    Press("BTN_select");
    Frames(3);
    // The pick loads the title scene, and the path is still known there.
    EXPECT_EQ(Scene::Active().Name(), "Title");
    EXPECT_EQ(TiledLoadDataUI::savedFilePath(), folder + "/hill.json");
}
