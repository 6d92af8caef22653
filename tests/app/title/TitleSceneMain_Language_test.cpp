/*
 * Runs start-ups in which the texts or the fonts of a language are missing, late or refused, and
 * checks in which language the game speaks in the end. A test sets up the device and the server
 * first, then launches the game, answers its popups in the order in which they come and compares a
 * known text such as BT_YES. Order has to come before the request it is meant for, or that request
 * finds a working server.
 */
#include <gmock/gmock.h>

#include "app/title/Title.h"
#include "core/GameConfig.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/Statics.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Image.h"
#include "engine/platform/Device.h"

using testing::Contains;
using testing::StartsWith;

namespace {

TEST_F(Title, OfflineTheBuiltInTextsStandInForAMissingFile) {
    UseDeviceLanguage("ko_KR");
    StartInLobby(5);
    RemoveTexts();
    ASSERT_FALSE(Statics::Instance().locale->IsLatestVersion());
    // Read after the file has gone, so that both sides of the comparison are texts of a game
    // without it.
    const std::string yes = Says("BT_YES");
    StopServer();
    Device::SetNetworkStatus("NOT_CONNECTED");

    StartGame();

    EXPECT_EQ(Says("BT_YES"), yes);
}

TEST_F(Title, TheDevicesLanguageIsThereFromTheFirstScreenOn) {
    UseDeviceLanguage("ko_KR");
    Launch();
    ASSERT_TRUE(ComesTo("(1/19)"));
    EXPECT_THAT(TitleStatus(), StartsWith("가게 문을"));
    EXPECT_EQ(GameObject::Find("Logo")->GetComponent<Image>()->sprite->name, "logo_ko");
    Wait(1.5);
    Picture("title_ko");
    ASSERT_TRUE(ComesThrough());
    EXPECT_THAT(Paths(), Contains(StartsWith("content/locale/ko")));
    EXPECT_EQ(LastArguments("init").Get("country"), "KR");

    GameConfig::SetUserLanguage("English");  // the player's choice counts more
    StartGame();
    EXPECT_EQ(Says("BT_YES"), "Yes");

    Preferences::DeleteAll();
    UseDeviceLanguage("de_DE");
    StartGame();
    EXPECT_EQ(GameConfig::GetUserLanguageString(), "English");
}

TEST_F(Title, TextsWhoseDownloadStallsComeWithTheSecondTry) {
    StartInLobby(5);
    RemoveTexts();
    Launch();
    // Requests of whatever path are counted, so this is taken after Launch, and the wait below
    // ends with the next one that the server notes.
    const size_t requests = Paths().size();
    Order("content/locale/", {Fault::HOLD});
    ASSERT_TRUE(WaitUntil([&] { return Paths().size() > requests; }, 20));
    Wait(10);
    EXPECT_FALSE(Top());
    EXPECT_EQ(NextPopup(), Says("POPUP_NETWORK_UNAVAILABLE_DESC"));
    ReleaseHeld();
    Press("BTN_Confirm");
    ASSERT_TRUE(ComesThrough());
    EXPECT_TRUE(Statics::Instance().locale->IsLatestVersion());
}

TEST_F(Title, TextsThatDontComeAreAskedForOnceMore) {
    Order("content/locale/", {Fault::STATUS, 403});
    Launch();
    EXPECT_EQ(NextPopup(), Says("E_ERROR_403"));

    const size_t requests = Paths().size();
    Order("content/locale/", {Fault::HOLD});
    Press("BTN_confirm");
    WaitForRequest(requests);
    // The answer is let go 18 seconds after the request; the check in between shows that no popup
    // has come after 14.
    Wait(14);
    EXPECT_FALSE(Top());
    Wait(4);
    ReleaseHeld();
    EXPECT_TRUE(ComesThrough()) << "with the built-in ones";
}

TEST_F(Title, APageInThePlaceOfTheTextsIsNoFullDevice) {
    Order("content/locale/", {Fault::GARBAGE});
    Launch();
    EXPECT_EQ(NextPopup(), Says("ASSETBUNDLE_DOWNLOAD_IS_FAILED"));
    Press("BTN_confirm");
    EXPECT_TRUE(ComesThrough());
}

TEST_F(Title, ALanguageWhoseFontsDontComeGivesWayToEnglish) {
    ServeTable("language_v3", R"([
        {"index": 1, "country_name": "English", "country_key": "en", "max_version": "99.0.0"},
        {"index": 2, "country_name": "Korean", "country_key": "ko", "max_version": "99.0.0", "assetbundle_path": "gone"}])");
    StartGame();
    GameConfig::SetUserLanguage("Korean");
    Launch();
    // Two alerts are confirmed before the start goes on, in English, though Korean was chosen.
    for (int i = 0; i < 2; ++i) {
        NextPopup();
        Press("BTN_Confirm");
    }
    ASSERT_TRUE(ComesThrough());
    EXPECT_EQ(Says("BT_YES"), "Yes");
}

}  // namespace
