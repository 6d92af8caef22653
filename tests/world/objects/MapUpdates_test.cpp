/*
 * Checks how the map follows saved progress, the camera and scripted events: which objects exist,
 * which of them are animated and which skin they wear. Remember writes a structure record into the
 * shared server model and announces it, so calling it before Open shapes the boot and calling it
 * later shapes a following update. Pan moves the camera and runs frames, after which Look and
 * Moves read the outcome from the objects. UpdateLock holds back those camera updates, which lets
 * a test run a creation pass by hand.
 */
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "world/Town.h"
#include "world/camera/WorldCameraController.h"
#include "world/ground/TileSetObject.h"
#include "world/touch/WorldTouchController.h"

namespace {

class MapUpdates : public Town {
protected:
    void Open() {
        ASSERT_TRUE(Boot());
        objects = map->ObjectManager();
    }
    // Set puts a fresh record in place of an earlier one and returns the stored pointer, so the
    // fields are filled in before Dispatch tells the listeners.
    static void Remember(const std::string& id, bool stands, const std::string& animation = "") {
        auto& stat = ServerModel::Instance().structure_stat_set.Set(id, std::make_shared<ServerDatas::StructureStat>());
        stat->id = id;
        stat->enable = stands;
        stat->animation = animation;
        ServerModel::Instance().Dispatch(ServerModel::EEventListenerKey::structure_stat_set);
    }
    void Pan(TileIndexer cell) {
        const Vector3 place = ExtensionMethod::ConvertToWorldPosition(cell);
        WorldCameraController::Instance()->SetCameraPosition(place.x, place.y);
        Frames(3);
    }
    bool Moves(std::string_view id) const {
        return objects->GetObject(id)->Building()->GetComponent<Animator>()->IsEnabled();
    }
    // The layer becomes part of the text: ROOF at Complete_1 on layer 2 reads Complete_1_2. An
    // object that was not created or has been removed reads absent.
    std::string Look(std::string_view id) const {
        const auto object = objects->GetObject(id);
        return object ? WorldObject::ConvertAnimationId(object->CurrentAniId(), object->CurrentLayer()) : "absent";
    }
};

TEST_F(MapUpdates, TheBootShowsTheTownAsThePlayerLeftIt) {
    Remember("WOOD", false);
    Remember("ROOF", true, "Complete_1");
    Remember("MENU", true, "Complete_1");
    auto& skins = ServerModel::Instance().structure_skins_set;
    skins.Set("ROOF", std::make_shared<ServerDatas::StructureSkins>())->data["ROOF_2"].use = true;
    skins.Set("FRONT", std::make_shared<ServerDatas::StructureSkins>())->data["WITHDRAWN"].use = true;
    OpenWindow();
    Open();
    Picture("booted");

    EXPECT_EQ(Look("WOOD"), "absent");
    EXPECT_EQ(Look("TABLE_1"), "absent");
    EXPECT_EQ(Look("ROOF"), "Complete_1_2");
    EXPECT_EQ(Look("MENU"), "Complete_1");
    EXPECT_EQ(Look("FRONT"), "Idle_1");
    const Rect view = WorldCameraController::Instance()->CameraRect(1);
    int inView = 0;
    for (const auto& record : map->Map()->EnvStructureList()) {
        if (!MapSlices::Overlaps(view, MapSlices::EdgeOf(record))) continue;
        ++inView;
        EXPECT_TRUE(objects->GetObject(record.Name)->HasBuilding()) << record.Name;
    }
    EXPECT_GT(inView, 20);
}

TEST_F(MapUpdates, PanningCreatesWhatComesIntoViewAndRestsWhatLeavesIt) {
    Open();
    const auto bakery = objects->GetObject("BAKERY");
    map->mainCamera()->size = 240;
    Pan({52, 12});
    EXPECT_FALSE(Moves("BAKERY"));

    // MENU becomes due while the camera is far off. Moving on by one cell, to 52,13, runs the
    // frames again but must still create nothing there.
    Remember("MENU", true, "Complete_1");
    Pan({52, 13});
    EXPECT_EQ(Look("MENU"), "absent");
    objects->UpdateLock = true;
    Pan({33, 34});
    EXPECT_EQ(Look("MENU"), "absent");
    EXPECT_FALSE(Moves("BAKERY"));

    objects->UpdateLock = false;
    // The lock is lifted before a further pan, which then both creates MENU and sets BAKERY moving
    // again.
    Pan({33, 35});
    EXPECT_TRUE(objects->GetObject("MENU")->HasBuilding() && Moves("BAKERY"));
    EXPECT_EQ(objects->GetObject("BAKERY"), bakery);

    objects->RemoveObject("WOOD", "Remove_1", {}, false);
    Wait(2);
    Statics::Instance().world_structure.Remove("STALL");
    Pan({33, 34});
    EXPECT_EQ(Look("WOOD"), "absent") << "what the story took away doesn't come back";
}

TEST_F(MapUpdates, TheRoutinesCreateOnlyAFewInEachFrameWhateverHappensToTheSlices) {
    SetSystem("world_map_object_creation_count_per_frame", "3");
    Open();
    for (const char* id : {"TABLE_1", "TABLE_2", "TABLE_3", "PLANTER_1", "PLANTER_2", "PLANTER_3", "MENU"})
        Remember(id, true, "Complete_1");
    objects->UpdateLock = true;
    int count = objects->ObjectList().Count();
    const auto pass = objects->StartRoutine(objects->Co_UpdateStructures({-5000, 0, 10000, 5000}, SYNC));
    std::string created;
    for (int frame = 0; frame < 4; ++frame, Frames(1)) {
        const int now = objects->ObjectList().Count();
        created += std::to_string(now - std::exchange(count, now));
        // Each call replaces a record and notifies the listeners in mid-pass, and the pass must
        // neither restart nor skip anything because of it.
        Remember("WOOD", true, "Idle_1");
    }
    // Seven structures at three a frame give 3, 3, 1 and then 0. The first 3 are counted before a
    // frame has run, so the pass begins its work inside StartRoutine.
    EXPECT_EQ(created, "3310");
    EXPECT_FALSE(pass);
}

TEST_F(MapUpdates, AnAreaOpens) {
    OpenWindow();
    BuildTown();
    LookAt({42, 30});
    const auto mill = objects->GetObject("MILL")->Building()->GetComponentInChildren<SpriteRenderer>();
    objects->OpenArea(7);
    Picture("area_closed");
    EXPECT_EQ(mill->color, WorldObject::dimmedColor);
    EXPECT_LT(Warmth({47, 34}), 0) << "mist";

    objects->OpenArea(2);
    Picture("area_open");
    EXPECT_GT(Warmth({47, 34}), 20);
    EXPECT_EQ(mill->color, Color());
    EXPECT_TRUE(std::ranges::all_of(objects->ObjectList(), [](auto& entry) { return entry.value->Opened(); }));
}

TEST_F(MapUpdates, AnEventsSkinIsShownAndThenThePlayerHasTheMapBack) {
    BuildTown();
    const auto touch = WorldTouchController::Instance();
    const auto& skins = Statics::Instance().world_structure_skin_v2;
    // The text's first two numbers end up as cell 32,34, so 32.4 goes down and 33.6 goes up. Touch
    // is off while the building animation runs and is back once the roof has changed to
    // Complete_1.
    objects->SetWorldMapSkin(Show("ROOF", "Complete_1"), skins.Get("ROOF_3"), "32.4,33.6,0.5");
    Wait(1.2);
    EXPECT_EQ(Look("ROOF"), "Build_1_3");
    EXPECT_FALSE(touch->TouchEnable());
    const Vector2 aim = ExtensionMethod::ConvertToWorldPosition({32, 34});
    EXPECT_LT((Vector2(map->mainCamera()->transform->Position()) - aim).Length(), 1);
    EXPECT_NEAR(map->mainCamera()->size, 330, 1);
    Wait(1);
    EXPECT_EQ(Look("ROOF"), "Complete_1_3");
    EXPECT_TRUE(touch->TouchEnable());

    objects->SetWorldMapSkin(Show("PAVING", "Complete_1"), skins.Get("PAVING_2"), "null");
    Wait(1.2);
    EXPECT_TRUE(objects->TileCoverSet["PAVING"]["2"]->gameObject->IsActive() && touch->TouchEnable());

    int completions = 0;
    // The callback belongs to the call as a whole, not to each member of the group, so a counter
    // is used to catch one run per object.
    objects->SetResultAnimation(objects->GetObject("WEEDS_1"), *skins.Get("ROOF_1"), [&] { ++completions; });
    Wait(3);
    EXPECT_EQ(completions, 1) << "for a group of six";
}

}  // namespace
