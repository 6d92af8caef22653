#include "Board.h"
#include "Setting.h"
#include "events/punch/InGameSmashHandController.h"
#include "events/punch/InGameSmashHandEffect.h"
#include "events/punch/Punch.h"
#include "stage/events/EventStage.h"
#include "stage/events/InGameSplashAttackTargetFinder.h"
#include "tools/TestManager.h"

using Size = InGameSplashAttackInfo::Size;

class SplashTargets : public Headless {};

TEST_F(SplashTargets, AreWhereObstaclesStand) {
    const Board board(R"(
        colours 1 2 3
        W crate 2
        board
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o W W o o
            o o o o o o o W W o o
            o o o o o o o o o o o
            o o o o o o o o o o o
            o o o o o o o o o o o)");
    const InGameSplashAttackTargetFinder finder;
    EXPECT_EQ(finder.FindOneTarget({{2, 2}}).index, 4 * 11 + 7);
    const auto band = finder.FindOneTarget({{9, 3}, {3, 11}});
    EXPECT_EQ(band.size, (Size{3, 11})) << "more cells than 9 rows of 3, and the same crates";

    // Hands keep apart, and stay on the board however little room there is.
    const auto hands = finder.Find({{2, 2}, {2, 2}, {3, 3}});
    std::set<int> cells;
    for (const auto& hand : hands)
        for (const int cell : hand.GetIndice()) EXPECT_TRUE(cells.insert(cell).second) << cell;
    EXPECT_EQ(cells.size(), 4u + 4u + 9u);
    for (const auto& hand : finder.Find({{9, 11}, {9, 10}, {8, 11}}))
        EXPECT_EQ(hand.GetIndice().size(), size_t(hand.size.CellCount()));
}

TEST_F(SplashTargets, AreRectangles) {
    EXPECT_EQ((InGameSplashAttackInfo{12, {2, 3}}.GetIndice()), (std::vector{12, 13, 14, 23, 24, 25}));
    EXPECT_EQ((InGameSplashAttackInfo{98, {2, 3}}.GetIndice()), std::vector{98}) << "nothing beyond the board";
    EXPECT_EQ(Size::Read("3x11"), (Size{3, 11}));
    EXPECT_EQ(Size::Read("99x2"), (Size{9, 2}));
    for (const char* text : {"", "3", "3x", "axb", "0x3", "2x-1", "2x2x2"}) EXPECT_FALSE(Size::Read(text)) << text;
}

struct HandsOfLevel {
    const char* data;
    int level;
    std::vector<Size> hands;
};

TEST_F(SplashTargets, OfAPunchFollowItsLevel) {
    const char* usual = "2x2,2x2:2x2,3x3:2x2:2x2";
    const HandsOfLevel cases[] = {{usual, 1, {{2, 2}}},
                                  {usual, 2, {{2, 2}, {2, 2}}},
                                  {usual, 3, {{2, 2}, {2, 2}, {3, 3}}},
                                  {usual, 7, {{2, 2}, {2, 2}, {3, 3}}},
                                  {"", 1, {{3, 3}}},
                                  {"2x2,,1x1", 2, {{3, 3}}},
                                  {"fist", 1, {{2, 2}}},
                                  {"4x2::1x1", 1, {{1, 1}, {2, 2}, {4, 2}}}};
    for (const auto& [data, level, hands] : cases) {
        UseSetting("ingame_smash_hand_size_data", data);
        EXPECT_EQ(InGameSmashHandController().GetSizeList(level), hands) << data << " at level " << level;
    }
}

class SmashHands : public EventStage {
protected:
    SmashHands() {
        GameConfig::INGAME_TESTER = true;
        TestManager::it().ActiveEvent(EventHelper::Punch::EVENT_ID, true);
    }
    static bool IsHandThere() { return bool(GameObject::FindComponent<InGameSmashHandEffect>()); }
};

TEST_F(SmashHands, OpenTheStage) {
    int hands = 0;
    everyFrame = [&hands] { hands = std::max(hands, int(IsHandThere())); };
    Enter(7);
    Open(7);
    ASSERT_TRUE(WaitUntil(IsHandThere, 60)) << "no hand came";
    for (int picture = 0; picture < 8; ++picture) {
        Picture("smash_" + std::to_string(picture));
        Wait(0.25);
    }
    ASSERT_TRUE(ComesToRest());
    Wait(1);
    EXPECT_FALSE(IsHandThere());
    EXPECT_EQ(Turns().UsedTurn(), 0) << "it costs no move";
}

TEST_F(SmashHands, DoNotReachTheNextBoard) {
    Enter(7);
    Open(7);
    ASSERT_TRUE(WaitUntil(IsHandThere, 60));
    TestManager::it().ActiveEvent(EventHelper::Punch::EVENT_ID, false);
    Restart();
    EXPECT_FALSE(IsHandThere());
    ASSERT_TRUE(ComesToRest());
}
