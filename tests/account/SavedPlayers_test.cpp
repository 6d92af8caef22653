/*
 * Checks that a new device finds the players saved by other devices under the same root folder,
 * but not those under a separate server's folder.
 */
#include "account/SavedPlayers.h"

#include "Headless.h"
#include "account/QorVXP.h"
#include "engine/files/Files.h"

class SavedPlayers : public Headless {};

TEST_F(SavedPlayers, AreThoseOfAllDevicesThatShareTheGameServer) {
    const std::pair<const char*, bool> cases[] = {{"", true}, {"/players/anna", true}, {"/servers/1", false}};
    for (const auto& [device, isKnown] : cases) {
        SCOPED_TRACE(device);
        // The length of the device text (0, 13 or 10) gives each case its own root, so no earlier
        // player is found.
        const std::string allSaves = Files::TemporaryFolder() + "/saves" + std::to_string(std::string(device).size());
        const std::string newcomer = allSaves + "/players/bob";
        Files::UseSaveFolder(newcomer);
        EXPECT_FALSE(HasSavedPlayers(allSaves));
        Files::UseSaveFolder(allSaves + device);
        QorVXP::SetSERVER_PID("1");
        Files::UseSaveFolder(newcomer);
        EXPECT_EQ(HasSavedPlayers(allSaves), isKnown);
        // The search must leave the current save folder as it was.
        EXPECT_EQ(Files::SaveFolder(), newcomer);
    }
}
