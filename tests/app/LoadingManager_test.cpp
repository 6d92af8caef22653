/*
 * Checks the screen that covers a change of scene: when it comes, what it waits for and when it
 * goes. Load and Hide write words into seen as their callbacks run, and the tests compare that
 * text, so both the order and the number of calls count. A load runs over frames, so Wait or
 * WaitUntil has to pass before its word is there.
 */
#include "app/LoadingManager.h"

#include <string>

#include "Headless.h"
#include "app/loading/LoadingScene.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Scene.h"
#include "tools/journey/Sight.h"
#include "ui/popup/SimplePopup.h"

namespace {

class LoadingTest : public Headless {
protected:
    void Load(const std::string& scene) {
        LoadingManager::Instance().LoadScene(scene, LoadingManager::ELoadingType::DAILY_PICTURE, [this, scene] {
            // The callback must come when the new scene is already active; otherwise the words not
            // yet go into seen and the comparison fails.
            seen += scene == Scene::Active().Name() ? scene + " " : "not yet " + scene + " ";
        });
    }
    void Hide() {
        // The first callback runs when the screen has gone, the second when it begins to go, so
        // seen reads hiding before hidden.
        LoadingManager::Instance().Hiding([this] { seen += "hidden "; }, [this] { seen += "hiding "; });
    }

    std::string seen;
};

TEST_F(LoadingTest, ShowsUntilTheNewSceneIsInPlace) {
    Hide();
    EXPECT_EQ(seen, "hiding hidden ");  // nothing to wait for
    seen.clear();

    auto old = GameObject::Create("of the old scene");
    Load("GameMain");
    EXPECT_TRUE(LoadingManager::Instance().IsShowing());
    EXPECT_TRUE(old);
    // Asked for while the scene is still loading, the hiding has to wait for it, so GameMain comes
    // first in seen.
    Hide();
    EXPECT_TRUE(WaitUntil([&] { return seen == "GameMain hiding hidden "; })) << seen;
    EXPECT_FALSE(LoadingManager::Instance().IsShowing());
    EXPECT_FALSE(old);
    ExpectLog(ELog::ERROR, "GameMain");  // there is no stage to be played
}

TEST_F(LoadingTest, AnAlertThatMustBeReadCanBeAnsweredWhileItShows) {
    UseTexts("en");
    OpenWindow();
    Load("Controls");
    ASSERT_TRUE(WaitUntil([&] { return !seen.empty(); }));
    bool isAnswered = false;
    SimplePopup::Alert(
        "E_OFFLINE", [&] { isAnswered = true; }, {}, true);
    Wait(1);
    ASSERT_TRUE(LoadingManager::Instance().IsShowing());
    const auto button = Sight::Find(Sight::Buttons(), "BTN_confirm");
    ASSERT_TRUE(button);
    Tap(*button);
    EXPECT_TRUE(WaitUntil([&] { return isAnswered; }, 2));
}

// Until then they would be blurred, or missing.
TEST_F(LoadingTest, StaysUntilTheSheetsOfTheNewSceneCanBeSeen) {
    constexpr int SIDE = 2048;
    ASSERT_TRUE(Screen::Open({"test", 1136, 640, true}));
    Load("ChangeScene");
    ASSERT_TRUE(WaitUntil([&] { return !seen.empty(); }));
    const auto camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->size = 320;
    const std::string png = Texture::Create(SIDE, SIDE)->EncodePng();
    for (int sheet = 0; sheet < 4; ++sheet) {
        const auto image = Texture::Image::FromSource("sheet", [png] { return png; });
        const auto shown = GameObject::Create("sprite")->AddComponent<SpriteRenderer>();
        shown->sprite =
            Resources::Keep(MakeOwned<Sprite>(::Picture{image, {0, 0, float(SIDE), float(SIDE)}, {0.5f, 0.5f}, 4, {}}));
    }
    Hide();
    const auto veil = LoadingManager::Instance().gameObject->GetComponentInChildren<Animator>();
    int frames = 0;
    // Draws until the veil starts to leave, at most 100 frames. By then the sheets must be on the
    // device, and a count above 5 shows that the veil did wait for them.
    for (; frames < 100 && !veil->StateName().starts_with("Hide"); ++frames) {
        Screen::Draw();
        Frames(1);
    }
    EXPECT_TRUE(Texture::Image::AreAllOnDevice()) << "after " << frames << " frames";
    EXPECT_GT(frames, 5);
    EXPECT_TRUE(WaitUntil([&] { return !LoadingManager::Instance().IsShowing(); }, 5));
    Screen::Close();
}

TEST_F(LoadingTest, TheLastRequestWins) {
    Load("GameMain");
    Load("ChangeScene");
    Wait(2);
    // The callback of the first request must not run, so GameMain is missing.
    EXPECT_EQ(seen, "ChangeScene ");

    LoadingManager::Instance().RestartInGame([this] { Hide(); });
    EXPECT_TRUE(LoadingManager::Instance().IsShowing());
    EXPECT_TRUE(WaitUntil([&] { return seen == "ChangeScene hiding hidden "; })) << seen;
    EXPECT_EQ(Scene::Active().Name(), "ChangeScene");
}

TEST_F(LoadingTest, AChangeThatBeginsWhenTheScreenHasGoneIsNotCutOff) {
    Load("ChangeScene");
    // The new load starts inside the callback that ends the hiding. What is left of the hiding
    // must not close the screen that this load has put up.
    LoadingManager::Instance().Hiding([this] { Load("ChangeScene"); });
    Wait(4);
    EXPECT_EQ(seen, "ChangeScene ChangeScene ");
    EXPECT_TRUE(LoadingManager::Instance().IsShowing());
}

TEST_F(LoadingTest, TheVeilLeavesOnlyTheNextScene) {
    const auto old = GameObject::Create("of the old scene");
    LoadingScene::LoadScene("ChangeScene");
    // The old scene outlives the first 0.9 seconds; by 2.4 both it and LoadingScene must be gone.
    Wait(0.9);
    EXPECT_TRUE(old);
    Wait(1.5);
    EXPECT_FALSE(old || Scene::IsLoaded("LoadingScene"));
    EXPECT_EQ(Scene::Active().Name(), "ChangeScene");
}

}  // namespace
