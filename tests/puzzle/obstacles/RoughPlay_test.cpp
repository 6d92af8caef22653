#include "puzzle/obstacles/ObstacleStage.h"

class RoughPlay : public ObstacleStage {};

TEST_F(RoughPlay, OnABoardWithoutObstacles) { PlayRoughly(Written(11)); }

// What the stages teach one by one, side by side: papers and ice boxes fall through warps, jelly grows towards books
// and cupcakes, drones take their share of every blast, and sharks fire through it all.
static constexpr std::string_view CROWDED_BOARD = R"(
turns 20
colours apple star pear drop
goal book 1
goal cupcake 1
goal jelly 1
cleaner 0.8
warp A a
B  book 2
    count 4
    indice 3 4 14 25 26 58 59
    direction right
K  book 2
    count 3
    indice 3 4 14 25 26 58 59
    type 2
    direction top
U  cupcake 3
V  cupcake 2
j  jelly 2
h  honey 3
g  honey
i  icebox 2
    types bomb pear
X  box 2
    types row pear cross
c  candy 2
p  pigeon
P  boss 2
W  crate 3
b  bush 3
z  pretzel 2
w  wrap
R  remote
S  shark
    direction right
D  drone
    collects apple 6
    drops bomb cleaner
    indice 0 1
E  drone
    collects pear 9
    drops rainbow
    indice 11 12
board
    o o h o o . o o o o a
    o i o o g . o o i o o
    o o o o o . o o o o D
    B o o o o . o V o h o
    o o o U o o o o o o o
    S z o o o o o o o K o
    c c o o o o w w o o X
    o j o o o P w o o o p
    A j o o R W b E o p p)";

TEST_F(RoughPlay, AmongObstaclesOfAllKinds) { PlayRoughly(CROWDED_BOARD); }
