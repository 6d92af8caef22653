/*
 * Covers the map editor from its data to its overlays. The shapes are compared with the JSON they
 * leave, and the grid with the lines it would draw, both without a world. The overlay tests boot
 * the world first and load the editor's scene on top of it, then move the pointer or type a search
 * and read what the editor shows.
 */
#include <gmock/gmock.h>

#include "Headless.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "tools/mapeditor/GizmoGrid.h"
#include "tools/mapeditor/MissionEditorScrollView.h"
#include "tools/mapeditor/MousePositionText.h"
#include "tools/mapeditor/SideEditorMenu.h"
#include "tools/mapeditor/WorldMapEditorShapes.h"
#include "world/TilePlaces.h"
#include "world/WorldScene.h"
#include "world/camera/CameraUtil.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/WorldObjectManager.h"

using testing::Contains;
using testing::ElementsAre;

TEST(MapEditorShapes, LeaveTheirPartOfTheMapFile) {
    // The names are split at the comma, and the numbers of a cell are written as text.
    EXPECT_EQ(WorldMapEditorPolygon("Idle_1,Walk_2", {{3, 4}}).ToJson().WriteCompact(),
              R"({"names":["Idle_1","Walk_2"],"indexes":[{"x":"3","y":"4"}]})");
    // Without names Idle_1 is put in, and without cells the key for them is left out.
    EXPECT_EQ(WorldMapEditorPolygon().ToJson().WriteCompact(), R"({"names":["Idle_1"]})");
    // The direction is written as its number, unlike the character type below, which is written by
    // name.
    EXPECT_EQ(WorldMapEditorPolygonDirection({5, 6}, EWalkingAnimalDirection::RIGHT_DOWN).ToJson().WriteCompact(),
              R"({"index":{"x":"5","y":"6"},"direction":"2"})");
    EXPECT_EQ((BaseWorldMapEditorContainerAnimationScriptPair{"", "", "tap", "Idle_1", ECharacterType::NPC}
                   .ToJson()["with_character_type"]
                   .AsText()),
              "NPC");
    // Right and top are the start plus the size: 2 + 4 = 6 and 3 + 5 = 8.
    const WorldMapEditorRect rect({2, 3, 4, 5});
    EXPECT_THAT((std::vector{rect.leftIndex(), rect.rightIndex(), rect.bottomIndex(), rect.topIndex()}),
                ElementsAre(2, 6, 3, 8));
}

TEST(GizmoGridLines, LieAroundTheirPivot) {
    Engine::Reset();
    GizmoGrid& grid = *GameObject::Create("Grid")->AddComponent<GizmoGrid>();
    grid._horizontalLineCount = 0;
    grid._gridType = GizmoGrid::EGridType::SPACE;
    grid._pivotX = 10;
    // One line lies on the pivot and the rest are shared equally by both sides, so an even count
    // loses one: 4 gives 1 + 1 + 1 = 3, and 5 gives 2 + 1 + 2.
    for (const auto& [count, lines] : {std::pair(3u, 3u), {4u, 3u}, {5u, 5u}}) {
        grid._verticalLineCount = count;
        EXPECT_EQ(grid.Lines().size(), lines) << count;
    }
    // The third line lies 100 to the left of the pivot: 10 - 100 = -90. It runs upright.
    EXPECT_EQ(grid.Lines()[2].point, (Vector2{-90, 0}));
    EXPECT_EQ(grid.Lines()[2].direction, (Vector2{0, 1}));
    grid._gridType = GizmoGrid::EGridType::CUSTUME;
    grid._verticalLine = {5};
    // Custom lines are offsets from the pivot too: 10 + 5 = 15.
    EXPECT_EQ(grid.Lines().at(0).point, (Vector2{15, 0}));
    Engine::Reset();
}

class MapOverlays : public WorldScene {
protected:
    // The editor's scene is added and doesn't replace the world, which has to stay for the
    // overlays to work on.
    void Open() {
        OpenWindow();
        UseTexts("en");
        ASSERT_TRUE(Boot());
        Scene::LoadAdditive("SideEditor");
        Frames(3);
    }
};

TEST_F(MapOverlays, TellTheCellUnderThePointer) {
    Open();
    // The text starts switched off, so the search has to include inactive objects.
    const auto text = GameObject::FindComponent<MousePositionText>(true);
    EXPECT_FALSE(text->gameObject->IsActiveSelf());
    text->gameObject->SetActive(true);
    // Turns the cell into a place in the world and that into a point on the screen, then gives the
    // overlay two frames to follow the pointer.
    const auto shownAt = [&](TileIndexer cell) {
        Input::MoveTo(CameraUtil::Camera()->WorldToScreen(ExtensionMethod::ConvertToWorldPosition(cell)), Input::MOUSE);
        Frames(2);
        return text->gameObject->GetComponentInChildren<Label>()->GetText();
    };
    // Both cells are set by the test, so the result doesn't depend on what the map has there.
    map->ObjectManager()->Grid()->Get(33, 35)->walkable = true;
    map->ObjectManager()->Grid()->Get(33, 36)->walkable = false;
    EXPECT_EQ(shownAt({33, 35}), "33,35");
    EXPECT_EQ(shownAt({33, 36}), "33,36 - Not Available");
}

TEST_F(MapOverlays, FindMissionsByTheirIdsAndNames) {
    const auto add = [](const std::string& id, const std::string& name, const std::string& world) {
        auto row = std::make_shared<ServerStatics::Mission>();
        row->id = id;
        row->name = name;
        row->world_id = world;
        Statics::Instance().mission.Set(id, row);
    };
    Open();
    // Cleared after the start and before the tab is opened, so the list can hold only the three
    // rows below.
    Statics::Instance().mission.Clear();
    add("BRIDGE", "BT_OK", "world_1");
    add("TOWER", "Bell", "world_1");
    add("HILL", "Bell", "world_2");
    Tap(GameObject::Find("TabMissions")->transform->Position());  // over everything, units are pixels
    Frames(2);
    const auto list = GameObject::FindComponent<MissionEditorScrollView>();
    // HILL belongs to another world and is not offered.
    EXPECT_THAT(list->DataList(), ElementsAre("BRIDGE", "TOWER"));
    // The search ignores case and looks at ids and names alike. "bell" finds only TOWER, as HILL
    // of world_2 stays out even with that name.
    for (const auto& [sought, found] : {std::pair("bridg", "BRIDGE"), {"bell", "TOWER"}}) {
        const auto field = GameObject::Find("Search")->GetComponent<InputField>();
        // Goes through the whole edit, with the field entered, filled and left again, before the
        // list is read.
        field->OnSelect();
        field->SetText(sought);
        field->OnDeselect();
        EXPECT_THAT(list->DataList(), ElementsAre(found));
    }
}
