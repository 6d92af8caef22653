/*
 * Builds whole towns and checks that map records, static rows and the player's own records agree
 * on what stands, what it looks like and which cells it blocks. The tests add rows and records to
 * Statics and ServerModel, which the map code reads, either before the boot or after it. Creation
 * goes through the object manager, at once or through a queue of buildings that later frames work
 * off. Failures are covered too: a missing row, record or resource must not hold up a caller's
 * completion.
 */
#include "world/objects/WorldObjectManager.h"

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Collider.h"
#include "world/Town.h"
#include "world/ground/TileSetObject.h"

namespace {

class MapBuilding : public Town {
protected:
    // Counts by id over all slices, so a structure that crosses a border counts once for each
    // slice that lists it, and 0 means that none does.
    int SlicesWith(std::string_view id) const {
        int slices = 0;
        for (const auto& [slice, rows] : objects->StructureSlicing())
            slices += int(std::ranges::count(rows, id, &ServerStatics::WorldStructure::id));
        return slices;
    }

    // Covers are matched by the name of their game object, not by their index in the set. A name
    // that fits none of them hides them all.
    void Pave(const std::string& skin) {
        for (const auto& [index, cover] : objects->TileCoverSet["PAVING"])
            cover->gameObject->SetActive(cover->gameObject->name == skin);
    }
};

TEST_F(MapBuilding, TheTownIsDrawnBrokenAndMended) {
    OpenWindow();
    BuildTown();
    LookAt({33, 35});
    Picture("broken");
    EXPECT_LT(Warmth({47, 34}), 0) << "behind the fence";
    EXPECT_GT(Warmth({38, 31}), 20);

    for (const char* id : {"TEAROOM", "MILL"}) Show(id, "Work_1");
    for (const char* id : {"ROOF", "GATE", "FOUNTAIN", "GRAIN_BOAT"}) Show(id, "Build_1");
    Wait(1.05);
    Picture("work");

    for (const char* id : {"WOOD", "LADDER"}) objects->RemoveObject(id, "Remove_1", {}, false);
    for (const auto& [id, row] : Statics::Instance().world_structure)
        if (id != "WOOD" && id != "LADDER") Show(id, "Complete_1");
    Pave("PAVING_1");
    Wait(2);
    Picture("mended");

    for (const int layer : {2, 3}) {
        for (const char* id : {"ROOF", "FRONT"}) Show(id, "Idle_1", layer);
        Pave("PAVING_" + std::to_string(layer));
        LookAt({33, 35}, layer == 2 ? 240 : 700);
        Picture("skin" + std::to_string(layer));
    }
}

class EveryWorld : public Town, public testing::WithParamInterface<GameConfig::EWorldInfo> {
protected:
    // Town is constructed before the other base, but GetParam is static and the parameter is set
    // before the fixture exists, so it can be read here.
    EveryWorld() : Town(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, EveryWorld, testing::Values(GameConfig::world_1, GameConfig::world_2));

TEST_P(EveryWorld, HasARecordForEachRowAndAnIconAndALookForEachSkin) {
    BuildTown();
    const auto& statics = Statics::Instance();
    for (const auto& [id, row] : statics.world_structure) EXPECT_TRUE(Show(id, "Idle_1")->HasBuilding()) << id;
    // The loop above finds rows without an object; equal counts also catch map records left
    // without a row.
    EXPECT_EQ(map->Map()->StructureList().Count() + map->Map()->CarpetList().Count(), statics.world_structure.Count());

    int skins = 0;
    for (const auto& [id, skin] : statics.world_structure_skin_v2) {
        const auto group = objects->GetGroup(skin->target_group_id);
        if (group.empty()) continue;  // of the other world
        ++skins;
        const std::string icons = AssetbundleUrlExtension::GetPath(skin->icon_assetbundle_id);
        EXPECT_TRUE(WorldMapAssetBundleManager::GetObject<Sprite>(icons, skin->icon)) << id;
        // A group with tile covers has no animations to play, so its look is tested by starting
        // the cover's particles, with the layer number as the key.
        if (const auto* covers = objects->TileCoverSet.Find(skin->target_group_id)) {
            covers->Get(std::to_string(skin->layer_id))->CreateTileCoverParticle({}, objects->transform, id);
            continue;
        }
        for (const char* key : {skin->selection_ani_key, skin->building_ani_key}) {
            const auto object = Show(group.front()->Id(), key, skin->layer_id);
            EXPECT_TRUE(object->AnimatorIsPlaying(WorldObject::ConvertAnimationId(key, skin->layer_id))) << id << key;
        }
    }
    EXPECT_GE(skins, 9);
}

TEST_F(MapBuilding, OnlyTheCoverInUseIsShown) {
    const auto owned = std::make_shared<ServerDatas::StructureSkins>();
    owned->data["PAVING_1"].use = false;
    owned->data["PAVING_2"].use = true;
    ServerModel::Instance().structure_skins_set.Set("PAVING", owned);
    ASSERT_TRUE(Boot());
    std::string shown;
    for (const auto& [index, cover] : map->ObjectManager()->TileCoverSet["PAVING"])
        if (cover->gameObject->IsActive()) shown += index;
    EXPECT_EQ(shown, "2");
}

TEST_F(MapBuilding, ABuildingThatCannotBeLoadedCostsOnlyItsPicture) {
    BuildTown();
    const BaseMapObjectData lost(Json::Parse(R"({"name": "lost", "resource_name": "castle", "interactable": true,
        "index": {"x": 26, "y": 3}, "edge": {"x": -20, "y": 0, "w": 40, "h": 40},
        "areas": [{"names": ["Idle_1"], "indexes": [{"x": 0}]}]})")),
        farther(Json::Parse(R"({"name": "farther", "resource_name": "bush", "index": {"x": 26, "y": 0}})")),
        unasked(Json::Parse(R"({"name": "unasked", "resource_name": "bush", "index": {"x": 27, "y": 0}})"));
    LookAt({26, 9});
    Log::Recorder log;
    objects->CreateEnvStructure(&lost, ASYNC);
    objects->CreateEnvStructure(&farther, ASYNC);
    objects->CreateEnvStructure(&unasked, NONE);
    const auto object = objects->GetObject("lost");
    // Asking again on each of twenty frames must not repeat the error of the failed load, which is
    // counted as one below.
    for (int frame = 0; frame < 20; ++frame, Frames(1)) object->UpdateBuildingObject(ASYNC);

    EXPECT_TRUE(objects->GetObject("farther")->HasBuilding() && objects->GetObject("unasked")->HasBuilding());
    EXPECT_TRUE(log.Has(ELog::ERROR, "castle\n"));
    EXPECT_EQ(log.Count(ELog::ERROR), 1) << log.Text();
    EXPECT_FALSE(object->HasBuilding() || objects->GetTile(26, 3)->walkable);
    // The edge spans x -20 to 20 and y 0 to 40, so an offset of 20 hits its middle. The object can
    // be found there even without a picture.
    EXPECT_EQ(Collider::At(object->transform->Position() + Vector3(0, 20)), object->GetComponent<Collider>());
    bool isComplete = false;
    // With no building to animate, the completion has to come inside the call, as no frame runs
    // before the check.
    object->ChangeAnimation("Build_1", 0, [&] { isComplete = true; });
    EXPECT_TRUE(isComplete);
}

TEST_F(MapBuilding, BuildingsComeNearestFirst) {
    BuildTown();
    LookAt({30, 27});
    std::string order;
    const std::string bundle = AssetbundleUrlExtension::GetPath("world1");
    for (const std::string id : {"TABLE_2", "GRAIN_BOAT", "MENU", "PLANTER_1"}) {
        objects->CreateObject(id, "Idle_1", 0, {}, NONE);
        objects->AddAsyncWorldObjectBuilding([&order, id](Ref<Template>) { order += id + " "; }, bundle, "bush",
                                             objects->GetObject(id));
    }
    // Removing the object drops its waiting request, so PLANTER_1 is missing from the order.
    objects->RemoveObject("PLANTER_1", "", {}, false);
    Frames(10);
    EXPECT_EQ(order, "MENU GRAIN_BOAT TABLE_2 ");
}

TEST_F(MapBuilding, WhatCannotBeCreatedStillCompletes) {
    BuildTown();
    auto& rows = Statics::Instance().world_structure;
    // ELSEWHERE is a copy of WOOD's row under an id that the map has no record for, NO_TYPE is a
    // blank row and UNKNOWN has no row. All three must still call back.
    rows.Set("ELSEWHERE", std::make_shared<ServerStatics::WorldStructure>(*rows.Get("WOOD")))->id = "ELSEWHERE";
    rows.Set("NO_TYPE", std::make_shared<ServerStatics::WorldStructure>())->id = "NO_TYPE";
    int completions = 0;
    for (const char* id : {"UNKNOWN", "ELSEWHERE", "NO_TYPE"})
        objects->CreateObject(
            id, "Idle_1", 0, [&] { ++completions; }, SYNC);
    EXPECT_EQ(completions, 3);
    ExpectLog(ELog::ERROR, "WorldStructure : UNKNOWN");
    ExpectLog(ELog::ERROR, "값이 없음 : ELSEWHERE");

    bool wasThere = true;
    // The completion runs before MENU can be looked up, so a callback must not count on finding
    // the new object.
    objects->CreateObjectNow(
        "MENU", "Complete_1", 0, [&] { wasThere = bool(objects->GetObject("MENU")); }, SYNC);
    EXPECT_TRUE(!wasThere && objects->GetObject("MENU"));
}

TEST_F(MapBuilding, SceneryThatSharesANameIsLitAndBlocksItsCellsLikeAnyOther) {
    BuildTown();
    std::vector<EnvStructureData> twins;
    // Two records from areas that are still closed are copied, so that renaming them leaves the
    // map's own list alone.
    for (const EnvStructureData& record : map->Map()->EnvStructureList())
        if (twins.size() < 2 && !objects->CheckArea(record.Index)) twins.push_back(record);
    ASSERT_EQ(twins.size(), 2u);
    for (EnvStructureData& twin : twins) {
        twin.Name = "TWIN";
        // A list of one default cell stands for the twin's own place, which is why the weight
        // there rises by one.
        twin.Areas = {{"Idle_1", std::make_shared<const std::vector<TileIndexer>>(1)}};
        const auto weight = [&] { return objects->GetTile(twin.Index.x, twin.Index.y)->blockingWeight; };
        const int before = weight();
        objects->CreateEnvStructure(&twin, SYNC);
        EXPECT_EQ(weight(), before + 1);
    }

    objects->OpenArea(2);
    int lit = 0;
    // A lookup by id could give back only one of the twins, so all components are searched.
    for (const auto& object : GameObject::FindComponents<WorldObject>())
        lit += object->Id() == "TWIN" && object->Opened();
    EXPECT_EQ(lit, 2);
}

TEST_F(MapBuilding, SlicesFollowThePlayersStructures) {
    BuildTown();
    EXPECT_GT(SlicesWith("BAKERY"), 1) << "it straddles a border";
    EXPECT_EQ(SlicesWith("MENU"), 0);

    auto& model = ServerModel::Instance();
    // WOOD's enable is left unset, and NO_ROW is enabled below but has no static row. The dispatch
    // has to get through both.
    for (const std::string id : {"MENU", "WOOD", "NO_ROW"})
        model.structure_stat_set.Set(id, std::make_shared<ServerDatas::StructureStat>())->id = id;
    model.structure_stat_set.Get("MENU")->enable = model.structure_stat_set.Get("NO_ROW")->enable = true;
    model.Dispatch(ServerModel::EEventListenerKey::structure_stat_set);
    EXPECT_GT(SlicesWith("MENU"), 0);
    EXPECT_GT(SlicesWith("WOOD"), 0) << "by its row";

    EXPECT_FALSE(MapSlices::Overlaps({0, 0, 10, 10}, {10, 0, 5, 5}));
    // A negative size reaches backwards: 14 - 5 = 9 and 4 - 5 = -1, so the second rectangle covers
    // x 9 to 14 and y -1 to 4 and shares the strip from 9 to 10. In the case above, edges that
    // merely touch at 10 do not overlap.
    EXPECT_TRUE(MapSlices::Overlaps({0, 0, 10, 10}, {14, 4, -5, -5}));
}

TEST_F(MapBuilding, PlacesAreLookedUpOnTheGrid) {
    BuildTown();
    const Vector2 nearCell = Vector2(ExtensionMethod::ConvertToWorldPosition({45, 30})) + Vector2{20, 3};
    EXPECT_EQ(objects->FindGridNodeFromWorldPosition(nearCell), objects->GetTile(45, 30));
    EXPECT_EQ(objects->FindTileObjectFromWorldPosition({0, -500}), Vector3());
    EXPECT_EQ(objects->GetAreaName(TileIndexer{45, 30}), "area2");
    EXPECT_FALSE(objects->CheckArea(TileIndexer{45, 30}));
    EXPECT_TRUE(objects->CheckArea(TileIndexer{30, 30}));
}

}  // namespace
