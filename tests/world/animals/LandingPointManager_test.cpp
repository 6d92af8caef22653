#include "world/animals/LandingPointManager.h"

#include "Headless.h"
#include "world/animals/LandingPoint.h"

namespace {

class LandingPoints : public Headless {
protected:
    static constexpr auto BIRD = EFlyingAnimalType::BIRD, BUTTERFLY = EFlyingAnimalType::BUTTERFLY;
    using CanLand = LandingPoint::CanLand;

    Ref<LandingPoint> Add(CanLand type, float x) {
        const auto point = GameObject::Create()->AddComponent<LandingPoint>();
        point->landType = type;
        point->transform->SetPosition({x, 0, 5000});
        points.Register({&point, 1});
        return point;
    }

    LandingPointManager points;
};

TEST_F(LandingPoints, GoToTheirKindNearestFirstUntilNoneIsFree) {
    Add(CanLand::NONE, 1);
    const auto far = Add(CanLand::BIRD, 2900), both = Add(CanLand::ALL, 500), flower = Add(CanLand::BUG, 1100);
    Add(CanLand::BIRD, 3100);
    EXPECT_FALSE(points.NearbyLandingPoint({}, EFlyingAnimalType::SPARROW, 0));
    EXPECT_EQ(points.NearbyLandingPoint({}, BIRD, both->id), far) << "not the one that it sits on";
    EXPECT_EQ(points.NearbyLandingPoint({}, BIRD, 0), both);
    EXPECT_TRUE(both->isDoNotGlide() && !far->isDoNotGlide());
    EXPECT_FALSE(points.NearbyLandingPoint({}, BIRD, 0) || points.NearbyLandingPoint({}, BUTTERFLY, 0));
    EXPECT_EQ(points.RandomLandingPoint({}, BUTTERFLY, 0, true, false), flower) << "a start is at any distance";
    both->Reset();
    EXPECT_EQ(points.NearbyLandingPoint({}, BUTTERFLY, 0), both);
}

TEST_F(LandingPoints, BothKindsSeeEveryChange) {
    const auto point = Add(CanLand::ALL, 0);
    points.Register({&point, 1});
    EXPECT_EQ(point->id, 1);
    EXPECT_EQ(points.GetLandingPoints(BUTTERFLY)->size(), 1u);
    EXPECT_EQ(points.NearbyLandingPoint({}, BIRD, 0), point);

    points.Unregister({&point, 1});
    EXPECT_TRUE(points.GetLandingPoints(BIRD)->empty() && points.GetLandingPoints(BUTTERFLY)->empty());
    EXPECT_TRUE(point->id == 0 && point->isTaken);
    points.Register({&point, 1});
    EXPECT_EQ(point->id, 2);
}

}  // namespace
