#include <cstdlib>

#include "Headless.h"
#include "assets/Installed.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "ui/popup/PopupManager.h"
#include "world/talk/PictureUI.h"
#include "world/talk/PopupCutScene.h"
#include "world/talk/PopupTalkBox.h"
#include "world/talk/PopupWaitForMinute.h"
#include "world/talk/WorldMapWaitAMinute.h"

namespace {

struct Audience : Object {
    int ends = 0;
    void OnEnd() { ++ends; }
};

class Talk : public Headless {
protected:
    Talk() {
        OpenWindow();
        UseTexts("en");
        GameObject::Create("Camera")->AddComponent<Camera>();
        for (const char* id : {"dialog_pictures", "pictures", "cut_scenes", "waitaminute"}) InstallBundle(id);
        for (const std::string name : {"Pibbo", "Tamsin", "Tobble"}) {
            auto& row = *(Statics::Instance().character[name] = std::make_shared<ServerStatics::Character>());
            row.dialog_skeleton_data_name = name;
            row.name = "CHARACTER_NAME_" + Text::ToUpper(name);
        }
    }

    void Open() {
        PopupManager::Instance().Show<PopupTalkBox>();
        Wait(0.5);
        box = PopupManager::Instance().GetPopup<PopupTalkBox>();
        box->OnEndDialogue.Add(audience, &Audience::OnEnd);
    }
    // The first of them speaks.
    void Say(const std::string& text, std::vector<std::pair<std::string, int>> places, float leastSeconds = 0) {
        ServerStatics::LocaleUrl::s_locale.Set("LINE", text);
        PopupTalkBox::Characters all;
        for (const auto& [name, place] : places) all.Set(name, {name, "talk1", all.IsEmpty(), place});
        box->PlayScript(all, {}, places[0].first, "", "LINE", "none", leastSeconds, 1);
    }
    static std::string Page() { return GameObject::Find("TXT_contents")->GetComponent<Label>()->GetText(); }
    size_t Portraits() const { return box->gameObject->GetComponentsInChildren<Skeleton>().size(); }
    static void TapAnywhere() { Tap({500, 400}); }

    Ref<PopupTalkBox> box;
    Audience audience;
};

TEST_F(Talk, ALongLineIsReadPageByPageAndNothingIsLost) {
    std::string text = "First";
    for (int i = 0; i < 24; ++i) text += " and then " + std::to_string(i);
    Open();
    Say(text, {{"Tamsin", 0}, {"Pibbo", 5}, {"Tobble", 6}});
    std::string read;
    int pages = 0;
    for (; audience.ends == 0 && pages < 9; ++pages) {
        Wait(0.8);
        const std::string typed = Page();
        TapAnywhere();  // shows all of the page
        EXPECT_GT(Page().size(), typed.size());
        read += Page();
        if (pages == 0) Picture("talk_left");
        TapAnywhere();
    }
    EXPECT_GT(pages, 1);
    for (const char gap : {' ', '\n'}) std::erase(read, gap);
    std::erase(text, ' ');
    EXPECT_EQ(read, text);
    EXPECT_EQ(audience.ends, 1);
}

TEST_F(Talk, NoWordStandsAloneBelowTheOthers) {
    Open();
    Say("Nobody buys buns from a wall. We need an awning and a sign.", {{"Tobble", 0}});
    Wait(1);
    TapAnywhere();
    EXPECT_EQ(Page(), "Nobody buys buns from a wall.\nWe need an awning and a sign.");
    Picture("talk_balanced");
}

TEST_F(Talk, ALineLastsItsLeastTimeAndTheBackKeyEndsItOnce) {
    Open();
    Say("Hello.", {{"Pibbo", 0}, {"Tamsin", 5}}, 3);
    Wait(1.2);
    TapAnywhere();
    Wait(1.5);
    EXPECT_EQ(audience.ends, 0);
    Wait(0.5);
    EXPECT_EQ(audience.ends, 1);

    Say("Now I stand over here, and Tamsin has gone home.", {{"Pibbo", 5}});
    Wait(2);
    EXPECT_EQ(Portraits(), 1u);
    Picture("talk_right");
    for (int i = 0; i < 2; ++i) PopupManager::Instance().OnAndroidBackButton();
    Wait(1);
    EXPECT_EQ(audience.ends, 2);
    EXPECT_FALSE(box);
}

TEST_F(Talk, APictureWaitsForItsDelayAndAReplacedOneStillCallsBack) {
    const auto canvas = GameObject::Create("Display");
    canvas->AddComponent<Canvas>();
    const auto overlay = Template::Load("Prefabs/WorldMap/PictureUI")->Instantiate<PictureUI>(canvas->transform);
    std::string hidden;
    overlay->ShowImage([&] { hidden += "letter "; }, "picture_letter", "ShowPop", "HidePop", 0, {});
    Wait(1);
    EXPECT_EQ(Vector2(GameObject::Find("Picture")->transform->Position()), Vector2(568, 320));
    Picture("letter");
    overlay->ShowImage([&] { hidden += "photo "; }, "picture_bakery_once", "ShowPop", "HidePop", 2, {"BT_NO"});
    Wait(1);
    TapAnywhere();
    Wait(0.4);
    EXPECT_TRUE(GameObject::Find("TouchAlert"));
    Picture("photo");
    Wait(1.2);
    EXPECT_EQ(hidden, "letter ");
    TapAnywhere();
    Wait(0.5);
    EXPECT_EQ(hidden, "letter photo ");
    EXPECT_FALSE(overlay->gameObject->IsActive());
}

TEST_F(Talk, PicturesBehindTheSpeakersComeChangeAndGo) {
    using enum PopupTalkBox::EDirection;
    Open();
    const auto pictureOnTheLeft = GameObject::Find("Picture1")->GetComponent<Image>();
    for (const std::string name : {"plan_bakery", "plan_tearoom", ""}) {
        PopupTalkBox::Backgrounds pictures;
        if (!name.empty()) pictures.Set(LEFT, {name, LEFT});
        box->PlayScript({}, pictures, "CHARACTER_NAME_PIBBO", "", "BT_LATER", "none", 0, 1);
        Wait(1.6);
        EXPECT_EQ(pictureOnTheLeft->color.a > 0 ? pictureOnTheLeft->sprite->name : "", name);
        EXPECT_EQ(Page(), "Later");
        Picture("behind_" + name);
    }
}

TEST_F(Talk, TheInterstitialOfACanvasFollowsItsClipAndCanBePlayedAgain) {
    const auto canvas = GameObject::Create("Display");
    canvas->AddComponent<Canvas>();
    const auto scene =
        Template::Load(WorldMapWaitAMinute::TEMPLATE)->Instantiate<WorldMapWaitAMinute>(canvas->transform);
    for (int run = 1; run <= 2; ++run) {
        scene->Play([this] { audience.OnEnd(); });
        const auto text = GameObject::Find("Text")->GetComponent<Label>();
        EXPECT_EQ(text->color.a, 0);
        Wait(1.5);
        EXPECT_EQ(text->GetText(), "A little later..");
        EXPECT_EQ(text->color.a, 1);
        Picture("wait_a_minute");
        Wait(3);
        EXPECT_EQ(audience.ends, run);
        EXPECT_FALSE(scene->gameObject->IsActive());
    }
}

TEST_F(Talk, ScenesThatPlayByThemselvesEnd) {
    using enum PopupCutScene::EParam;
    PopupManager& popups = PopupManager::Instance();
    popups.Show<PopupCutScene>(
        {{S_ASSETBUNDLE_PATH, std::string("cut_scenes")}, {S_PREFAB_NAME, std::string("OpeningDay")}});
    Wait(4.8);
    EXPECT_FALSE(popups.hasNoPopup());
    Picture("cut_scene");
    Wait(1.4);
    EXPECT_TRUE(popups.hasNoPopup());

    popups.Show<PopupWaitForMinute>();
    Wait(1.3);
    EXPECT_EQ(GameObject::Find("TXT_content")->GetComponent<Label>()->GetText(), "A little later...");
    Picture("later");
    Wait(3);
    EXPECT_TRUE(popups.hasNoPopup());
}

}  // namespace
