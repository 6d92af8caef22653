#include "Headless.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Analytics.h"
#include "engine/platform/Notifications.h"
#include "engine/values/Text.h"
#include "tools/PretendAdverts.h"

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
        for (const auto& one : GameObject::FindComponents<Label>())
            if (one->GetText() == label) {
                Tap(WindowPoint(one->transform->Position()));
                return Frames(3);
            }
        ADD_FAILURE() << "no " << label;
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
    Log::Recorder log;
    Open();
    Frames(3);
    Notifications::GivePushToken("token-of-this-device-1234");
    Frames(3);
    EXPECT_THAT(Output(), HasSubstr("token-of-this-device-1234"));
    for (const auto& line : log.Lines()) EXPECT_THAT(line.text, testing::Not(HasSubstr("token-of-this")));
}
