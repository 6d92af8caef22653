#include "Board.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/remotecontrol/RCSenderBlock.h"

class RemoteControls : public ObstacleStage {
protected:
    // Senders of the second pair on 88 and 98, one of the first on 93; the shark on 77 aims along the crates.
    static constexpr std::string_view POOL = R"(
turns 20
colours 1 2 3 4 5
goal crate 9
R  remote 2
Q  remote 1
S  shark 2
    direction right
W  crate 2
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    . . . . . . . . . . .
    S W W W W W W W W W W
    R . . . . Q . . . . R)";

    static int ChargeAt(int cell) { return Cast<RCSenderBlock>(Board::At(cell))->ChargeCount(); }
};

TEST_F(RemoteControls, ChargeTheirPairAndFireAtTheThirdHit) {
    Begin(POOL);
    Hit(88);
    Wait(0.2);
    Hit(98);  // lost: the pair is still charging
    Wait(1.5);
    Picture("shark_1");
    EXPECT_EQ(std::tuple(ChargeAt(88), ChargeAt(98), ChargeAt(93)), std::tuple(1, 1, 0));

    Hit(98);
    Wait(1.5);
    Picture("shark_2");
    EXPECT_EQ(Board::TypeAt(87), EBlockType::WOOD_LV_1 + 1);

    Hit(98);
    Wait(0.2);
    Picture("shark_beam");
    Wait(0.55);
    Picture("shark_jaws");
    EXPECT_EQ(BlockStableJudgeManager::it().CheckStable(false), EBlockStableJudgeResult::MISSION_BLOCK_UNSTABLE);
    Wait(0.3);
    Picture("shark_shot");
    ASSERT_TRUE(ComesToRest());
    for (int cell = 78; cell <= 87; ++cell) EXPECT_EQ(Board::TypeAt(cell), EBlockType::WOOD_LV_1) << cell;
    EXPECT_EQ(ChargeAt(88), 0);

    Hit(88);  // it has the type of an uncharged one now, and still belongs to the second pair
    EXPECT_EQ(std::tuple(ChargeAt(98), ChargeAt(93)), std::tuple(1, 0));
}

// One drifts with a stream, one lies in a gully that fills and dries, and one in the sea.
TEST_F(RemoteControls, SharksFireOutOfWater) {
    const std::string stage = R"(
turns 20
colours 1 2 3 4 5
goal crate 9
gully G
rain 20 19
R  remote
S  shark
    direction bottom
G  shark
    direction bottom
M  shark sea
    direction bottom
W  crate 5
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o S o o o o o o o o
    o o o o o o o G o M o
    o o o o o o o o o o o
    . . . . . . . . . . .
    R . . W . . . W . W .
waterway
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . > > > v . . . . . .
    . ^ < < < . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .)";
    Begin(stage);
    for (const int drifted : {47, 48, 59, 58}) {
        Picture("shark_before_" + std::to_string(drifted));
        FollowHint();
        ASSERT_TRUE(ComesToRest());
        for (const int cell : {drifted, 62, 64}) {
            ASSERT_EQ(Board::TypeAt(cell), EBlockType::RC_RECEIVER_1) << cell << " after the drift to " << drifted;
            EXPECT_EQ(Vector2(Board::At(cell)->transform->LocalPosition()), Coordinate::ToBlockPosition(cell));
        }
    }
    while (ChargeAt(88) < 2) Hit(88), Wait(1.5);
    const auto crates = [] { return Board::TypeAt(91) + Board::TypeAt(95) + Board::TypeAt(97); };
    const int before = crates();
    Hit(88);
    Wait(1.5);
    EXPECT_EQ(crates(), before - 3);
    ASSERT_TRUE(ComesToRest());
}

TEST_F(RemoteControls, LeaveASharkWithoutAnyAlone) {
    Begin("turns 9\ncolours 1 2 3\ngoal apple 9\nS  shark\n    direction top\nB  bomb\nboard\n    o o o\n    o B S");
    ExpectLog(ELog::ERROR, "never fires");
    EXPECT_TRUE(ComesToRest());
}

TEST_F(RemoteControls, BearRoughPlay) {
    PlayRoughly(Written(44));
    EXPECT_TRUE(seenBlocks.contains(EBlockType::RC_SENDER_3)) << "charged twice";
}
