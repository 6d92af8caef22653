/*
 * Points the save folder at each device in turn until one of them has a stored player, then puts
 * the folder back.
 */
#include "account/SavedPlayers.h"

#include <algorithm>
#include <filesystem>
#include <vector>

#include "account/QorVXP.h"
#include "engine/files/Files.h"

bool HasSavedPlayers(const std::string& allSaves) {
    std::vector<std::string> devices = {allSaves};
    // With an error code, a missing `players` folder yields an empty loop instead of an exception.
    std::error_code areNone;
    for (const auto& device : std::filesystem::directory_iterator(allSaves + "/players", areNone))
        if (device.is_directory()) devices.push_back(device.path());

    const std::string own = Files::SaveFolder();
    const bool isAnyKnown = std::ranges::any_of(devices, [](const std::string& device) {
        Files::UseSaveFolder(device);
        return !QorVXP::SERVER_PID().empty();
    });
    // Needed on either result, since the search leaves another device's folder in use.
    Files::UseSaveFolder(own);
    return isAnyKnown;
}
