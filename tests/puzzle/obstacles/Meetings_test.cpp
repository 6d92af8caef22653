/*
 * Runs rough play on three crowded boards and then searches the log for signs that two things
 * claimed the same cell. Each board is a text that follows the common list of things, and
 * PlayRoughly of the base class does the playing and checks that the board comes to rest.
 */
#include <cstdlib>

#include "puzzle/obstacles/ObstacleStage.h"

// Boards on which things meet that no stage of the game has side by side yet.

namespace {

// These letters hold for all three boards, which add their own; a letter that is given here must
// keep its meaning there.
constexpr const char* THINGS = R"(
colours apple pear drop toffee
A blender 1
P popcorn
O toaster
C cheese 2
Y baby
y sign
U bucket 2
p paint
)";

// The tram row begins at cell 44: trams stand on 45 to 47, and the cells that the drones name, 48
// to 53, are the rest of the same rail. The goals of 9 just choose the kinds, since Begin raises
// their number.
constexpr const char* AT_THE_RAILS = R"(
goal tram 9
goal paint 9
goal juice 9
goal baby 9
limit baby 2
T tram
D  drone
    collects pear 4
    drops bomb
    indice 48 49 50 51
E  drone
    collects apple 4
    drops row column
    indice 52 53
line 3 2 3 2
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    > > > > > > > > > > .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
board
    . o o o o o o o o o .
    . o C o o Y o C o D .
    . E o o C o o o C o .
    . o o o o o A o o o .
    . T T T o o o o o o .
    . p p o o P o o U o .
    . o o o o o o o o o .
    . O o o o o o o o P .
    . y y y y y y y y y .)";

// The current runs in a ring of ten cells, 25 to 29 and back through 40 to 36, below the cheese
// and across the blender's row.
constexpr const char* ON_THE_WATER = R"(
goal baby 9
goal juice 9
goal paint 9
goal bread 9
limit baby 2
turns 30
warp W w
gully g
rain 28 25
rain 22 19
rain 16 13
board
    o o o o o o o o o o o
    o C o Y o o o C o o o
    o o o o o A o o o o o
    p p o o o o o o o U o
    g g g o o P o o g g g
    o W W W o o o W W W o
    . . . . . . . . . . .
    . w w w o o o w w w .
    . y y y O y y y y y .
waterway
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . > > > > v . . .
    . . . ^ < < < < . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .)";

constexpr const char* ON_THE_BEACH = R"(
goal seal 9
goal paint 9
goal wendel 9
goal bunny 9
goal bread 9
w sea
s shore
S seal
i ice
b bush
c bush 2
bunnies 2
wendels 2
board
    o o o o o o o o o o o
    o C o o o o o o o C o
    o o o o o O o o s s s
    p p p o o o o s w w w
    o o o i i i o o s s s
    o U o i i i o o o o o
    o o o o o o o o o A o
    b c o o o P o o o o o
    c b b o o o o S S o S)";

class Meetings : public ObstacleStage, public testing::WithParamInterface<const char*> {};

// SEED=n in the environment tries another game.
TEST_P(Meetings, BearRoughPlayWithoutACollision) {
    // The recorder has to exist before the play begins, or the warnings of the start would be
    // missed.
    const Log::Recorder log;
    const char* seed = std::getenv("SEED");
    // One round is enough here, as the seed can be changed to get another game; without SEED it is
    // 1.
    PlayRoughly(std::string(THINGS) + GetParam(), seed ? std::atoi(seed) : 1, 1);
    for (const char* warning : {"SetBlockAt", "NULL", "disorder"})
        EXPECT_FALSE(log.Has(ELog::WARNING, warning)) << warning;
}

INSTANTIATE_TEST_SUITE_P(Each, Meetings, testing::Values(AT_THE_RAILS, ON_THE_WATER, ON_THE_BEACH));

}  // namespace
