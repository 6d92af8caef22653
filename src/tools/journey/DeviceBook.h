#pragma once

#include <string>
#include <vector>

#include "engine/objects/Object.h"

class AllClearRewardIcon;
class QorPopup;

// What happens to the player, written down at the moment when it happens, as lines "KIND|..." of the file "book" beside
// their saves: goods and flags as the device changes them, rewards as they are shown, orders as they are paid, and
// every request to the game server. tools/failures compares it with the server's own book.
class DeviceBook : public Object {
public:
    DeviceBook();

    void Look();  // at the rewards on the screen

    static void Note(std::string_view kind, const std::string& text);  // from any thread

private:
    std::vector<Ref<AllClearRewardIcon>> _icons;  // that were on the screen
    Ref<QorPopup> _popup;                         // on top at the last look
};
