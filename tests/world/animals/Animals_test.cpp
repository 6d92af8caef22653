#include <set>

#include "engine/motion/Skeleton.h"
#include "engine/objects/IsoTransform.h"
#include "world/Townsfolk.h"
#include "world/TramObject.h"
#include "world/animals/FlyingAnimalManager.h"
#include "world/animals/LandingPoint.h"
#include "world/animals/LandingPointManager.h"
#include "world/animals/StationaryAnimal.h"
#include "world/animals/flying/FlyingAnimal.h"
#include "world/animals/walking/WalkingAnimal.h"
#include "world/map/GridNode.h"

namespace {

using FlyingAnimal::State::IDLING;
using FlyingAnimal::State::LANDING;
using FlyingAnimal::State::TAKE_OFF;

class Animals : public Townsfolk {
protected:
    static std::string Playing(const Component& animal) {
        return animal.gameObject->GetComponentInChildren<Skeleton>(true)->AnimationName();
    }

    // A town whose only landing points are these, with the animals that they allow.
    std::vector<Ref<FlyingAnimal>> Perches(LandingPoint::CanLand kind, std::vector<Vector2> offsets) {
        SetSystem("max_bird_count_worldmap", "0");
        SetSystem("max_butterfly_count_worldmap", "0");
        OpenTown();
        map->landingPointManager()->Unregister(GameObject::FindComponents<LandingPoint>(true));
        for (const Vector2 offset : offsets) {
            points.push_back(GameObject::Create("Perch")->AddComponent<LandingPoint>());
            points.back()->landType = kind;
            points.back()->transform->SetPosition(Vector2(ExtensionMethod::ConvertToWorldPosition({28, 32})) + offset);
        }
        map->landingPointManager()->Register(points);
        SetSystem("max_bird_count_worldmap", "5");
        SetSystem("max_butterfly_count_worldmap", "5");
        fliers = MakeOwned<FlyingAnimalManager>(map->transform, nullptr);
        map->Updater.Add(*fliers, &FlyingAnimalManager::AdvanceTime);
        return GameObject::FindComponents<FlyingAnimal>();
    }

    static bool Lands(Ref<FlyingAnimal> animal) {
        return WaitUntil([&] { return animal->GetState() == IDLING; });
    }
    void TapOn(const Component& animal) const {
        Tap(map->mainCamera()->WorldToScreen(animal.transform->Position() + Vector3(0, 8)));
    }

    std::vector<Ref<LandingPoint>> points;
    Owned<FlyingAnimalManager> fliers;
};

TEST_F(Animals, ABirdLandsOnAFreePointAndLeavesAtATapOrForAPasserBy) {
    const auto birds = Perches(LandingPoint::CanLand::BIRD, {{0, 0}, {120, 60}});
    ASSERT_EQ(birds.size(), 1u) << "one point stays free";
    const auto bird = birds[0];
    ASSERT_TRUE(Lands(bird));
    const Vector2 first = bird->transform->Position();
    EXPECT_EQ(first, points[points[1]->isTaken]->position());

    TapOn(*bird);
    EXPECT_EQ(Playing(*bird), "idle3");
    Wait(0.7);
    EXPECT_EQ(bird->GetState(), LANDING) << "a short hop has no curve";
    ASSERT_TRUE(Lands(bird));
    EXPECT_NE(Vector2(bird->transform->Position()), first);

    Put("CHAR_PIBBO", {28, 32})->transform->SetPosition(bird->transform->Position() + Vector3(0, -20));
    Frames(3);
    EXPECT_NE(bird->GetState(), IDLING);
}

TEST_F(Animals, OnALongFlightABirdGlidesAndThenBeatsItsWingsAgain) {
    const auto bird = Perches(LandingPoint::CanLand::BIRD, {{-1100, 0}, {1100, 0}}).at(0);
    const auto figure = bird->gameObject->GetComponentInChildren<Skeleton>();
    ASSERT_TRUE(WaitUntil([&] { return Playing(*bird) == "fly2"; }));
    ASSERT_TRUE(WaitUntil([&] { return Playing(*bird) == "fly1"; }));
    Wait(1);
    EXPECT_GT(figure->TrackTime(), 0.9);
    ASSERT_TRUE(Lands(bird));
    EXPECT_EQ(bird->transform->LocalAngles().z, 0);
}

TEST_F(Animals, AButterflyFleesFromATapAndLeavesWhenNoFlowerIsFree) {
    const auto butterfly = Perches(LandingPoint::CanLand::BUG, {{0, 0}, {120, 60}}).at(0);
    ASSERT_TRUE(Lands(butterfly));
    TapOn(*butterfly);
    EXPECT_EQ(butterfly->GetState(), TAKE_OFF);

    const bool takesSecond = points[1]->isTaken;
    GameObject::Destroy(points[!takesSecond]->gameObject);
    EXPECT_TRUE(WaitUntil([&] { return !butterfly->gameObject->IsActiveSelf(); }, 40));
    EXPECT_FALSE(points[takesSecond]->isTaken);
}

TEST_F(Animals, EveryKindOfTheTownComesInAnOpenAreaAndAllButTheFrogGoAgain) {
    OpenTown();
    EXPECT_GE(GameObject::FindComponents<FlyingAnimal>().size(), 8u);
    std::set<EWalkingAnimalType> came, went;
    for (int second = 0; second < 900 && (came.size() < 6 || went.size() < 5); ++second) {
        Frames(4, 0.25);
        for (const auto& animal : GameObject::FindComponents<WalkingAnimal>(true)) {
            (animal->gameObject->IsActiveSelf() ? came : went).insert(animal->GetAnimalType());
            EXPECT_TRUE(
                objects->CheckArea(ExtensionMethod::ConvertToIndex(animal->GetComponent<IsoTransform>()->Position())));
        }
    }
    EXPECT_EQ(came.size(), 6u);
    EXPECT_EQ(went.size(), 5u);
    EXPECT_FALSE(went.contains(EWalkingAnimalType::FROG));
    EXPECT_EQ(GameObject::FindComponents<WalkingAnimal>(true).size(), 6u) << "each is made once";
}

TEST_F(Animals, TheStallsBeeHidesFromATapAndTheSquirrelSleepsUntilItsAreaOpens) {
    OpenTown();
    const auto bee = GameObject::Find("Bee")->GetComponent<StationaryAnimal>();
    const auto squirrel = GameObject::Find("Squirrel")->GetComponent<StationaryAnimal>();
    Wait(2);
    EXPECT_EQ(Playing(*bee), "idle1");
    TapOn(*bee);
    Wait(4.5);
    EXPECT_EQ(Playing(*bee), "remove1");
    Wait(1.5);
    EXPECT_EQ(Playing(*bee), "idle1");

    EXPECT_EQ(Playing(*squirrel), "dimd1");
    squirrel->CheckArea(true);
    EXPECT_TRUE(WaitUntil([&] { return Playing(*squirrel) == "eat1"; }, 60));
    Wait(1.9);
    EXPECT_EQ(Playing(*squirrel), "idle1") << "after three bites";
}

TEST_F(Animals, TheBenchsScarabComesOutAndGoesByItself) {
    OpenTown();
    const auto figure = GameObject::Find("Scarab")->GetComponentInChildren<Skeleton>(true);
    for (int step = 0; step < 2000 && !figure->IsActiveAndEnabled(); ++step) Frames(1, 0.25);
    ASSERT_TRUE(figure->IsActiveAndEnabled());
    Wait(4.2);
    EXPECT_FALSE(figure->IsActiveAndEnabled());
}

TEST_F(Animals, TheTramBlocksItsWayAndWaitsForThePlayer) {
    OpenTown();
    const auto tram = Template::Load("Prefabs/WorldMap/TramObject")->Instantiate<TramObject>(objects->transform);
    const auto cell = [&] { return ExtensionMethod::ConvertToIndex(tram->GetComponent<IsoTransform>()->Position()); };
    const auto blocked = [&] {
        int count = 0;
        for (int y = 0; y < 64; ++y) count += !objects->GetTile(cell().x, y)->walkable;
        return count;
    };
    tram->Init(objects->Grid());
    tram->MoveAuto();
    ASSERT_TRUE(WaitUntil([&] { return cell().y < -8 || cell().y > 100; }));
    for (int x : {48, 51})
        for (int y = 0; y < 64; ++y) objects->GetTile(x, y)->walkable = true;
    ASSERT_TRUE(WaitUntil([&] { return cell().y == 30; }));
    Frames(1);
    EXPECT_EQ(blocked(), 11) << "its own rows and three ahead";

    const auto player = Put("CHAR_PIBBO", {float(cell().x), 30});
    Wait(1);
    EXPECT_EQ(cell().y, 30);
    EXPECT_EQ(blocked(), 8);

    tram->HideTram();
    Wait(1);
    EXPECT_EQ(blocked(), 0);
    EXPECT_EQ(cell().y, 30);
    player->gameObject->SetActive(false);
    tram->ShowTram();
    Wait(1);
    EXPECT_NE(cell().y, 30);
    Wait(25);
    EXPECT_TRUE(WaitUntil([&] { return cell().y == 30; }, 45)) << "the next run follows";
}

}  // namespace
