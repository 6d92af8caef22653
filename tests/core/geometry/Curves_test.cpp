#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "core/geometry/Easings.h"
#include "core/geometry/FlyingPath.h"
#include "core/geometry/QORMath.h"
#include "engine/values/Text.h"

namespace {

TEST(Flights, FollowTheirCurves) {
    const Vector2 a{0, 0}, b{1, 2}, c{2, 0};
    EXPECT_EQ(FlyingPath::Bezier2(a, b, c, 0.5f), (Vector2{1, 1}));
    EXPECT_EQ(FlyingPath::Bezier2(a, b, c, 1), c);
    EXPECT_EQ(FlyingPath::Bezier3({0, 0, 8}, {0, 8}, {8, 8}, {8, 0, 8}, 0.5f), Vector3(4, 6, 2));
    EXPECT_EQ(FlyingPath::Bezier4(a, {4, 0}, {0, 8}, a, {16, 16}, 0.5f), (Vector2{2, 4}));
    const Vector2 middle = FlyingPath::Bezier5(a, {32, 0}, a, a, a, {64, 32}, 0.5f);
    EXPECT_EQ(middle, (Vector2{7, 1}));

    const float quarter = std::numbers::pi_v<float> / 2;
    const Vector2 bend = FlyingPath::GetRandomControlPointWithAngle({0, 0}, {1, 0}, quarter, quarter);
    EXPECT_NEAR(bend.x, 1, 1e-6);
    EXPECT_NEAR(std::abs(bend.y), 1, 1e-6);
}

TEST(Flights, LinesCross) {
    struct Case {
        Vector2 a1, a2, b1, b2;
        bool cross;
    };
    for (const Case& c : {Case{{0, 0}, {2, 2}, {0, 2}, {2, 0}, true}, Case{{0, 0}, {1, 0}, {0, 0}, {0, 1}, false},
                          Case{{1, 0}, {0, 0}, {0, 1}, {0, 0}, true}, Case{{0, 0}, {2, 0}, {0, 1}, {2, 1}, false},
                          Case{{0, 0}, {1, 1}, {3, 0}, {0, 3}, false}})
        EXPECT_EQ(QORMath::HasIntersectPoint(c.a1, c.a2, c.b1, c.b2), c.cross) << c.a2.x << ' ' << c.b1.x;
    EXPECT_EQ(QORMath::GetIntersectPoint({0, 0}, {4, 4}, {0, 2}, {2, 0}), (Vector2{1, 1}));
}

TEST(Flights, StayBetweenBounds) {
    EXPECT_TRUE(QORMath::CheckInnerValue(5, 10, 5));
    EXPECT_FALSE(QORMath::CheckInnerValue(5, 10, 5, false));
    EXPECT_TRUE(QORMath::CheckInnerValue(10, 10, 5, false));
    EXPECT_FALSE(QORMath::CheckInnerValue(10, 10, 5, true, false));
    EXPECT_FALSE(QORMath::CheckInnerValue(11, 10, 5));

    bool toOneSide = false, toTheOther = false;
    for (int i = 0; i < 50; ++i) {
        const float radius = FlyingPath::GetRandomRadius(2, 3);
        EXPECT_TRUE(QORMath::CheckInnerValue(std::abs(radius), 2, 3)) << radius;
        (radius < 0 ? toOneSide : toTheOther) = true;
    }
    EXPECT_TRUE(toOneSide && toTheOther);
}

TEST(CameraCurves, RunFromStartToEnd) {
    for (const EnumName& name : NamesOf(EEase())) {
        const EEase ease = EEase(name.value);
        EXPECT_NEAR(Easings::Interpolate(0, ease), 0, 1e-3) << name.name;
        EXPECT_NEAR(Easings::Interpolate(1, ease), 1, 1e-3) << name.name;
        EXPECT_NEAR(Easings::Interpolate(0.49999f, ease), Easings::Interpolate(0.50001f, ease), 1e-2) << name.name;
    }
    EXPECT_NEAR(Easings::Interpolate(4 / 11.0f, EEase::OUT_BOUNCE), 1, 1e-4);
    EXPECT_NEAR(Easings::Interpolate(0.3f, EEase::IN_BACK), 0.027f - 0.3f * std::sin(0.3f * 3.14159265f), 1e-5);
    EXPECT_EQ(Easings::Interpolate(0.25f, EEase::IN_OUT_EXPO), Eased(EEase::IN_EXPO, 0.25f));
}

}  // namespace
