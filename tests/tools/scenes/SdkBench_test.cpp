/*
 * Works the SdkBench scene through its buttons and judges it mostly by the text it puts out. Open
 * may write a settings file, then loads the scene; Press finds a button by its label, and ScrollTo
 * brings far groups and buttons within reach of a tap. PretendAdverts plays the adverts, and a
 * recorder catches what goes to the log. The last test reaches past the buttons into the scene's
 * base class, to try the input fields.
 */
#include "Headless.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Notifications.h"
#include "engine/values/Text.h"
#include "tools/PretendAdverts.h"
#include "tools/scenes/Main.h"

using testing::HasSubstr;

class SdkBench : public Headless {
protected:
    static constexpr const char* FILLED = R"({"api_url": "https://example.org/", "client_id": "id",
        "client_secret": "hush", "adx_app_id": "app", "adx_video_unit": "video", "adx_page_unit": "page",
        "test_devices": ["A", "b", "C"]})";

    void Open(const char* settings = FILLED) {
        if (settings) Files::Write(Files::SaveFolder() + "/sdk_bench.json", settings);
        OpenWindow();
        Scene::Load("SdkBench");
        Frames(3);
    }
    static void Press(const std::string& label) {
        // The first label with exactly this text is tapped. A missing one marks the test as failed
        // but lets it run on.
        for (const auto& one : GameObject::FindComponents<Label>())
            if (one->GetText() == label) {
                Tap(WindowPoint(one->transform->Position()));
                return Frames(3);
            }
        ADD_FAILURE() << "no " << label;
    }
    static void ScrollTo(const char* list, Vector2 place) {
        GameObject::Find(list)->GetComponent<ScrollView>()->SetPlace(place);
        Frames(1);
    }
    static std::string Output() {
        return GameObject::Find("outputTextList")->GetComponentInChildren<Label>()->GetText();
    }
};

TEST_F(SdkBench, AGroupBringsItsButtonsAndWhatWasWrittenComesBackWithTheNextLine) {
    Open();
    Press("Parlo");
    Press("INITIALIZE_NORMAL");
    Press("LOGIN_GUEST");
    Wait(0.5);
    EXPECT_THAT(Output(), HasSubstr("member_no"));
    EXPECT_THAT(Output(), testing::Not(HasSubstr("hush")));
    Press("GameCenter");
    EXPECT_EQ(Output(), "");
    Press("Init");
    // Choosing the group emptied the view, but the earlier lines were kept: the next line written
    // brings them back above itself.
    EXPECT_THAT(Output(), testing::AllOf(HasSubstr("member_no"), testing::EndsWith("\nGameCenterInit")));

    Input::PressKey(EKey::BACK);
    Frames(1);
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(SdkBench, WithoutTheDevelopersFileItSaysWhatIsMissing) {
    Open(nullptr);
    Press("Parlo");
    Press("INITIALIZE_NORMAL");
    EXPECT_THAT(Output(), HasSubstr("sdk_bench.json lacks api_url, client_id, client_secret"));
}

TEST_F(SdkBench, ThePushTokenIsShownAndStaysOutOfTheLog) {
    // The recorder exists before the scene does, so lines logged while loading are checked as
    // well.
    Log::Recorder log;
    Open();
    Frames(3);
    Notifications::GivePushToken("token-of-this-device-1234");
    Frames(3);
    EXPECT_THAT(Output(), HasSubstr("token-of-this-device-1234"));
    for (const auto& line : log.Lines()) EXPECT_THAT(line.text, testing::Not(HasSubstr("token-of-this")));
}

TEST_F(SdkBench, AnAdvertIsAskedForBeforeItIsShown) {
    Open();
    PretendAdverts::Install(PretendAdverts::EOutcome::NONE_LEFT);
    Press("ADX");
    Press("ShowRewardVideo");
    Press("RequestRewardedVideo");
    Press("ShowInterstitial");
    EXPECT_EQ(Output(), "") << "nothing was set up or asked for";

    Press("INITIALIZE");
    Press("ShowRewardVideo");
    EXPECT_EQ(Output(), "\nInitialize\nShowRewardVideo loading");
    // With NONE_LEFT the request fails, so the show after it still answers "loading".
    Press("RequestInterstitial");
    EXPECT_THAT(Output(), HasSubstr("interstitial.OnAdFailedToLoad "));
    Press("ShowInterstitial");
    EXPECT_THAT(Output(), testing::EndsWith("\nShowInterstitial loading"));

    // The new outcome is followed by a fresh request, because a video can be shown only once it
    // was asked for and came.
    PretendAdverts::Install(PretendAdverts::EOutcome::WATCHED);
    Press("RequestRewardedVideo");
    Press("ShowRewardVideo");
    EXPECT_THAT(Output(), HasSubstr("\nShowRewardVideo show\nHandleRewardBasedVideoOpened event received"));
    EXPECT_THAT(Output(), testing::EndsWith("\nHandleRewardBasedVideoClosed event received"));
}

TEST_F(SdkBench, EachLevelUpIsOneHigher) {
    Log::Recorder log;
    Open();
    ScrollTo("groupList", {1, 0});
    Press("Analytics");
    ScrollTo("buttonList", {0, 0});
    for (int i = 0; i < 3; ++i) Press("level_up");
    std::string lines;
    for (const auto& line : log.Lines()) lines += line.text + "\n";
    for (const char* level : {"1", "2", "3"})
        EXPECT_THAT(lines, HasSubstr(std::string("[Analytics] level_up level=") + level));
}

// No group of services has fields so far.
TEST_F(SdkBench, AFieldGivesWhatIsWrittenOrWhatStandsThereMeanwhile) {
    // The using-declarations make both members nameable here, and the pointers taken through Reach
    // still belong to TestBase, so they work on a Main.
    struct Reach : TestBase {
        using TestBase::CreateGroup, TestBase::GetParamAsInt;
    };
    Open();
    TestBase& bench = *GameObject::FindComponent<Main>();
    TestBase::GroupInfo group("Fields");
    group.AddInputField("7");
    group.AddInputField("");
    (bench.*&Reach::CreateGroup)(group);
    ScrollTo("groupList", {1, 0});
    // The group is chosen twice to show that its two fields aren't added again: index 2 still
    // gives the fallback.
    Press("Fields");
    Press("Fields");

    // 5 is the fallback. Field 0 is empty over a placeholder of 7, so it gives 5 without usesPlace
    // and 7 with it; field 1 has an empty placeholder and gives 5 even with it.
    const auto number = [&](int field, bool usesPlace) { return (bench.*&Reach::GetParamAsInt)(field, 5, usesPlace); };
    EXPECT_EQ(number(0, false), 5);
    EXPECT_EQ(number(0, true), 7);
    EXPECT_EQ(number(1, true), 5);
    EXPECT_EQ(number(2, true), 5) << "there are two, however often the group is chosen";
    const auto field = GameObject::Find("7")->GetComponent<InputField>();
    field->SetText("-12");
    EXPECT_EQ(number(0, false), -12);
    // Written text that is no number throws instead of falling back to 5.
    field->SetText("twelve");
    EXPECT_ANY_THROW(number(0, false));
}
