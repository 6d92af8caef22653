/*
 * Takes objects from a pool and returns them, with a counter in the factory telling when a new one
 * had to be made.
 */
#include "core/objects/SimplePool.h"

#include "Headless.h"

namespace {

class Pools : public Headless {};

TEST_F(Pools, SkipWhatWasDestroyed) {
    int made = 0;
    SimplePool<GameObject> pool(nullptr, [&](Ref<GameObject>) { return ++made, GameObject::Create(); });
    EXPECT_TRUE(pool.PreLoad(3));
    auto top = pool.Pop(), next = pool.Pop();
    pool.Push(next);
    pool.Push(top);
    GameObject::Destroy(top);
    GameObject::Destroy(next);
    // Both returned objects are destroyed, so Pop passes over them to the third preloaded one.
    // After that the pool is empty and the next Pop makes a fourth.
    EXPECT_TRUE(pool.Pop());
    EXPECT_EQ(made, 3);
    EXPECT_TRUE(pool.Pop());
    EXPECT_EQ(made, 4);
    EXPECT_TRUE(pool.Pop(0).empty());
}

}  // namespace
