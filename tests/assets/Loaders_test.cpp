/*
 * Checks how sprites and figures get from a bundle into game objects, and how long a bundle stays
 * loaded. BundleLoaders installs a bundle as a download, builds objects from template text and
 * looks at their components. CountedAssets saves the same bundle under a URL and asks a loader
 * directly on behalf of holder objects. Both step frames or time between a request and its checks,
 * as part of the work is done later than the call.
 */
#include <gmock/gmock.h>

#include <map>

#include "Headless.h"
#include "assets/Installed.h"
#include "assets/TestContent.h"
#include "assets/loaders/QorAssetLoader.h"
#include "assets/loaders/ResourcePath.h"
#include "assets/loaders/SpineHelper.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/motion/Skeleton.h"
#include "engine/network/LocalServer.h"

namespace {

using testing::ElementsAre;

class BundleLoaders : public Headless {
protected:
    BundleLoaders() { InstallBundle("bakery", TestContent("bundles/bakery.bundle")); }

    // The text goes below the "Test:" line, so callers indent each component by two spaces.
    static Ref<GameObject> Make(const std::string& components) {
        return Template::FromText("Test", "Test:\n" + components)->Instantiate();
    }

    // Which animation follows which, over 200 of half a second.
    static std::map<std::string, int> Changes(const Skeleton& skeleton) {
        // The names before and after each step make a key such as "idle>puff", and the counts add
        // up to 200.
        std::map<std::string, int> counts;
        // The quarter second puts the samples between the half-second marks, where the animations
        // change, and not on them.
        Wait(0.25);
        for (int i = 0; i < 200; ++i) {
            const std::string before = skeleton.AnimationName();
            Wait(0.5);
            ++counts[before + ">" + skeleton.AnimationName()];
        }
        return counts;
    }
};

TEST_F(BundleLoaders, SpritesComeInTheFirstFrame) {
    const std::string wall = "  assetBundleKey=bakery  spriteName=bakery_wall";
    const auto inWorld = Make("  SpriteRenderer\n  SpriteLoaderFromAssetbundleWithType  imageType=sliced" + wall);
    const auto onCanvas = Make("  Image\n  SpriteLoaderFromAssetbundle" + wall);
    // This one has no component that could show a sprite; the next has one, but its bundle isn't
    // installed.
    const auto bare = Make("  SpriteLoaderFromAssetbundle" + wall);
    const auto lost = Make("  Image\n  SpriteLoaderFromAssetbundle  assetBundleKey=mill  spriteName=sail");
    EXPECT_FALSE(onCanvas->GetComponent<Image>()->sprite);
    Frames(1);
    EXPECT_EQ(inWorld->GetComponent<SpriteRenderer>()->sprite->name, "bakery_wall");
    EXPECT_EQ(inWorld->GetComponent<SpriteRenderer>()->mode, SpriteRenderer::EMode::SLICED);
    EXPECT_EQ(onCanvas->GetComponent<Image>()->sprite->name, "bakery_wall");
    // Having nowhere to show the sprite switches the object off, while a sprite that can't be
    // found leaves it on and logs an error.
    EXPECT_FALSE(bare->IsActive());
    EXPECT_TRUE(lost->IsActive());
    ExpectLog(ELog::ERROR, "[mill] 에셋 번들에 [sail] 스프라이트가 없습니다.");
}

TEST_F(BundleLoaders, FiguresMoveFromTheStart) {
    const auto loaded = Make(
        "  Skeleton\n  SpineLoaderFromAssetbundle  assetBundleKey=bakery  spineName=smoke  startingAnimation=puff");
    // No frame passes after Make, so the figure has to be loaded and playing by the time the
    // object is made.
    EXPECT_EQ(loaded->GetComponent<Skeleton>()->GetData()->name, "smoke");
    EXPECT_TRUE(SpineHelper::IsPlaying(*loaded->GetComponent<Skeleton>(), "puff"));

    const std::string structure =
        "  Skeleton\n  SpineStructure  spine=.  bundleName=bakery  skeletonDataName=smoke  startAnim=idle";
    // ElementsAre with a single key means that all 200 samples stayed in the starting animation.
    EXPECT_THAT(Changes(*Make(structure)->GetComponent<Skeleton>()), ElementsAre(testing::Key("idle>idle")));
    auto changes = Changes(*Make(structure + "  loopingAnim=[puff rise]")->GetComponent<Skeleton>());
    // The starting animation is left once and does not come back among the looping ones.
    EXPECT_EQ(changes["idle>puff"] + changes["idle>rise"], 1);
    // At most 199 samples are left for these four pairs, about 50 each if the picks are even, so
    // 25 leaves room for chance.
    for (const char* change : {"puff>puff", "puff>rise", "rise>puff", "rise>rise"})
        EXPECT_GT(changes[change], 25) << change;
}

TEST_F(BundleLoaders, IdlingReturnsToTheFirstAnimationAndPicksByRate) {
    const auto skeleton = Make("  Skeleton\n  SpineLoaderFromAssetbundle  assetBundleKey=bakery  spineName=smoke")
                              ->GetComponent<Skeleton>();
    // The first entry has rate 0 and is played between the others. Of the 200 changes, 100 leave
    // idle, and rise gets 3 of 4 of them, about 75.
    SpineHelper::PlayByRate(*skeleton, {{0, "idle", ""}, {1, "puff", "none"}, {3, "rise", ""}});
    auto changes = Changes(*skeleton);
    EXPECT_EQ(changes["puff>idle"] + changes["rise>idle"], 100);
    EXPECT_EQ(changes["idle>puff"] + changes["idle>rise"], 100);
    EXPECT_NEAR(changes["idle>rise"], 75, 12);

    int passes = 0, events = 0;
    SpineHelper::Play(
        *skeleton, "rise", true, [&] { ++passes; }, [&] { ++events; });
    // Passes of half a second end at 0.5, 1.0 and 1.5, which makes three.
    Wait(1.6);
    // Playing anew without callbacks drops the old ones; otherwise the next two seconds would
    // raise both counts.
    SpineHelper::Play(*skeleton, "rise", true);
    Wait(2);
    EXPECT_EQ(passes, 3);
    EXPECT_EQ(events, 3);
}

TEST(ResourcePaths, AreMadeOfTwoFolders) {
    using namespace ResourcePath;
    EXPECT_EQ(GetPath(EResourceType::SPINE, ESceneType::WORLD_MAP_CHARACTER, "walker"),
              "Spines/WorldMap/Characters/walker");
    // The scene value 9 adds no folder, so the name follows the folder of the type directly.
    EXPECT_EQ(GetPath(EResourceType::IMAGE, ESceneType(9), "x"), "Image/x");
}

class CountedAssets : public Headless {
protected:
    struct Loader : QorAssetLoader {};
    // Names under .invalid never resolve, so the bundle has to come from the file that the
    // constructor saves.
    const std::string URL = "https://example.invalid/bakery";

    CountedAssets() { Loader::SaveFile(URL, TestContent("bundles/bakery.bundle")); }

    // The callback writes to a local variable, so call this when no request is waiting: then Get
    // answers before it returns. Each call adds one hold for the holder.
    Ref<Sprite> GetWall(Ref<GameObject> holder) {
        Ref<Sprite> wall;
        loader->Get<Sprite>([&](Ref<Sprite> found) { wall = found; }, URL, holder, "bakery_wall");
        return wall;
    }
    // A request answered with null is noted as "nothing". Lower orders are served first.
    void Ask(const std::string& label, Ref<GameObject> holder, const std::string& name, int order) {
        loader->GetAsync<Sprite>([this, label](Ref<Object> found) { served.push_back(found ? label : "nothing"); }, URL,
                                 holder, name, order);
    }

    const Ref<Loader> loader = GameObject::Create()->AddComponent<Loader>();
    const Ref<GameObject> first = GameObject::Create(), second = GameObject::Create();
    std::vector<std::string> served;
};

TEST_F(CountedAssets, ABundleStaysWhileAnybodyHoldsSomethingOfIt) {
    auto wall = GetWall(first);
    EXPECT_EQ(GetWall(second), wall);
    // The end of a holder gives up what it held. The second holder still has the wall, so the
    // bundle outlasts the wait.
    GameObject::Destroy(first);
    Wait(2);
    EXPECT_TRUE(wall);

    // The second holder now has two holds, so it takes two releases to free the sprite, and the
    // last one does so at once.
    GetWall(second);
    loader->Release(URL, second, wall);
    EXPECT_TRUE(wall);
    loader->Release(URL, second, wall);
    EXPECT_FALSE(wall);

    wall = GetWall(second);
    // Releasing a holder as a whole, without naming the asset, frees the bundle a little later and
    // not within the call.
    loader->Release(second);
    EXPECT_TRUE(wall);
    Wait(1.1);
    EXPECT_FALSE(wall);
}

TEST_F(CountedAssets, RequestsWaitInOrderAndEqualOnesShareALoad) {
    const auto leaver = GameObject::Create();
    AllowMissing("chimney");
    // This load has begun before the others arrive, so it finishes first despite its order of 9,
    // and "equal" is served along with it. Then come "urgent" with 1 and "late" with 5, whose
    // chimney isn't found. "gone" gets no answer because its holder is destroyed.
    Ask("running", first, "bakery_wall", 9);
    Ask("late", first, "chimney", 5);
    Ask("urgent", first, "bakery_roof", 1);
    Ask("gone", leaver, "bakery_roof", 2);
    Ask("equal", second, "bakery_wall", 7);
    loader->Get<Sprite>([&](Ref<Sprite>) { served.push_back("direct"); }, URL, second, "bakery_roof");
    GameObject::Destroy(leaver);
    // Nothing is answered within the calls, not even the plain Get, which waits behind the queue.
    EXPECT_TRUE(served.empty());
    Wait(0.5);
    EXPECT_THAT(served, ElementsAre("running", "equal", "urgent", "nothing", "direct"));

    Ask("cleared", second, "chimney", 1);
    // Clear drops the waiting request without an answer, so the count of served ones stays at
    // five. The loader can be used again right after it.
    loader->Clear();
    EXPECT_TRUE(loader->isDone());
    const auto wall = GetWall(second);
    GameObject::Destroy(second);
    Wait(1.1);
    EXPECT_EQ(served.size(), 5u);
    EXPECT_FALSE(wall);
}

TEST_F(CountedAssets, OnlyABundleIsKeptAsOne) {
    const std::string bundle = TestContent("bundles/bakery.bundle");
    // Both answers have status 200, so the content alone tells the page from the bundle.
    const LocalServer server([&](const std::string& request) {
        return "HTTP/1.1 200 OK\r\n\r\n" + (request.starts_with("GET /page") ? "<html>" : bundle);
    });
    int answers = 0;
    for (const char* path : {"/page", "/bundle"}) loader->Download([&] { ++answers; }, server.Address(path));
    // The callback runs for the failed download too, or this would wait in vain.
    ASSERT_TRUE(WaitUntil([&] { return answers == 2; }));
    EXPECT_FALSE(Files::Exists(Loader::GetFilePath(server.Address("/page"))));
    ExpectLog(ELog::ERROR, "The bundle page was not downloaded");
    // The file is there by now, so the callback runs before Download returns, with no wait.
    loader->Download([&] { ++answers; }, server.Address("/bundle"));
    EXPECT_EQ(answers, 3);
}

}  // namespace
