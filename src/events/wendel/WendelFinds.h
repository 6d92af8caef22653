#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/Parameters.h"
#include "server/calls/Call.h"

namespace ServerDatas {
struct WendelReward;
}

// What a search for Wendel has uncovered. The board notes it on the device bomb by bomb, so that a search which was cut
// short is paid at the next arrival on the map.
struct WendelFinds {
    std::vector<std::shared_ptr<ServerDatas::WendelReward>> rewards;
    bool isFound = false;                // Wendel himself
    std::optional<DateTime> begun = {};  // by the player's clock; none is today

    static std::optional<WendelFinds> Noted();  // none unless a search was begun
    void Note() const;                          // saved at once
    static void Forget();

    void Add(const std::string& id, const std::string& itemIds);
    // Once for each day, and that is the day on which the search was begun: the one of today is still to come then. It
    // pays these rewards, whatever the game has hidden anew since.
    bool IsPaid() const;
    void Claim(ServerCallback answered) const;
    Parameters ForPopup() const;  // of PopupWendelReward, once they are paid
};
