/*
 * Checks the supply of obstacle objects: what is made before a stage begins, what is handed out
 * again, and what is destroyed at the end. The tests take objects with the factory's Get methods
 * and return them with its Push methods. A Ref turns false when its object is destroyed, and the
 * last test relies on this to see which objects are gone.
 */
#include "puzzle/obstacles/ObstacleFactory.h"
#include "Board.h"
#include "Headless.h"
#include "events/high_level/ZarUzuziDhield.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapEffect.h"
#include "puzzle/obstacles/locks/PretzelObject.h"
#include "puzzle/obstacles/locks/Stick.h"
#include "puzzle/obstacles/trams/TramTunnel.h"

class Obstacles : public Headless {
protected:
    static ObstacleFactory& Factory() { return InGameObjectPoolManager::it().ObstacleFactory(); }
    template <class T> static size_t Count() { return GameObject::FindComponents<T>(true).size(); }
};

TEST_F(Obstacles, AreReadyBeforeTheStageBegins) {
    Board board(R"(
colours 1 2 3
a 1 wrap
b 2 wrap
board
    a a 1 b b b
    a a 2 b b b
)");
    // Two cells with a and three with b in each of two rows make 4 + 6 = 10.
    const size_t wraps = Count<BubbleWrap>();
    EXPECT_EQ(wraps, 10u);  // those on the board
    EXPECT_EQ(Count<BubbleWrapEffect>(), 5u);
    LayerManager::it().ObstacleLayer()->Clear();
    InGameObjectPoolManager::it().Init();
    // After the layer is cleared and the pool set up again the total is still 10, not 20.
    EXPECT_EQ(Count<BubbleWrap>(), wraps);
}

TEST_F(Obstacles, AreUsedAgain) {
    Board board("colours 1 2 3\nboard\n    1 2\n");
    const Ref<Stick> stick = Factory().GetStick();
    // Spoils the scale on purpose: the next GetStick has to hand it out at full size again.
    stick->transform->SetLocalScale(0);
    Factory().PushStick(stick);
    Factory().PushStick(nullptr);
    EXPECT_FALSE(stick->gameObject->IsActive());
    EXPECT_EQ(Factory().GetStick(), stick);
    EXPECT_TRUE(stick->gameObject->IsActive());
    EXPECT_EQ(stick->transform->LocalScale(), Vector3(1, 1, 1));
}

// When the stage is left for good, some go at once, and the pools give up the others.
TEST_F(Obstacles, GoWithTheirStage) {
    Ref<PretzelObject> pretzel;
    Ref<ZarUzuziDhield> shield;
    {
        Board board("colours 1 2 3\nboard\n    1 2\n");
        pretzel = Factory().GetPretzel();
        shield = Factory().GetZarUzuziDhield();
    }
    Factory().PushPretzel(pretzel);
    // The pretzel is destroyed on its return, whereas the shield is kept until ReleasePool.
    EXPECT_FALSE(pretzel);
    Factory().PushZarUzuziDhield(shield);
    EXPECT_TRUE(shield);
    Factory().ReleasePool();
    EXPECT_FALSE(shield);
}
