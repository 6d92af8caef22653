#include "world/objects/WorldObject.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Collider.h"
#include "world/Town.h"
#include "world/animals/LandingPoint.h"
#include "world/animals/LandingPointManager.h"

namespace {

class WorldObjects : public Town {
protected:
    static std::string StateOf(Ref<WorldObject> object) {
        return object->gameObject->GetComponentInChildren<Animator>()->StateName();
    }
    static Ref<SpriteRenderer> SpriteOf(Ref<WorldObject> object) {
        return object->gameObject->GetComponentInChildren<SpriteRenderer>();
    }
    bool IsWalkable(int x, int y) const { return objects->GetTile(x, y)->walkable; }

    // What a finger finds so many units from the middle of a cell.
    static std::string Tapped(TileIndexer cell, Vector2 offset) {
        const auto collider = Collider::At(Vector2(ExtensionMethod::ConvertToWorldPosition(cell)) + offset);
        const auto object = collider ? collider->GetComponent<WorldObject>() : nullptr;
        return object ? object->Id() : "";
    }

    int completions = 0;
    const WorldObject::Completion count = [this] { ++completions; };
};

TEST(WorldObjectStates, AreNamedByAnimationAndLayer) {
    const std::tuple<const char*, int, const char*> cases[] = {
        {"Idle_1", 0, "Idle_1"}, {"Idle_1", 3, "Idle_1_3"}, {"Idle_1_2", 3, "Idle_1_3"}, {"T_Idle_1", 3, "T_Idle_1_3"},
        {"Idle", 3, "Idle"},     {"a_b_c_d", 3, "a_b_c_d"}, {"null", 3, "null"}};
    for (const auto& [id, layer, state] : cases) EXPECT_EQ(WorldObject::ConvertAnimationId(id, layer), state);
}

TEST_F(WorldObjects, ArePlacedSortedAndTappedByTheirRecords) {
    BuildTown();
    const auto bakery = objects->GetObject("BAKERY");
    EXPECT_EQ(ExtensionMethod::ConvertToIndex(bakery->Position()), (TileIndexer{34, 34}));
    EXPECT_LT((Vector2(bakery->CameraPivotPos() - ExtensionMethod::ConvertToWorldPosition({32, 32}))).Length(), 0.01);

    const std::pair<const char*, int> orders[] = {
        {"BAKERY", 1}, {"cottage@30,44", 0}, {"RING", -3}, {"quay_wall@25,30", -4}};
    for (const auto& [id, order] : orders) EXPECT_EQ(SpriteOf(objects->GetObject(id))->sortingOrder, order) << id;

    EXPECT_EQ(Tapped({32, 32}, {60, 80}), "BAKERY");
    EXPECT_EQ(Tapped({32, 32}, {-32, 30}), "DOOR");
    EXPECT_EQ(Tapped({32, 32}, {-110, 90}), "FRONT");
    EXPECT_EQ(Tapped({32, 32}, {-50, 200}), "ROOF");
    EXPECT_EQ(Tapped({30, 44}, {0, 60}), "") << "scenery";
}

TEST_F(WorldObjects, CompleteOnceWhenTheAnimationEndsOrIsReplaced) {
    BuildTown();
    const auto roof = objects->GetObject("ROOF");
    roof->ChangeAnimation("Build_1", 0, count);
    Wait(1.5);
    EXPECT_EQ(completions, 0);
    Wait(0.4);
    EXPECT_EQ(completions, 1);

    roof->ChangeAnimation("Build_1", 2, count);
    EXPECT_EQ(completions, 1) << "the first one doesn't come again";
    roof->ChangeAnimation("Idle_1", 3, count);
    EXPECT_EQ(completions, 2);
    EXPECT_EQ(StateOf(roof), "Complete_1_3");
    roof->ChangeAnimation("Open_1", 2, count);
    EXPECT_EQ(StateOf(roof), "Complete_1_3") << "a state that it lacks plays nothing";
    Frames(5);
    EXPECT_EQ(completions, 4);

    roof->ChangeAnimation("Build_1", 0, count);
    roof->SkipAnimated();
    Wait(3);
    EXPECT_EQ(completions, 5);
}

TEST_F(WorldObjects, ToggleOnlyToStatesThatTheyHave) {
    BuildTown();
    const auto fountain = objects->GetObject("FOUNTAIN");
    fountain->SwitchToggle();
    EXPECT_EQ(fountain->CurrentAniId(), "Idle_1");
    Show("FOUNTAIN", "Complete_1")->SwitchToggle();
    EXPECT_EQ(StateOf(fountain), "T_Complete_1");
    fountain->SwitchToggle();
    EXPECT_EQ(fountain->CurrentAniId(), "Complete_1");
}

TEST_F(WorldObjects, BlockTheCellsOfTheirAnimationWhileAnyOfThemStands) {
    BuildTown();
    EXPECT_FALSE(IsWalkable(39, 29) || IsWalkable(39, 30));
    Show("GATE", "Complete_1");
    EXPECT_TRUE(IsWalkable(39, 29) && IsWalkable(39, 30));

    const BaseMapObjectData second(Json::Parse(R"({"name": "second", "resource_name": "bush",
        "index": {"x": 30, "y": 38}, "areas": [{"names": ["Idle_1"], "indexes": [{"x": 0}]}]})"));
    objects->CreateEnvStructure(&second, SYNC);
    objects->RemoveObject("WOOD", "Remove_1", count, false);
    ASSERT_TRUE(WaitUntil([&] { return completions == 1; }));
    EXPECT_FALSE(IsWalkable(30, 38));
    objects->GetObject("second")->Dispose();
    EXPECT_TRUE(IsWalkable(30, 38));
}

TEST_F(WorldObjects, AreRemovedByTheirStateOrByFading) {
    BuildTown();
    const auto table = Show("TABLE_1", "Complete_1");
    const auto perch = table->landingPoints().at(0);
    const auto birdPoints = [&] {
        return map->landingPointManager()->GetLandingPoints(EFlyingAnimalType::BIRD)->size();
    };
    const auto before = birdPoints();
    objects->RemoveObject("TABLE_1", "Remove_1", count, true);
    EXPECT_EQ(completions, 1);
    EXPECT_TRUE(table && perch->id > 0);
    Wait(2);
    EXPECT_FALSE(table || objects->GetObject("TABLE_1"));
    EXPECT_EQ(birdPoints(), before - 1);

    const auto sprite = SpriteOf(objects->GetObject("FOUNTAIN"));
    objects->CreateObject("FOUNTAIN", "Idle_1", 0, {}, SYNC);  // the watch of this must not cut the fade short
    objects->RemoveObject("FOUNTAIN", "Remove_1", count, false);
    Wait(0.5);
    EXPECT_TRUE(sprite->color.a > 0.1 && sprite->color.a < 0.9);
    Wait(0.6);
    EXPECT_FALSE(sprite || Statics::Instance().world_structure.Get("FOUNTAIN")->enable_from_start);

    objects->RemoveObject("BENCH", "Remove_1", count, false);  // has no animator
    objects->RemoveObject("BENCH", "Remove_1", count, false);  // is gone
    EXPECT_EQ(completions, 4);
}

TEST_F(WorldObjects, OneThatIsCreatedDuringItsRemovalStays) {
    BuildTown();
    objects->RemoveObject("WOOD", "Remove_1", count, false);
    Frames(10);
    objects->CreateObject("WOOD", "Build_1", 0, count, SYNC);
    Wait(3);
    EXPECT_EQ(completions, 2);
    EXPECT_TRUE(objects->GetObject("WOOD") && !IsWalkable(30, 38));
}

TEST_F(WorldObjects, SlideWithoutTheirCells) {
    BuildTown();
    const auto crate = objects->GetObject("CRATE");
    const Vector3 goal = ExtensionMethod::ConvertToIsoPosition(TileIndexer{28, 30});
    crate->ForceMove(goal * 2, "Idle_1", 5, count);
    crate->ForceMove(goal, "Idle_1", 1, count);
    Wait(0.5);
    EXPECT_EQ(completions, 1);
    EXPECT_NE(crate->Position(), goal);
    crate->SkipForceMove();
    EXPECT_EQ(completions, 2);
    EXPECT_EQ(crate->Position(), goal);
    EXPECT_TRUE(IsWalkable(28, 30) && !IsWalkable(34, 31));
}

TEST_F(WorldObjects, StructuresAreDarkInAClosedAreaAndCarpetsAreNot) {
    BuildTown();
    const auto mill = objects->GetObject("MILL"), ring = objects->GetObject("RING");
    EXPECT_EQ(SpriteOf(mill)->color, WorldObject::dimmedColor);
    EXPECT_EQ(SpriteOf(objects->GetObject("GATE"))->color, Color());
    mill->CheckArea(true);
    ring->CheckArea(false);
    EXPECT_EQ(SpriteOf(mill)->color, Color());
    EXPECT_EQ(SpriteOf(ring)->color, Color());

    const BaseMapObjectData late(Json::Parse(R"({"name": "late", "resource_name": "bush", "index": {"x": 50}})"));
    objects->CreateEnvStructure(&late, NONE);
    objects->GetObject("late")->UpdateBuildingObject(SYNC);
    EXPECT_EQ(SpriteOf(objects->GetObject("late"))->color, WorldObject::dimmedColor);
}

TEST_F(WorldObjects, HidingTheMapEndsWhatIsWaitedForAndKeepsTheLook) {
    OpenWindow();
    BuildTown();
    const auto mill = Show("MILL", "Complete_1");
    objects->CreateObject("TEAROOM", "Build_1", 0, count, SYNC);
    objects->RemoveObject("WOOD", "Remove_1", count, false);
    map->Hide();
    EXPECT_EQ(completions, 2);

    map->gameObject->SetActive(true);
    Wait(2);
    EXPECT_EQ(completions, 2);
    EXPECT_FALSE(objects->GetObject("WOOD"));
    EXPECT_EQ(SpriteOf(mill)->sprite->name, "mill_tower");
    EXPECT_EQ(StateOf(mill), "Turning");
}

}  // namespace
