// The first starts after an update. tests/saves has a player whom each earlier version has left in the middle of an
// event day, while the server was silent; tools/keep_save adds one at each release.
#include <gmock/gmock.h>
#include <cstdlib>
#include <filesystem>

#include "FromTitle.h"
#include "WireClient.h"
#include "app/title/TitleSceneMain.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "engine/DrivenDate.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "localserver/Database.h"
#include "server/Screens.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/PopupManager.h"

namespace {

// A relative path, so the tests must run from the folder that holds tests.
const std::string SAVES = "tests/saves/";

// Runs while the tests are being registered, before any fixture exists. Plain files such as
// books.sql are passed over.
std::vector<std::string> Versions() {
    std::vector<std::string> versions;
    for (const auto& entry : std::filesystem::directory_iterator(SAVES))
        if (entry.is_directory()) versions.push_back(entry.path().filename());
    // A directory is listed in no certain order. The names are sorted as text, so 1.10 would come
    // before 1.9.
    std::ranges::sort(versions);
    return versions;
}

class Update : public WithScreens<FromTitle>, public testing::WithParamInterface<std::string> {
protected:
    // The server is stopped before it is given the unpacked database, and the date is set before
    // it starts on it.
    Update() {
        const std::string unpack =
            "tar -xzf '" + SAVES + GetParam() + "/files.tar.gz' -C '" + Files::SaveFolder() + "'";
        EXPECT_EQ(std::system(unpack.c_str()), 0);
        gameServer.reset();
        serverOptions.database = Files::SaveFolder() + "/world.db";
        DrivenDate::Start(DateTime(2027, 7, 27, 6));  // the next morning
        RestartServer();
    }
    // What that version has made of it at its own next start.
    std::string Expected() const { return Files::Read(SAVES + GetParam() + "/expected").value_or(""); }
    // Reads the database itself and not the game's view of it. Each row becomes a line such as
    // "stage|7", the form that the expected file has.
    std::string Books() const {
        Local::Database database(serverOptions.database, false);
        std::string books;
        for (const auto& row : database.Run(Files::Read(SAVES + "books.sql").value().c_str()))
            books += Text::Join(row, "|") + "\n";
        return books;
    }
};

// Test names may hold only letters, digits and underscores, so 1.2-3 becomes 1_2_3.
INSTANTIATE_TEST_SUITE_P(From, Update, testing::ValuesIn(Versions()), [](const auto& version) {
    return Text::Replace(Text::Replace(version.param, "-", "_"), ".", "_");
});

}  // namespace

TEST_P(Update, LosesNothingWithoutANetworkOrWithOne) {
    Device::SetNetworkStatus("NOT_CONNECTED");  // and most downloads are missing, so the next stage opens
    // Lets the last check see that the game has written its own version over this one.
    TitleSceneMain::LAST_CLIENT_VERSION.Set("0.9.0");
    Launch();
    EXPECT_TRUE(WaitUntil([] { return bool(PopupManager::Instance().GetOpenedPopup(typeid(PopupInGameStart))); }, 60))
        << TitleStatus();
    // The network is still off, so this stage comes from what the device has kept.
    EXPECT_THAT(Expected(), testing::HasSubstr(Text::Format("stage|{0}\n", ServerModel::Instance().currentStage())));

    Device::SetNetworkStatus("WIFI");
    StartGame();
    // Time for the game to send what the server hasn't heard yet, before the books are read.
    Wait(5);
    EXPECT_EQ(Books(), Expected());
    EXPECT_EQ(TitleSceneMain::LAST_CLIENT_VERSION.Get(), QorBuildSettings::CLIENT_VERSION());
}

TEST_P(Update, LosesNothingWhenAnotherDeviceIsOpenedFirst) {
    WireClient tablet("tablet");
    {
        // The block closes this connection before the tablet calls the server.
        Local::Database database(serverOptions.database, false);
        tablet.playerId = database.First("SELECT player_id FROM players WHERE device != ''").value();
        // Makes the tablet a known device of the same player. Its login then takes the player
        // over, which the other device is told at its next start.
        database.Run("INSERT INTO known_devices (device, player_id) VALUES ('tablet', ?)", {tablet.playerId});
    }
    tablet.Call("init/re", {{"platform_id", tablet.playerId}});
    tablet.LogIn();

    Launch();
    ASSERT_TRUE(WaitUntil([] { return Top() && !GameObject::Find("SplashLogos"); }, 60)) << TitleStatus();
    EXPECT_EQ(Shown(), ProjectExtensions::Locale("E_CHANGED_DEVICE")) << "nothing is lost by the move";
    Press("BTN_confirm");
    ASSERT_TRUE(ComesThrough()) << TitleStatus();
    Wait(5);
    // The same books as in the test without a tablet: the move may neither lose nor add anything.
    EXPECT_EQ(Books(), Expected());
}
