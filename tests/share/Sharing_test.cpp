#include "engine/platform/Sharing.h"
#include "account/agegate/WithoutAgeGate.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserFlag.h"
#include "device/VellicorNativeExtension.h"
#include "engine/Input.h"
#include "engine/drawing/GifReader.h"
#include "engine/drawing/Screen.h"
#include "engine/platform/Pictures.h"
#include "server/PopupNetworkUnavailable.h"
#include "share/GIFRecordUI.h"
#include "share/HvnGifManager.h"
#include "share/PopupGIFViewer.h"
#include "ui/SimpleLoading.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/Hud.h"

namespace {

// A player on the map, with the share service of the local server. A share event runs.
class SharingTheTown : public Hud {
protected:
    SharingTheTown() {
        serverOptions.pictures = _pictures;
        ServeTable("permanent_event",
                   R"([{"id": 17, "event_id": 17, "enabled": 1, "repeat": {"every": 2, "from": 0, "days": 2}}])");
        ServeTable("daily_item_rewards", R"([{"id": "{round}", "for_rounds_of": 17, "item_ids": "1:0:50"}])");
        Pictures::Use(_pictures, [] {});
        Sharing::SetSheetViewer([this](const Sharing::Sheet& sheet) { links.push_back(sheet.body); });
    }
    void Open(const char* language = "en") {
        ShowMap(language);
        SwitchAgeGateOff();
        VellicorNativeExtension::Instance().Initialize("", {});
        IndicatorUI::CreateInstance();
        TapPart("BTN_share");
    }
    void Record(double seconds) {
        TapPart("btnRecord");
        Wait(seconds);
    }
    template <class Popup> void Press(const char* button) {
        ASSERT_TRUE(Opens<Popup>()) << button;
        const Vector3 place = Control(button)->transform->Position();
        Tap(Top()->viewCamera() ? map->uiCamera()->WorldToScreen(place) : Vector2(place));
        Frames(3);
    }
    void Share() {
        Record(1);
        TapPart("btnStop");
        Press<PopupGIFViewer>("BTN_upload");
    }
    void TakeReward() {
        ASSERT_TRUE(Opens<PopupSubtitleMissionAllClear>());
        ASSERT_TRUE(WaitUntil([] {
            Tap({568, 320});
            return !Top();
        }));
        Frames(2);
    }
    std::vector<std::string> Kept() const { return Files::List(_pictures); }
    static std::string Flag(const char* key) { return UserFlagExtension::GetText(key); }
    static int Coins() { return Model().user_attr->cash; }

    std::vector<std::string> links;

private:
    const std::string _pictures = Files::SaveFolder() + "/Pictures of a town";
};

}  // namespace

TEST_F(SharingTheTown, FiveSecondsOfTheMapBecomeAPictureWithTheTitleOnIt) {
    Open();
    EXPECT_EQ(StateOf("TopBar"), "hide");
    Picture("recording_ready");
    Record(2);
    Picture("recording");
    EXPECT_FALSE(IsOn("RecordMark")) << "the title is only on the picture";
    Wait(3.3);
    ASSERT_TRUE(Opens<PopupGIFViewer>());
    Wait(0.5);
    Picture("recorded");

    const std::string path = HvnGifManager::Instance().GifPath();
    const std::string gif = *Files::Read(path);
    GifReader recording(gif);
    EXPECT_EQ(recording.Width(), 640);
    EXPECT_EQ(recording.Height(), 360);
    const std::string tenthOfASecond("\x21\xF9\x04\x04\x0A\x00", 6);  // comes before each frame
    EXPECT_NEAR(double(Text::Split(gif, tenthOfASecond).size() - 1), 51, 1);
    if (WantsPictures()) Files::Copy(path, std::getenv("PICTURES") + std::string("/town.gif"));
    EXPECT_EQ(Device::Clipboard(), "#SweetKitchen");
}

TEST_F(SharingTheTown, TheFirstOfADayIsRewardedAndAFourthMustWait) {
    Open();
    const int coins = Coins();
    for (int shared = 1; shared <= 3; ++shared) {
        Share();
        ASSERT_TRUE(WaitUntil([&] { return int(links.size()) == shared; })) << shared;
        if (shared == 1) TakeReward();
        EXPECT_FALSE(IsOn("Recording")) << "it closes after each";
        EXPECT_EQ(Coins(), coins + 50);
        EXPECT_EQ(Json::Parse(Flag("SNS_SHARING_DATA"))["count"].AsInt(), shared);
        TapPart("BTN_share");
    }
    EXPECT_FALSE(IsOn("Recording"));
    EXPECT_EQ(Kept().size(), 3u);
    EXPECT_THAT(links[0], testing::HasSubstr("/Pictures%20of%20a%20town/20"));

    Later(TimeSpan::FromDays(1));
    Frames(2);
    TapPart("BTN_share");
    EXPECT_TRUE(IsOn("Recording"));
}

TEST_F(SharingTheTown, ADoubleTapGoesOnRecording) {
    Open();
    Record(0);
    TapOn(*Part("btnStop")->transform);
    Wait(1);
    EXPECT_TRUE(HvnGifManager::Instance().IsCapturing());
    EXPECT_FALSE(Top());
    TapPart("btnStop");
    EXPECT_TRUE(Opens<PopupGIFViewer>());
}

TEST_F(SharingTheTown, WhatIsCancelledIsNotSharedByWhicheverWay) {
    Open();
    Record(1);
    TapPart("btnExit");
    EXPECT_FALSE(IsOn("Recording") || HvnGifManager::Instance().IsCapturing() || Top());
    EXPECT_EQ(StateOf("TopBar"), "show");

    TapPart("BTN_share");
    Record(1);
    Input::PressKey(EKey::BACK);
    Frames(3);
    EXPECT_FALSE(IsOn("Recording") || Top());

    TapPart("BTN_share");
    for (const bool byKey : {true, false}) {
        Record(0.5);
        TapPart("btnStop");
        if (byKey) {
            ASSERT_TRUE(Opens<PopupGIFViewer>());
            Top()->OnAndroidBackbutton();
        } else {
            Press<PopupGIFViewer>("BTN_close");
        }
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
        EXPECT_TRUE(IsOn("btnRecord")) << "ready for another one";
    }
    EXPECT_TRUE(Kept().empty() && links.empty());
}

TEST_F(SharingTheTown, AFailedUploadCanBeTriedAgain) {
    Open();
    Order("content/share", {Fault::STATUS, 503});
    Order("content/share", {Fault::STATUS, 507});
    Share();
    Press<PopupNetworkUnavailable>("BTN_Confirm");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
    EXPECT_EQ(Shown(), "Your device is full. Please free some space.");
    Press<PopupNetworkUnavailable>("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top() && !SimpleLoading::IsShowing(); }, 2));
    EXPECT_TRUE(IsOn("btnRecord") && links.empty());
    EXPECT_EQ(Flag("SNS_SHARING_DATA"), "");
}

TEST_F(SharingTheTown, OnAFullDiskNothingIsOfferedAndTheLastPictureStays) {
    Open();
    Record(0.5);
    TapPart("btnStop");
    Press<PopupGIFViewer>("BTN_close");
    ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
    const std::string path = HvnGifManager::Instance().GifPath();
    const auto before = Files::Read(path);

    Files::MakeFolder(path + ".new");  // where the next one would be written
    Record(1);
    TapPart("btnStop");
    ASSERT_TRUE(WaitUntil([] { return bool(Top()); }, 2));
    EXPECT_FALSE(Cast<PopupGIFViewer>(Top()));
    EXPECT_EQ(Files::Read(path), before);
}

TEST_F(SharingTheTown, WithoutAServiceThereIsNoButton) {
    ServeTable("native_share_data", R"([{"index": 1, "deploy": "SERVICE", "cdn_id": 1, "domain": "share"}])");
    ShowMap();
    EXPECT_FALSE(IsOn("BTN_share"));
}
