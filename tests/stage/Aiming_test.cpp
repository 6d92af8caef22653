#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/RectTransform.h"
#include "engine/templates/Template.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/locks/PretzelObject.h"
#include "stage/StageScene.h"
#include "stage/display/InGameDimmedLayer.h"
#include "stage/display/InGameRadialGaugeHead.h"
#include "stage/items/InGamePassiveItemTargeter.h"

// One row, from cell 46 on: three plain blocks, a pretzel, a rainbow and two more.
class Aiming : public StageScene {
protected:
    static constexpr int PLAIN = 46, PRETZEL = 49, RAINBOW = 50;

    Aiming() {
        OpenWindow();
        Enter(8, "turns 9\nP 4 pretzel\nR rainbow", "    1 2 1 P R 3 2");
        Play(8);
    }
    static float DepthOf(int cell) {
        return LayerManager::it().BlockLayer()->GetBlockAt(cell)->transform->Position().z;
    }
};

TEST_F(Aiming, WhatCanBeHitStandsInFrontOfTheDarknessUntilItCloses) {
    InGameDimmedLayer& layer = *LayerManager::it().InGameUI()->InGameDimmedLayer();
    const Transform& pretzel = *LayerManager::it().ObstacleLayer()->GetPretzelObject(PRETZEL)->transform;
    const auto depths = [&] {
        return std::vector{DepthOf(PLAIN), DepthOf(PRETZEL), DepthOf(RAINBOW), pretzel.Position().z};
    };
    const auto atRest = depths();
    const float dark = layer.GetDimmedLayerZPos();

    layer.ShowClickPangDimmedLayer();
    layer.Close();
    layer.ShowClickPangDimmedLayer();  // before it has closed
    Wait(0.5);
    Picture("aiming");
    EXPECT_LT(DepthOf(PLAIN), dark);
    EXPECT_LT(pretzel.Position().z, DepthOf(PRETZEL) - 10);
    EXPECT_GT(DepthOf(RAINBOW), dark);

    layer.ShowCleanerDimmedLayer({PRETZEL, RAINBOW, 0});
    layer.AddBlockAt(RAINBOW, true);
    EXPECT_GT(DepthOf(PLAIN), dark);
    EXPECT_LT(std::max(DepthOf(PRETZEL), DepthOf(RAINBOW)), dark);

    layer.Close();
    Wait(0.2);
    EXPECT_THAT(depths(), testing::Pointwise(testing::FloatNear(0.001f), atRest));
}

// A hammer that is armed and laid down again, a finger that rubs over a cleaner, or a stage that begins anew meanwhile.
TEST_F(Aiming, ARestlessHandDarkensTheBoardTwiceASecondAtMost) {
    constexpr int SECONDS = 3, FRAMES_BETWEEN_TAPS = 8;
    InGameDimmedLayer& layer = *LayerManager::it().InGameUI()->InGameDimmedLayer();
    const auto darkness = GameObject::Find("dimmedSprite")->GetComponent<SpriteRenderer>();
    for (const auto end : {&InGameDimmedLayer::Close, &InGameDimmedLayer::Init}) {
        int darkenings = 0;
        bool wasDark = false;
        for (int frame = 0; frame < SECONDS * 60; ++frame, Frames(1)) {
            if (frame % (2 * FRAMES_BETWEEN_TAPS) == 0) layer.ShowClickPangDimmedLayer();
            else if (frame % FRAMES_BETWEEN_TAPS == 0) (layer.*end)();
            const bool isDark = darkness->color.a > 0.05f;
            darkenings += isDark && !wasDark;
            wasDark = isDark;
        }
        EXPECT_GT(darkenings, 1);
        EXPECT_LE(darkenings, SECONDS * 2);
    }
}

TEST_F(Aiming, BoostersLandOnPlainBlocksAndNeverTwiceOnOne) {
    const InGamePassiveItemTargeter targeter;
    EXPECT_EQ(targeter.GetTargetOnList({46}, {46, 47, PRETZEL, RAINBOW, 0, 500}), 47);
    std::vector<int> taken;
    for (int i = 0; i < 6; ++i) taken.push_back(targeter.GetTarget(3001, taken));
    EXPECT_THAT(taken, testing::UnorderedElementsAre(46, 47, 48, 51, 52, -1));
}

using GaugeHead = Headless;

TEST_F(GaugeHead, RidesRoundTheRimWithTheFill) {
    const auto plan = Template::FromText("head", "Head:  size=9\n  InGameRadialGaugeHead\n  rootTransform:  size=9\n");
    const auto head = plan->Instantiate<InGameRadialGaugeHead>();
    const auto rider = head->transform->Child(0)->GetComponent<RectTransform>();
    for (const auto& [fill, x] : {std::pair{-1.f, -6.f}, {0.125f, -5.5f}, {0.25f, -5.f}, {1.5f, 6.f}, {0.6f, 2.f}}) {
        head->UpdatePosition(fill);
        EXPECT_NEAR(rider->AnchoredPosition().x, x, 0.001) << fill;
    }
    EXPECT_NEAR(head->transform->LocalRotation(), 216, 0.001);
    head->Clear();
    EXPECT_FALSE(head->gameObject->IsActive());
}
